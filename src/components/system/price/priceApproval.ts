import type { PriceTotal } from '@/api/price/priceTotalApi'
import type { PagePath } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'
import { priceSteps, Role } from '@/utils/roles'
import { isOneOf } from '@/utils/serverData'
import { priceKeepers, vouchersOf } from './prices'

const office = '/pages/system/socialSources/adminRole'
const review = '/pages/system/socialSources/common/reviewProcess/price'

/** What differs between the three sorts of price bundle. */
export interface PriceSort {
  priceType: string
  /** Follows the applicant's name. */
  suffix: string
  details: PagePath
  /** The role shown as the target of a rejection. */
  returnsTo: string
  vouchers: (bundle: PriceTotal) => string[]
  /** The page and query that "修改" opens. */
  editTarget: (bundle: PriceTotal) => [PagePath, QueryInput?]
}

const editQuery = (param: PriceTotal, lines: { type?: string | null }[] | null | undefined) => ({
  viewType: 'edit',
  type: lines?.[0]?.type || 'DC',
  param,
})

export const terminalSort: PriceSort = {
  priceType: 'ZDBJ',
  suffix: '提交的终端报价审批',
  details: `${review}/recoveryPriceInfo`,
  returnsTo: '业务经理',
  vouchers: vouchersOf,
  editTarget: (one) => [`${office}/recoveryPriceAdd`, editQuery(one, one.terminalQuotationList)],
}

export const warehousingSort: PriceSort = {
  priceType: 'RKJ',
  suffix: '提交的入库价审批',
  details: `${review}/warehousingPriceInfo`,
  returnsTo: '市场部后勤',
  vouchers: vouchersOf,
  editTarget: (one) => [`${office}/warehousingPriceAdd`, editQuery(one, one.todayQuotationList)],
}

export const publicationSort: PriceSort = {
  priceType: '',
  suffix: '提交的对外报价审批',
  details: `${review}/publishPriceProcess`,
  returnsTo: '市场部后勤',
  vouchers: (one) => [one.terminalPriceList?.[0], one.todayPriceList?.[0]].flatMap(vouchersOf),
  // A publication is never edited: a new one starts from the current prices.
  editTarget: () => [`${office}/publishPrice`],
}

/**
 * Returns the sort of a listed bundle. The list of publications asks for no sort, so a server may
 * also send it the sets, whose prices only their own pages show.
 */
export function sortOf(bundle: PriceTotal, listed: PriceSort): PriceSort {
  if (bundle.terminalQuotationList?.length) return terminalSort
  return bundle.todayQuotationList?.length ? warehousingSort : listed
}

type BundleState = Pick<PriceTotal, 'status' | 'childStatus'>

const isReturned = ({ status }: BundleState) => status === 'YBH' || status === 'YCH'

/** Returns what the details page offers the acting role. */
export function priceAction(role: string, bundle: BundleState) {
  const step = priceSteps.find((one) => one.role === role)
  const isDue = (key: 'status' | 'childStatus') => !step?.[key] || step[key] === bundle[key]
  if (step && isDue('status') && isDue('childStatus')) return 'decide'
  if (role !== Role.marketingClerk) return undefined
  return bundle.status === 'WTS' ? 'withdraw' : isReturned(bundle) ? 'edit' : undefined
}

export const mayEditFromList = (role: string, bundle: BundleState) =>
  isOneOf(role, priceKeepers) && isReturned(bundle)
