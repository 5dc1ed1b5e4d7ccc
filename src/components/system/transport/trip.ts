import type { TrackingOrder } from '@/api/transport/trackingOrderListApi'
import type { LoadingLine, TripStep } from '@/api/transport/trackingTaskApi'
import type { Place } from '@/runtime/phone'
import { formatDate } from '@/utils/ranvo'
import { type Id, isMissing, sameId, textOf } from '@/utils/serverData'

type Degrees = number | string | null | undefined
export type Point = [longitude: Degrees, latitude: Degrees]

export interface MapData {
  startAddress: Point
  cfInitAddress: Point[]
  endAddress: Point
}

/** What the task list stores under `handoverKey` for the trip page. */
export interface Handover {
  carNumber: string
  transportNumber: string[]
  detailIds: Id[]
  distance: ''
  isCheckList: TrackingOrder[]
  cfInitList: TrackingOrder[]
  mapData: MapData
  startAddressName: string
}

export const handoverKey = 'detailData'

/** One producer's site. An order added later resets its stop to that order's step. */
export interface Stop {
  key: string
  orders: TrackingOrder[]
  /** The first of the orders that are furthest behind. */
  order: TrackingOrder
  /** 0 not begun, 1 on the way, 2 arrived, 3 loaded. */
  step: number
}

const stepOf = (order: TrackingOrder) => Number(order.fromStep) || 0

export const idsOf = (orders: readonly TrackingOrder[]) => orders.map((order) => order.id)

export function stopsOf(orders: readonly TrackingOrder[]): Stop[] {
  const byProducer = new Map<string, TrackingOrder[]>()
  for (const order of orders) {
    const key = isMissing(order.fromCompanyId) ? `order ${order.id}` : String(order.fromCompanyId)
    byProducer.set(key, [...(byProducer.get(key) ?? []), order])
  }
  return [...byProducer].map(([key, own]) => {
    const step = Math.min(...own.map(stepOf))
    return { key, orders: own, order: own.find((order) => stepOf(order) === step)!, step }
  })
}

/** Returns the stop's orders that have not reached `step`, so that none is moved backwards. */
export const ordersBefore = (stop: Stop, step: number) =>
  stop.orders.filter((order) => stepOf(order) < step)

export const nextStepAt = (stop: Stop, orders = ordersBefore(stop, stop.step + 1)): TripStep => ({
  destinationStatus: 0,
  fromStep: stop.step + 1,
  detailIds: idsOf(orders),
})

/** Returns the orders whose loads the lines name. If they name none, returns all. */
export function ordersIn(lines: readonly LoadingLine[], orders: readonly TrackingOrder[]) {
  const named = orders.filter((order) =>
    lines.some((line) => sameId(line.trackingNumber, order.transportNumber)),
  )
  return named.length ? named : [...orders]
}

/** 0 not begun, 1 on the way, 2 arrived. An order added later resets it, as it does its stop. */
export const destinationStatusOf = (orders: readonly TrackingOrder[]) =>
  Math.min(2, ...orders.map((order) => Number(order.destinationStatus) || 0))

export interface StepButton {
  text: string
  isEnabled: boolean
}

export function stopButton({ step }: Stop, stops: readonly Stop[]): StepButton {
  if (step >= 2) return { text: '确认装货', isEnabled: step === 2 }
  if (step === 1) return { text: '到达位置', isEnabled: true }
  return { text: '立即前往', isEnabled: !stops.some((one) => one.step === 1 || one.step === 2) }
}

export function destinationButton(status: number, stops: readonly Stop[]): StepButton | undefined {
  if (status >= 2) return undefined
  return { text: status ? '到达位置' : '立即前往', isEnabled: stops.every((one) => one.step === 3) }
}

/** A stop not yet begun can be withdrawn, unless it is the only one or has no step value at all. */
export const canWithdraw = ({ order }: Stop, stops: readonly Stop[]) =>
  stops.length > 1 && [0, '0', ''].includes(order.fromStep ?? NaN)

export function handoverOf(orders: readonly TrackingOrder[], place?: Place): Handover {
  const stops = stopsOf(orders).map((stop) => stop.order)
  const { city, district, street, streetNum, poiName } = place?.address ?? {}
  return {
    carNumber: textOf(orders.at(-1)?.carNumber),
    transportNumber: orders.map((order) => textOf(order.transportNumber)),
    detailIds: idsOf(orders),
    distance: '',
    isCheckList: [...orders],
    cfInitList: stops,
    mapData: {
      startAddress: [place?.longitude ?? '', place?.latitude ?? ''],
      cfInitAddress: stops.map((order) => [order.cfLng, order.cfLat]),
      endAddress: [orders[0]?.hsLng, orders[0]?.hsLat],
    },
    startAddressName: [city, district, street, streetNum, poiName].join('') || '当前位置未获取到',
  }
}

export const notDueText = '该笔订单未到预约转运日期，请核实！'

/** Whether the booked time is still ahead. A date without a time starts at local midnight. */
export function isNotDue({ transitTime }: TrackingOrder, now = new Date()): boolean {
  const pattern = 'yyyy-MM-dd HH:mm:ss'
  return formatDate(transitTime, pattern) > formatDate(now, pattern)
}
