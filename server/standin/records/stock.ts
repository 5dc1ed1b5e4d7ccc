import type { WasteKind } from '../../../src/api/socialSources/socialSourceOrderApi'
import { round, type Row, table, today } from '../core/engine'
import { total } from '../core/sums'
import { seedLabels, wasteCodes } from './labels'
import { orders } from './orders'
import { tonneCostOf } from './outApplications'
import { facilities, receipts } from './selfReceipts'
import { deliveries } from './stockFlow'

/** An inbound, outbound or stock correction at the collecting company's warehouses. */
export interface Booking {
  kind: 'in' | 'out' | 'fix'
  storageId: string
  ylRegisterType: WasteKind
  specs: string
  /** Tonnes; a correction may be below 0. */
  weight: number
  /** Yuan. */
  money: number
  /** What an outbound is sold for, in yuan; `money` is then its cost. */
  revenue?: number
  day: string
}

const usual: Record<WasteKind, string> = { DC: '其他类型', FY: '废机油', ZHWF: '综合危废' }

const firstPlace = (warehouseId: string, kind: WasteKind) =>
  facilities.find((one) => one.warehouseId === warehouseId && one.ylRegisterType === kind)?.id ?? ''

/** Self receipts, and received orders that need no inbound order. */
function arrivals(): Booking[] {
  const weighed = new Set(deliveries.rows.map((one) => one.orderId))
  const delivered = orders.rows
    .filter((order) => order.status === 'YRK' && !weighed.has(order.id))
    .flatMap((order) =>
      order.lines.map((line): Booking => {
        const { ylRegisterType, cellType, wasteName } = line
        const name = ylRegisterType === 'ZHWF' ? wasteName : cellType
        return {
          kind: 'in',
          storageId: firstPlace(order.warehouseId, ylRegisterType),
          ylRegisterType,
          specs: name || usual[ylRegisterType],
          weight: Number(line.weight),
          money: Number(line.totalMoney || 0),
          day: (order.receiptTime ?? order.createTime).slice(0, 10),
        }
      }),
    )
  const own = receipts.rows
    .filter((receipt) => receipt.status === 'YQR')
    .flatMap(({ storageId, ylRegisterType, receiptTime, varietyList }) =>
      varietyList.map((row): Booking => ({
        kind: 'in',
        storageId,
        ylRegisterType,
        specs: row.specs,
        weight: Number(row.weight) / 1000,
        money: Number(row.amount),
        day: receiptTime,
      })),
    )
  return [...delivered, ...own]
}

/** A collector's delivery is in stock once finance has confirmed its inbound order. */
const confirmedDeliveries = (): Booking[] =>
  deliveries.rows.flatMap(({ isOut, warehouseId, ticket, receipt }) => {
    if (isOut || ticket.inOutType === 'ZZRK' || receipt?.status !== 'YQR') return []
    return (receipt.childList ?? []).map((row): Booking => ({
      kind: 'in',
      storageId: firstPlace(warehouseId, ticket.ylRegisterType),
      ylRegisterType: ticket.ylRegisterType,
      specs: row.specs,
      weight: row.weight,
      money: row.taxPostFee ?? 0,
      day: receipt.receiptTime.slice(0, 10),
    }))
  })

/** The place and variety under which a labelled package of this waste code is booked. */
export function shelfOf(wasteCode: string) {
  const waste = wasteCodes.find((row) => row.code === wasteCode)!
  const ylRegisterType = waste.kind as WasteKind
  const specs = { DC: '动力电池', FY: usual.FY, ZHWF: waste.aliasName ?? usual.ZHWF }[
    ylRegisterType
  ]
  return { storageId: firstPlace('601', ylRegisterType), ylRegisterType, specs }
}

const openingStock = () =>
  seedLabels().map(({ wasteCode, weight, genDate }): Booking => {
    const tonnes = Number(weight) / 1000
    const money = round(tonnes * tonneCostOf(wasteCode), 2)
    return { ...shelfOf(wasteCode), kind: 'in', weight: tonnes, money, day: genDate }
  })

/** In the seed data, everything that arrived more than three days ago has been shipped. */
const earlierOutbounds = () =>
  arrivals()
    .filter((one) => one.day <= today(-3))
    .map((one, at): Booking => ({ ...one, kind: 'out', day: today(-(at % 4)) }))

/** The opening stock, outbounds and corrections. */
export const changes = table<Booking & Row>(() =>
  [...openingStock(), ...earlierOutbounds()].map((one, at) => ({ ...one, id: `B${at}` })),
)

export const bookings = (): Booking[] => [...arrivals(), ...confirmedDeliveries(), ...changes.rows]

const signed = ({ kind, weight }: Booking) => (kind === 'out' ? -weight : weight)

export const stockOf = (rows: readonly Booking[]) =>
  round(
    rows.reduce((sum, row) => sum + signed(row), 0),
    5,
  )

/** Returns inbound, outbound and current stock by variety. */
export const varietiesOf = (rows: readonly Booking[]) =>
  [...new Set(rows.map((row) => row.specs))].map((specs) => {
    const own = rows.filter((row) => row.specs === specs)
    const of = (kind: Booking['kind']) => own.filter((row) => row.kind === kind)
    const taken = of('in')
    const price = taken.reduce((sum, row) => sum + row.money, 0) / (total(taken) || 1)
    const surplusWeight = stockOf(own)
    return {
      cellType: specs,
      receiptWeight: total(taken),
      outWeight: total(of('out')),
      surplusWeight,
      totalMoney: round(surplusWeight * price, 2),
    }
  })
