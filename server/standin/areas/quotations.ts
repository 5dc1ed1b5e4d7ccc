/*
 * Serves warehousing and terminal prices, for reading only. Prices in force come ready from the
 * records, while the office lists are put together by listed from confirmed lines and bundles
 * under approval, then narrowed by filter and latestOn. One route is open on api, one is for
 * keepers, and those on office are limited to the platform company.
 */
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, round, today, type Values } from '../core/engine'
import { spreadsheet } from '../core/spreadsheet'
import { companies, isKeeper } from '../records/accounts'
import {
  type Bundle,
  bundles,
  groupBy,
  priceChain,
  proceedsOf,
  unitsOf,
} from '../records/priceBundles'
import {
  homeCity,
  latestOn,
  offerKey,
  perKilogram,
  pricesInForce,
  quotations,
  terminalPricesInForce,
  terminalQuotations,
} from '../records/quotations'

/** Larger batteries are worth more per ampere. */
const perAmpere = (noTaxPrice: number) =>
  [12, 20, 32, 45, 60, 100].map((ampereNum) => {
    // The price per ampere grows with the size. At a noTaxPrice of 9000, 12 amperes cost 3.01 each
    // and 36.12 together; 100 amperes cost 3.1 each and 310 together. The second figure uses the
    // already rounded first one.
    const amperePrice = round(noTaxPrice / 3000 + ampereNum / 1000, 2)
    return { ampereNum, amperePrice, numberPrice: round(ampereNum * amperePrice, 2) }
  })

function inForce(query: Values) {
  const day = String(query['quotationTimeStr'] || today())
  return filter(pricesInForce(day, String(query['areaCode'] || homeCity)), query, { type: 'is' })
}

/** Returns the confirmed lines, newest first; for the present day also those under approval. */
function listed<T extends { createTime: string }>(
  confirmed: readonly T[],
  linesOf: (bundle: Bundle) => T[],
  day: string,
) {
  // Days are compared as text, and a day later than today includes the open bundles as well.
  const isOpen = (bundle: Bundle) =>
    day >= today() && priceChain.position(bundle).outcome === 'open'
  // Open lines take the status of their bundle and confirmed ones get YQR. Both are copied into a
  // new array, so the sort leaves the stored rows in their order.
  return [
    ...bundles.rows
      .filter(isOpen)
      .flatMap((bundle) => linesOf(bundle).map((line) => ({ ...line, status: bundle.status }))),
    ...confirmed.map((line) => ({ ...line, status: 'YQR' })),
  ].sort((a, b) => b.createTime.localeCompare(a.createTime))
}

export default function quotationArea(api: Api): void {
  api.get('/biz/todayQuotation/getNewTodayQuotation', ({ query }) =>
    inForce(query).map((row) => ({
      ...row,
      varietyList: row.type === 'DC' ? perAmpere(row.noTaxPrice) : null,
    })),
  )
  restricted(api, isKeeper).get('/bizpc/todayQuotation/getNewTodayQuotation', ({ query }) =>
    inForce(query).map(perKilogram),
  )

  const office = restricted(
    api,
    ({ user }) => user.company.companyId === companies.platform.companyId,
  )
  office.get('/biz/todayQuotation/getTimeRangeQuotation', ({ query }) => {
    // The end of the range stands in for a missing day, so a range that ended before today shows
    // no lines under approval.
    const day = String(query['quotationTimeStr'] || query['endTime'] || today())
    const rows = filter(
      listed(quotations.rows, (bundle) => bundle.warehousing, day),
      query,
      {
        type: 'is',
        areaCode: 'is',
        beginTime: ['createTime', 'from'],
        endTime: ['createTime', 'to'],
      },
    )
    // With a beginTime every line in the range is returned; without one, the lines are reduced by
    // variety for that day.
    return query['beginTime'] ? rows : latestOn(rows, day, (row) => row.variety)
  })
  office.get('/biz/todayQuotation/getCurrentTodayQuotation', () => {
    return pricesInForce().map((row) => ({
      ...row,
      oldNoTaxPrice: row.noTaxPrice,
      oldPrice: row.price,
      oldMaxPrice: row.maxPrice,
      oldMinPrice: row.minPrice,
    }))
  })

  const terminal = '/biz/socialSourceTerminalQuotation'
  office.get(`${terminal}/queryGrouping`, ({ query }) => {
    const day = String(query['createTime'] || today())
    const lines = listed(terminalQuotations.rows, (bundle) => bundle.terminal, day)
    const rows = latestOn(filter(lines, query, { type: 'is' }), day, offerKey)
    // With no matching line, createTime is undefined and the grouping receives an empty list.
    return { createTime: rows[0]?.createTime, list: groupBy(rows, (row) => row.specificationName) }
  })
  office.get(`${terminal}/getCurrentTodayQuotation`, () => {
    return unitsOf(
      terminalPricesInForce().map((row) => ({
        ...row,
        oldInvoiceThree: row.invoiceThree,
        oldAddedTax: row.addedTax,
        oldRecyclePrice: proceedsOf(row).recyclePrice,
        oldNoTaxPrice: proceedsOf(row).noTaxPrice,
      })),
    )
  })
  office.get(`${terminal}/export1`, ({ query }) => {
    // The export reads the confirmed table directly, so lines still under approval stay out of the
    // spreadsheet.
    const rows = filter(terminalQuotations.rows, query, {
      specificationCode: 'is',
      endDate: ['createTime', 'to'],
    })
    return spreadsheet(rows, {
      createTime: '报价日期',
      specificationName: '名称规格',
      companyName: '单位名称',
      invoiceThree: '含3%专票(元/吨)',
      remark: '备注',
    })
  })
}
