import { create, getData, put, remove } from '@/api/request'
import { encodeQuery } from '@/runtime/query'
import type { Numeric } from '@/utils/decimal'
import type { Id, Served } from '@/utils/serverData'

/** What one recycling unit pays for one specification, in yuan per tonne. */
export type SocialSourceTerminalQuotation = Served<{
  id: Id
  /** "DC" batteries or "FY" oil. */
  type: string
  companyName: string
  specificationCode: Id
  specificationName: string
  /** The price including a 3 % special VAT invoice. */
  invoiceThree: Numeric
  shipFee: Numeric
  serviceFee: Numeric
  waterRetentionPoint: string
  remark: string
  /** Voucher URLs joined by ",". */
  attachment: string
  /** "YQR" once its set is approved. */
  status: string
  /** The factor that turns `invoiceThree` into `recyclePrice`. */
  addedTax: Numeric
  recyclePrice: Numeric
  noTaxPrice: Numeric
  isCalculateTax: string
  oldInvoiceThree: Numeric
  oldAddedTax: Numeric
  oldRecyclePrice: Numeric
  oldNoTaxPrice: Numeric
}>

export interface GroupedQuotations {
  /** Date of the latest publication. */
  createTime?: string | null
  /** The rows of all units, by specification. */
  list?: Record<string, SocialSourceTerminalQuotation[] | null> | null
}

const root = '/biz/socialSourceTerminalQuotation'

export const getRecoveryPriceList = (query: { createTime: string; type: string }) =>
  getData<GroupedQuotations>(`${root}/queryGrouping`, query)

export const RecoveryPriceAdd = (rows: SocialSourceTerminalQuotation[]) => create(root, rows)

export const RecoveryPriceDel = (ids: Id[]) =>
  remove(`${root}/${ids.map(encodeURIComponent).join(',')}`)

export const RecoveryPriceEdit = (row: SocialSourceTerminalQuotation) => put(root, row)

/** Returns the address of the spreadsheet of one specification. An empty date is sent too. */
export const recoveryPriceExport = (
  { specificationCode, specificationName }: SocialSourceTerminalQuotation,
  endDate: string,
) => `${root}/export1?${encodeQuery({ specificationCode, specificationName, endDate })}`
