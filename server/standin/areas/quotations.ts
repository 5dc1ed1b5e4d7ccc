import type { Api } from '../core/api'
import { filter, round, today, type Values } from '../core/engine'
import { homeCity, perKilogram, pricesInForce } from '../records/quotations'

/** Larger batteries are worth more per ampere. */
const perAmpere = (noTaxPrice: number) =>
  [12, 20, 32, 45, 60, 100].map((ampereNum) => {
    const amperePrice = round(noTaxPrice / 3000 + ampereNum / 1000, 2)
    return { ampereNum, amperePrice, numberPrice: round(ampereNum * amperePrice, 2) }
  })

function inForce(query: Values) {
  const day = String(query['quotationTimeStr'] || today())
  return filter(pricesInForce(day, String(query['areaCode'] || homeCity)), query, { type: 'is' })
}

export default function quotationArea(api: Api): void {
  api.get('/biz/todayQuotation/getNewTodayQuotation', ({ query }) =>
    inForce(query).map((row) => ({
      ...row,
      varietyList: row.type === 'DC' ? perAmpere(row.noTaxPrice) : null,
    })),
  )
  api.get('/bizpc/todayQuotation/getNewTodayQuotation', ({ query }) =>
    inForce(query).map(perKilogram),
  )
}
