import { create, getData, put, remove } from '@/api/request'
import type { Numeric } from '@/utils/decimal'
import type { Id, Served } from '@/utils/serverData'
import type { PriceTotal } from './priceTotalApi'

/** What the warehouses pay for one variety, in yuan per tonne. */
export type TodayQuotation = Served<{
  id: Id
  /** "DC" batteries or "FY" oil. */
  type: string
  varietyCode: Id
  variety: string
  noTaxPrice: Numeric
  /** With tax; always computed. */
  price: Numeric
  /** The peers' highest and lowest price. */
  maxPrice: Numeric
  minPrice: Numeric
  remark: string
  /** Voucher URLs joined by ",". */
  attachment: string
  /** "YQR" once its set is approved. */
  status: string
  createTime: string
  oldNoTaxPrice: Numeric
  oldPrice: Numeric
  oldMaxPrice: Numeric
  oldMinPrice: Numeric
}>

export interface QuotationQuery {
  type: string
  quotationTimeStr: string
  beginTime: string
  endTime: string
  areaCode: string
}

const root = '/biz/todayQuotation'

/** The reply is not paged, although the query carries page keys. */
export const getNewTodayQuotation = (query: QuotationQuery) =>
  getData<TodayQuotation[]>(`${root}/getTimeRangeQuotation`, { ...query, pageSize: 10, pageNum: 1 })

export const todayQuotationAdd = (rows: TodayQuotation[]) => create(`${root}/add`, rows)

export const todayQuotationDelete = (ids: Id[]) =>
  remove(`${root}/${ids.map(encodeURIComponent).join(',')}`)

/** Resubmits a rejected or withdrawn set of warehousing prices or terminal quotations. */
export const todayQuotationEdit = (bundle: PriceTotal) => put('/biz/priceTotal', bundle)
