import type { PricePublication, TerminalPriceEntry } from '@/api/price/publishPriceApi'
import type { TodayQuotation } from '@/api/price/todayQuotationApi'
import { priceTerminal, priceWarehousing } from '@/components/common/table/priceRules'
import type { TableColumn } from '@/components/common/table/table'
import { exact, validateEach, validateFigures } from '@/utils/decimal'
import { type Id, textOf } from '@/utils/serverData'
import { vouchersOf } from './prices'

/** Storage key under which the publication page hands its request to the preview. */
export const publicationKey = 'publishPrice'

export const terminalColumns: TableColumn[] = [
  { title: '名称规格', key: 'specificationName', width: 80, fixed: true },
  { title: '终端报价', key: 'invoiceThree', oldKey: 'oldInvoiceThree', width: 92 },
  { title: '税率', key: 'addedTax', oldKey: 'oldAddedTax', width: 80 },
  { title: '回款金额', key: 'recyclePrice', oldKey: 'oldRecyclePrice', width: 88 },
  { title: '终端处置企业报价(不含税)', key: 'noTaxPrice', oldKey: 'oldNoTaxPrice', width: 104 },
  { title: '备注', key: 'remark', width: 140 },
]

export const warehousingColumns: TableColumn[] = [
  { title: '名称规格', key: 'variety', width: 80, fixed: true },
  { title: '计划回收单价(不含税)(元/吨)', key: 'noTaxPrice', oldKey: 'oldNoTaxPrice', width: 116 },
  { title: '含反向开票回收单价(元/吨)', key: 'price', oldKey: 'oldPrice', width: 104 },
  { title: '最高价(元/吨)', key: 'maxPrice', oldKey: 'oldMaxPrice', width: 104 },
  { title: '最低价(元/吨)', key: 'minPrice', oldKey: 'oldMinPrice', width: 104 },
  { title: '备注', key: 'remark', width: 140 },
]

export type DraftUnit = TerminalPriceEntry & { isCalculateTax: string; isEdit: boolean }

export interface PublicationDraft {
  units: DraftUnit[]
  rows: TodayQuotation[]
  /** The warehousing vouchers. */
  vouchers: string[]
}

const allVouchers = (records: readonly { attachment?: string | null }[]) => [
  ...new Set(records.flatMap(vouchersOf)),
]

function priced<T extends object>(row: T, price: (row: T) => void): T {
  const copy = { ...row }
  price(copy)
  return copy
}

/** Starts a publication from the current prices. */
export const draftOf = (
  units: readonly TerminalPriceEntry[],
  rows: readonly TodayQuotation[],
): PublicationDraft => ({
  units: units.map((unit) => ({
    ...unit,
    isCalculateTax: unit.isCalculateTax || 'N',
    isEdit: false,
    terminalQuotationList: (unit.terminalQuotationList ?? []).map((row) =>
      priced(row, priceTerminal),
    ),
  })),
  rows: rows.map((row) => ({ ...priced(row, priceWarehousing), isEdit: false, isChecked: false })),
  vouchers: allVouchers(rows),
})

/** Marks the units whose rows differ from those loaded. Fees and the tax choice do not count. */
export function markEdited(units: DraftUnit[], loaded: readonly TerminalPriceEntry[]): void {
  const rowsText = (unit?: TerminalPriceEntry) => JSON.stringify(unit?.terminalQuotationList)
  units.forEach((unit, at) => (unit.isEdit = rowsText(unit) !== rowsText(loaded[at])))
}

const isAboveZero = (value: Id | null | undefined) =>
  /^\d+(\.\d+)?$/.test(textOf(value)) && Number(value) > 0

/**
 * Names the first price that is missing or no number, or returns "". Such a quotation or rate would
 * be published as 0 yuan, and such a planned price as 1 yuan with tax. Only a unit that quotes 0
 * yuan may have a rate of 0.
 */
export function validatePublication({ units, rows }: PublicationDraft): string {
  for (const { companyName, terminalQuotationList } of units) {
    for (const { specificationName, invoiceThree, addedTax } of terminalQuotationList ?? []) {
      const line = `【${textOf(companyName)}】的【${textOf(specificationName)}】`
      if (!textOf(invoiceThree).trim()) return `请填写${line}终端报价。`
      if (!textOf(addedTax).trim()) return `请填写${line}税率。`
      const error = validateFigures('', { 终端报价: invoiceThree, 税率: addedTax })
      if (error) return line + error
      if (!isAboveZero(addedTax) && !exact(invoiceThree).eq(0)) return `请填写${line}税率。`
    }
  }
  const row = rows.find(({ noTaxPrice }) => !isAboveZero(noTaxPrice))
  if (row) return `请填写【${textOf(row.variety)}】的计划回收单价(不含税)。`
  return validateEach(rows, ({ variety, maxPrice, minPrice }) =>
    validateFigures(variety, { 最高价: maxPrice, 最低价: minPrice }),
  )
}

export function publicationOf({ units, rows, vouchers }: PublicationDraft): PricePublication {
  return {
    terminalPriceList: units.map((unit) => ({
      isCalculateTax: unit.isCalculateTax,
      companyName: unit.companyName ?? '',
      serviceFee: unit.serviceFee,
      shipFee: unit.shipFee,
      type: unit.type ?? '',
      terminalQuotationList: (unit.terminalQuotationList ?? []).map((row) => ({
        ...row,
        isCalculateTax: unit.isCalculateTax,
      })),
      // The approval page reads all terminal vouchers from the first unit.
      attachment: allVouchers(units).join(','),
    })),
    todayPriceList: rows.map((row) => ({ ...row, attachment: vouchers.join(',') })),
  }
}

export function shortName({ companyName }: TerminalPriceEntry): string {
  const name = textOf(companyName)
  return name.length > 6 ? `${name.slice(0, 6)}...` : name || '--'
}
