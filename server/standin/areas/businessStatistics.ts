import type { WasteKind } from '../../../src/api/socialSources/socialSourceOrderApi'
import type {
  JyReport,
  PointGroup,
  StorageStock,
} from '../../../src/api/statistics/storageStockApi'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { filter, page, Reply, round, type Values } from '../core/engine'
import { spreadsheet } from '../core/spreadsheet'
import { total } from '../core/sums'
import { isOfficeStaff, warehouses } from '../records/accounts'
import { cardsOverTaxLimit } from '../records/alarms'
import { orders } from '../records/orders'
import { facilities } from '../records/selfReceipts'
import { type Booking, bookings, stockOf, varietiesOf } from '../records/stock'

const kinds: [WasteKind, string, code: string][] = [
  ['DC', '废铅蓄电池', '900-052-31'],
  ['FY', '废矿物油', '900-214-08'],
  ['ZHWF', '综合危废', '900-047-49'],
]

/** Each warehouse is a collection point; the first was built by the company itself. */
const points = warehouses.map(({ warehouseId: tenantId, warehouseName: companyName }, at) => ({
  tenantId,
  companyName,
  pointType: at ? 'GJ' : 'ZJ',
  self: !at,
}))

const groups: PointGroup[] = [
  { text: '自建点', value: 'ZJ', pointType: 'ZJ' },
  { text: '共建点', value: 'GJ', pointType: 'GJ' },
].map((group) => ({
  ...group,
  children: points
    .filter((one) => one.pointType === group.pointType)
    .map((one) => ({ text: one.companyName, value: one.tenantId })),
}))

const pointOf = ({ storageId }: Booking) =>
  facilities.find((one) => one.id === storageId)?.warehouseId ?? points[0]!.tenantId

const tenThousands = (yuan: number) => round(yuan / 10000, 2)
const money = (rows: readonly Booking[]) => rows.reduce((sum, row) => sum + row.money, 0)
/** A booking without an application is assumed to sell at 10 % above its cost. */
const sold = (rows: readonly Booking[]) =>
  rows.reduce((sum, row) => sum + (row.revenue ?? row.money * 1.1), 0)

export default function businessStatisticsArea(server: Api): void {
  const api = restricted(server, isOfficeStaff)

  /** The bookings of the requested points and kind, for all dates. */
  const chosen = (query: Values) => {
    const wanted = filter(points, query, { tenantId: 'is', pointType: 'is' }).map(
      (one) => one.tenantId,
    )
    return filter(
      bookings().filter((one) => wanted.includes(pointOf(one))),
      { type: query['type'] },
      { type: ['ylRegisterType', 'is'] },
    )
  }
  const inPeriod = (rows: readonly Booking[], query: Values) =>
    filter(rows, query, { startTime: ['day', 'from'], endTime: ['day', 'to'] })
  const moved = (query: Values, kind: Booking['kind']) =>
    inPeriod(chosen(query), query).filter((one) => one.kind === kind)
  const ofKind = (rows: readonly Booking[], kind: WasteKind) =>
    rows.filter((one) => one.ylRegisterType === kind)
  const worth = (rows: readonly Booking[]) =>
    tenThousands(varietiesOf(rows).reduce((sum, row) => sum + row.totalMoney, 0))

  api.get('/biz/storageStock/getPoints', () => groups)

  api.get('/biz/storageStock/getStorageStock', ({ query }): StorageStock => {
    const all = chosen(query)
    const [came, left] = [moved(query, 'in'), moved(query, 'out')]
    const perKind = <T>(of: (kind: WasteKind) => T) =>
      kinds.map(([dictValue, dictLabel]) => ({ dictLabel, dictValue, ...of(dictValue) }))
    return {
      inventoryData: {
        inventoryWeight: total(came),
        outboundWeight: total(left),
        varietyList: perKind((kind) => ({
          inventoryWeight: total(ofKind(came, kind)),
          outboundWeight: total(ofKind(left, kind)),
        })),
      },
      storeData: {
        storeWeight: stockOf(all),
        grossProfit: worth(all),
        varietyList: perKind((kind) => ({
          storeWeight: stockOf(ofKind(all, kind)),
          grossProfit: worth(ofKind(all, kind)),
        })),
      },
      revenueData: {
        revenue: tenThousands(sold(left)),
        varietyList: perKind((kind) => ({ revenue: tenThousands(sold(ofKind(left, kind))) })),
      },
    }
  })

  const report = (query: Values): JyReport[] =>
    kinds
      .filter(([kind]) => !query['type'] || query['type'] === kind)
      .map(([kind, dictLabel]) => {
        const [came, left] = [ofKind(moved(query, 'in'), kind), ofKind(moved(query, 'out'), kind)]
        const [rkWeight, ckWeight] = [total(came), total(left)]
        return {
          dictLabel,
          grossProfit: tenThousands(sold(left) - money(left)),
          rkWeight,
          rkPrice: round(money(came) / (rkWeight || 1), 2),
          rkTotalPrice: round(money(came), 2),
          ckWeight,
          ckPrice: round(sold(left) / (ckWeight || 1), 2),
          ckTotalPrice: round(sold(left), 2),
        }
      })
  api.post('/bizpc/report/jyReport', ({ body }) => report(body))
  api.get('/bizpc/report/jyReport/exportGet', ({ query }) =>
    spreadsheet(report(query), {
      dictLabel: '类别',
      grossProfit: '毛利(万元)',
      rkWeight: '回收量(吨)',
      rkTotalPrice: '回收总额(元)',
      ckWeight: '销售量(吨)',
      ckTotalPrice: '销售额(元)',
    }),
  )

  api.get('/biz/storageStock/getCompanyPageReceiptList', ({ query }) => {
    const came = moved(query, 'in')
    const rows = points
      .map((point) => ({
        ...point,
        inventoryWeight: total(came.filter((one) => pointOf(one) === point.tenantId)),
      }))
      .filter((one) => one.inventoryWeight > 0)
      .sort((a, b) => b.inventoryWeight - a.inventoryWeight)
    return page(rows, query)
  })
  api.get('/biz/storageStock/getUserPageReceiptList', ({ query }) => {
    const received = orders.rows
      .filter((one) => one.status === 'YRK' && one.kind === query['type'])
      .map((one) => ({
        userName: one.driver,
        tenantId: one.warehouseId,
        day: (one.receiptTime ?? one.createTime).slice(0, 10),
        weight: total(one.lines),
      }))
    const wanted = filter(received, query, {
      tenantId: 'is',
      startTime: ['day', 'from'],
      endTime: ['day', 'to'],
    })
    const rows = [...new Set(wanted.map((one) => one.userName))]
      .map((userName) => ({
        userName,
        receiveWeight: total(wanted.filter((one) => one.userName === userName)),
      }))
      .sort((a, b) => b.receiveWeight - a.receiveWeight)
    return page(rows, query)
  })

  api.get('/biz/storageStock/getReceiptDetail', ({ query }) => {
    const rows = moved(query, query['receiptType'] === '1' ? 'out' : 'in').map((one) => ({
      specs: one.specs,
      wasteCode: kinds.find(([kind]) => kind === one.ylRegisterType)?.[2],
      netWeight: one.weight,
      dateStr: one.day,
    }))
    return new Reply({ rows, total: rows.length })
  })
  api.get('/biz/storageStock/getStorageDetail', ({ query }) =>
    kinds.flatMap(([kind, wasteName]) =>
      varietiesOf(ofKind(chosen(query), kind))
        .filter((one) => one.surplusWeight > 0)
        .map((one) => ({
          wasteName,
          specs: one.cellType,
          netWeight: one.surplusWeight,
          fee: tenThousands(one.totalMoney),
        })),
    ),
  )

  api.post('/bizpc/statisticsRole/statistics/page', ({ body, query }) =>
    page(filter(cardsOverTaxLimit(), body, { bankCard: 'has' }), query),
  )
}
