/*
 * Supports publishing prices, from reading the current quotations to submitting them.
 * `getCurrentTodayQuotation` and `getRkTodayQuotation` supply rows of the two types that make up a
 * `PricePublication`. `postPublishPriceView` and `postPublishPrice` take that same shape, so a
 * preview matches the submission only if the object stays unchanged between them.
 */
import { create, getData, type Params, readByPost } from '@/api/request'
import type { Numeric } from '@/utils/decimal'
import type { Id, Served } from '@/utils/serverData'
import type { SocialSourceTerminalQuotation } from './terminalQuotationApi'
import type { TodayQuotation } from './todayQuotationApi'

/** One recycling unit with its quotations. */
export type TerminalPriceEntry = Served<{
  companyName: string
  type: string
  shipFee: Numeric
  serviceFee: Numeric
  /** "Y" or "N"; a missing value means "N". */
  isCalculateTax: string
  attachment: string
  terminalQuotationList: SocialSourceTerminalQuotation[]
}>

export interface PricePublication {
  terminalPriceList: TerminalPriceEntry[]
  todayPriceList: TodayQuotation[]
}

/** One unit's quotation set against the warehousing price, as the server computed it. */
type PriceComparison = Served<{
  companyName: string
  noTaxRevenue: Numeric
  maxPrice: Numeric
  minPrice: Numeric
  noTaxPrice: Numeric
  price: Numeric
  tax: Numeric
  shipFee: Numeric
  serviceFee: Numeric
  gross: Numeric
  remark: string
}>

/** Comparisons by specification name. */
export type PriceDataList = Record<string, PriceComparison[] | null | undefined>

/**
 * Shares its last path segment with the endpoint of `getRkTodayQuotation`, but returns units with
 * nested quotations, not flat rows.
 */
export const getCurrentTodayQuotation = (query: Params = {}) =>
  getData<TerminalPriceEntry[]>(
    '/biz/socialSourceTerminalQuotation/getCurrentTodayQuotation',
    query,
  )

export const getRkTodayQuotation = (query: Params = {}) =>
  getData<TodayQuotation[]>('/biz/todayQuotation/getCurrentTodayQuotation', query)

/**
 * Sent as a POST because the input is a whole publication, yet it is a read, hence `readByPost`
 * and not `create`. `priceDataList` can be null or absent.
 */
export const postPublishPriceView = (publication: PricePublication) =>
  readByPost<{ priceDataList?: PriceDataList | null }>('/biz/priceTotal/viewPrice', publication)

export const postPublishPrice = (publication: PricePublication) =>
  create<{ id?: Id | null }>('/biz/priceTotal/addPrice', publication)
