/*
 * Checks two money and stock rules of the stock flow: a collector's delivery enters stock at the
 * final confirmation, and water is deducted once in settlement. The world is reset before each
 * test, because the steps change shared tables.
 */
import { beforeEach, expect, test } from 'vitest'
import { resetWorld } from '../core/engine'
import { accountOf } from './accounts'
import { orders } from './orders'
import { bookings, stockOf } from './stock'
import { decide, deliveries, receiveOrder } from './stockFlow'
import { settlementOf } from './stockPapers'

beforeEach(resetWorld)

test('a delivery is in stock once finance has confirmed it, and only once', () => {
  const before = stockOf(bookings())
  const order = orders.rows.find((one) => one.status === 'DHSQR' && one.kind === 'DC')!
  receiveOrder(order.id)
  const delivery = deliveries.rows.find((one) => one.orderId === order.id)!
  // Each entry names the paper, its new status and the last two digits of the phone of the account
  // that decides. The order is that of the flow.
  const steps = [
    ['ticket', 'DQR', '04'],
    ['ticket', 'YQR', '01'],
    ['payment', 'DQR', '01'],
    ['payment', 'YQR', '07'],
    ['receipt', 'SPZ', '04'],
    ['receipt', 'DQR', '07'],
    ['receipt', 'YQR', '05'],
  ] as const
  for (const [kind, status, user] of steps) {
    // Runs before each decision, so even the second-last step must leave the stock unchanged.
    expect(stockOf(bookings())).toBe(before)
    decide(delivery, kind, accountOf(`138000000${user}`)!, { status, signature: 'signed.png' })
  }
  expect(stockOf(bookings())).toBeCloseTo(before + delivery.receipt!.weight!, 5)
})

test.each([
  ['RK', 2910],
  ['ZZRK', 3000],
])('water is deducted once from a ticket of type %s', (inOutType, settleTaxFee) => {
  // 1000 × 3 gives 3000. The RK ticket is expected to settle 3% lower, at 2910, while ZZRK keeps
  // the full 3000.
  const childList = [{ specs: '废机油', netWeight: 1000, unitPrice: 3, moistureContent: 6 }]
  const ticket = { ...deliveries.rows[0]!.ticket, inOutType, childList }
  expect(settlementOf(ticket, '2026-12-01 08:00:00')).toMatchObject({ settleTaxFee })
})
