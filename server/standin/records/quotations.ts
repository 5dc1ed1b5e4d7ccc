import type { TodayQuotation } from '../../../src/api/socialSourceDriverApi'
import { round, table, today, type Row } from '../core/engine'

/** Yuan per tonne before tax; the larger batteries are worth more by the ampere. */
const varieties: [type: 'DC' | 'FY', variety: string, noTaxPrice: number, remark?: string][] = [
  ['DC', '动力电池', 9200],
  ['DC', '启动电池', 8650],
  ['DC', '储能电池', 8900, '外壳完好'],
  ['DC', '散装极板', 7400, '不含水'],
  ['FY', '废机油', 3000],
  ['FY', '废液压油', 2780],
  ['FY', '废齿轮油', 2650, '含水不超过3%'],
]

const perAmpere = (noTaxPrice: number) =>
  [12, 20, 32, 45, 60, 100].map((ampereNum) => {
    const amperePrice = round(noTaxPrice / 3000 + ampereNum / 1000, 2)
    return { ampereNum, amperePrice, numberPrice: round(ampereNum * amperePrice, 2) }
  })

/** What the warehouses pay, by city and kind; the price pages publish it. */
export const quotations = table<Row & TodayQuotation>(() =>
  varieties.map(([type, variety, noTaxPrice, remark = ''], at) => ({
    id: `Q${at}`,
    areaCode: '110000',
    type,
    variety,
    noTaxPrice,
    remark,
    createTime: `${today()} 07:30:00`,
    ...(type === 'DC' && { varietyList: perAmpere(noTaxPrice) }),
  })),
)
