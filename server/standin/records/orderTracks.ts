import { today } from '../core/engine'
import { type Order, orders } from './orders'
import { depot, type Position, textOfTime, timeOf, type Track, tracks } from './tracks'

const minutes = 60_000

export const isDelivered = (order: Order) => ['DHSQR', 'YRK', 'YTD'].includes(order.status)

/** The drive of a collection order: from the depot to the store and, once delivered, back. */
export function trackOfOrder(order: Order): Track {
  const collected = timeOf(order.createTime)
  const store: Position = [Number(order.longitude), Number(order.latitude)]
  const way = store.every(Boolean) ? [depot, store] : []
  return {
    id: order.id,
    carNum: order.carNum,
    stops: isDelivered(order) && way.length ? [...way, depot] : way,
    startTime: textOfTime(collected - 50 * minutes),
    endTime: isDelivered(order) ? textOfTime(Math.min(Date.now(), collected + 50 * minutes)) : '',
  }
}

export const ordersOn = (carNum: unknown) => orders.rows.filter((order) => order.carNum === carNum)

/** A vehicle's drives: those of its orders by time, then the stored ones. */
export const tracksOf = (carNum: unknown): Track[] =>
  [ordersOn(carNum).map(trackOfOrder), tracks.rows.filter((one) => one.carNum === carNum)].flatMap(
    (drives) => drives.sort((a, b) => a.startTime.localeCompare(b.startTime)),
  )

export const isRunning = (carNum: string) =>
  tracksOf(carNum).some((one) => !one.endTime && one.startTime >= today())
