import { round, type Row, table, today } from '../core/engine'
import { dictionary } from './dictionaries'
import { documentPicture } from './staff'

export type PriceKind = 'DC' | 'FY'

export const homeCity = '110000'
export const varietyLists = { DC: 'social_source_battery_type', FY: 'social_source_oil_type' }

/** What the warehouses pay for one variety, in yuan per tonne. */
export interface Quotation extends Row {
  areaCode: string
  type: PriceKind
  varietyCode: string
  variety: string
  noTaxPrice: number
  price: number
  maxPrice: number
  minPrice: number
  remark: string
  attachment: string
  /** When the price came into force. */
  createTime: string
}

const varietyCodeOf = (type: PriceKind, variety: string) =>
  dictionary(varietyLists[type]).find((one) => one.dictLabel === variety)?.dictValue ?? ''

export const withTax = (type: PriceKind, noTaxPrice: number) =>
  round(noTaxPrice * (type === 'DC' ? 1.0156 : 1.005) + 1, 2)

/** "其他类型" is deliberately left without a price. */
const varieties: [type: PriceKind, variety: string, noTaxPrice: number, remark?: string][] = [
  ['DC', '动力电池', 9200],
  ['DC', '启动电池', 8650],
  ['DC', '储能电池', 8900, '外壳完好'],
  ['DC', '散装极板', 7400, '不含水'],
  ['FY', '废机油', 3000],
  ['FY', '废液压油', 2780],
  ['FY', '废齿轮油', 2650, '含水不超过3%'],
]

/** The seeded price rounds, newest first: when each began and how far it was below today's. */
export const priceRounds = [1, 10, 20, 30, 40, 50, 60, 70, 80, 90, 1500].map((daysAgo, at) => ({
  daysAgo,
  below: [0, 50][at] ?? 200,
}))

export const roundStart = (daysAgo: number) => `${today(-daysAgo)} 07:30:00`

/** Every confirmed warehousing price, newest first. Only a confirmed price bundle adds to it. */
export const quotations = table<Quotation>(() =>
  priceRounds.flatMap(({ daysAgo, below }) =>
    varieties.map(([type, variety, latest, remark = ''], at) => ({
      id: `Q${daysAgo}-${at}`,
      areaCode: homeCity,
      type,
      varietyCode: varietyCodeOf(type, variety),
      variety,
      noTaxPrice: latest - below,
      price: withTax(type, latest - below),
      maxPrice: latest - below + 80,
      minPrice: latest - below - 120,
      remark,
      attachment: documentPicture('同行报价单'),
      createTime: roundStart(daysAgo),
    })),
  ),
)

/** What a recycling unit pays for one specification, in yuan per tonne. */
export interface TerminalQuotation extends Row {
  type: PriceKind
  companyName: string
  specificationCode: string
  specificationName: string
  invoiceThree: number
  addedTax: number
  shipFee: number | null
  serviceFee: number | null
  waterRetentionPoint: string
  isCalculateTax: string | null
  remark: string
  attachment: string
  createTime: string
}

const offers: [type: PriceKind, unit: string, prices: Record<string, number>][] = [
  ['DC', '中再资源再生利用有限公司', { 动力电池: 10050, 启动电池: 9450, 储能电池: 9700 }],
  ['DC', '唐山环科', { 动力电池: 9980, 散装极板: 8150 }],
  ['DC', '保定金铅再生', { 动力电池: 10020 }],
  ['FY', '沧州绿能油品', { 废机油: 3450, 废液压油: 3200, 废齿轮油: 3080 }],
]

/** Every confirmed terminal quotation, newest first. */
export const terminalQuotations = table<TerminalQuotation>(() =>
  priceRounds.slice(0, 2).flatMap(({ daysAgo, below }) =>
    offers.flatMap(([type, companyName, prices], unit) =>
      Object.entries(prices).map(([specificationName, latest], at) => ({
        id: `T${daysAgo}-${unit}-${at}`,
        type,
        companyName,
        specificationCode: varietyCodeOf(type, specificationName),
        specificationName,
        invoiceThree: latest - below,
        addedTax: 0.99,
        shipFee: 60 + unit * 10,
        serviceFee: 30,
        waterRetentionPoint: type === 'FY' ? '3%' : '',
        isCalculateTax: unit ? null : 'Y',
        remark: '',
        attachment: documentPicture(`${type === 'DC' ? '电池' : '废油'}终端报价单`),
        createTime: roundStart(daysAgo),
      })),
    ),
  ),
)

/** Keeps the newest row of each key that existed on the day; `rows` are newest first. */
export function latestOn<T extends { createTime: string }>(
  rows: readonly T[],
  day: string,
  keyOf: (row: T) => string,
): T[] {
  const begun = rows.filter((row) => row.createTime.slice(0, 10) <= day)
  return begun.filter((row, at) => begun.findIndex((one) => keyOf(one) === keyOf(row)) === at)
}

/** Returns the price of each variety that is in force on a day ("YYYY-MM-DD") in a city. */
export const pricesInForce = (day = today(), areaCode = homeCity): Quotation[] =>
  latestOn(
    quotations.rows.filter((row) => row.areaCode === areaCode),
    day,
    (row) => row.variety,
  )

export const perKilogram = ({ variety, noTaxPrice, price }: Quotation) => ({
  variety,
  noTaxPrice: round(noTaxPrice / 1000, 5),
  price: round(price / 1000, 5),
})

/** Returns a variety's price per kilogram on a day, or undefined when it has none. */
export const kilogramPrice = (variety: string, day = today()) =>
  pricesInForce(day)
    .map(perKilogram)
    .find((row) => row.variety === variety)

export const offerKey = (row: Pick<TerminalQuotation, 'companyName' | 'specificationName'>) =>
  `${row.companyName}/${row.specificationName}`

export const terminalPricesInForce = () => latestOn(terminalQuotations.rows, today(), offerKey)
