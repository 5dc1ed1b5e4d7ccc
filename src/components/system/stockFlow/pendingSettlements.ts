import type { Params } from '@/api/request'
import { getListBySalesman } from '@/api/socialSources/socialSourceDriverApi'
import type { ServedSettlementRow } from '@/api/stockFlow/stockIncomePaymentApi'
import { joinedLists } from '@/composables/usePagedList'

/**
 * Returns a page loader for the driver's unsigned ("WTS") and signed ("DQR") settlements. Signed
 * rows are held back until the last unsigned one is listed.
 */
export function pendingSettlements(load = getListBySalesman) {
  let signedPages: ServedSettlementRow[][] = []

  return async (params: Params & { pageNum: number; pageSize: number }) => {
    const { pageNum, pageSize } = params
    if (pageNum === 1) signedPages = []
    const pages = signedPages
    const [unsigned, signed] = await Promise.all([
      load({ ...params, status: 'WTS' }),
      load({ ...params, status: 'DQR' }),
    ])
    pages[pageNum - 1] = signed.rows ?? []

    const reply = joinedLists([unsigned, signed])
    const lastUnsignedPage = Math.ceil(Number(unsigned.total) / pageSize)
    const rows = unsigned.rows ?? []
    if (pageNum < lastUnsignedPage) return { ...reply, rows }
    return pageNum === lastUnsignedPage ? { ...reply, rows: [...rows, ...pages.flat()] } : reply
  }
}
