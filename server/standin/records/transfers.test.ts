/*
 * Runs transfers through the record functions against the seeded world, one to its receipt and one
 * through a delay request. `advance` brings an order to a given stage, so each test acts by hand
 * only on the steps it checks. Refusals are matched by a part of their message, which tells a
 * wrong state from a missing permission.
 */
import { beforeEach, expect, test } from 'vitest'
import { resetWorld, today } from '../core/engine'
import { total } from '../core/sums'
import { accountOf } from './accounts'
import { receiverOf } from './partners'
import { flowOf, packagesOf, stockOf } from './producers'
import { receiptOfSource, ticketRow } from './receipts'
import { hsAudit, raiseRequest, recallRequest, ysAudit } from './returnOrders'
import { advance } from './transferHistory'
import { trackingRow } from './transferRows'
import * as transfer from './transfers'

const user = (number: string) => accountOf(`138000000${number}`)!

function applied() {
  const row = packagesOf('201').find(transfer.mayApply)!
  const form = { to: receiverOf('402'), transitTime: today(), address: '南门' }
  return { row, order: transfer.apply(user('21'), [row], form) }
}

// The tests change shared tables, so each needs a fresh world.
beforeEach(resetWorld)

test('each party records its own weight, and the stocks follow', () => {
  const { row, order } = applied()
  const stocks = () => ['201', '402'].map((id) => total(stockOf(id)))
  const before = stocks()
  const leftToday = () => total(flowOf('201', 'out').filter(({ day }) => day === today()))
  const leftBefore = leftToday()
  const out = () => transfer.bookOut(user('21'), [{ row, checkWeight: 0.1, remark: '残留' }])
  // Refused because no car is assigned yet; the same call succeeds below.
  expect(out).toThrow('当前状态')
  advance(order, 'arrived')
  const haul = transfer.trackingOf(row)!
  // The package is not booked out yet, so there is nothing to confirm.
  expect(transfer.loadingLines([haul])).toEqual([])
  out()
  advance(order, 'agreed', { weigh: () => 0.09 })

  expect(haul.actualWeight).toBe(0.1)
  expect(ticketRow(receiptOfSource(row)!)).toMatchObject({
    status: 'YTY',
    cfDeliveryWeight: 0.1,
    hsReceiptWeight: 0.09,
  })
  // The outflow counts the weighed 0.1, whereas the producer's stock falls by the whole stored
  // weight and the receiver's grows by its own 0.09.
  expect(leftToday() - leftBefore).toBeCloseTo(0.1, 5)
  expect(stocks()[0]).toBeCloseTo(before[0]! - row.weight)
  expect(stocks()[1]).toBeCloseTo(before[1]! + 0.09)
})

test('a delay holds the order out of its trip until the receiver has rebooked it', () => {
  const { row, order } = applied()
  advance(order, 'started')
  const haul = transfer.trackingOf(row)!
  const request = raiseRequest(user('33'), haul, { applyItem: '2', returnReason: '封路' })
  // An open request alone takes the order off the road.
  expect(transfer.tripOf(user('33'))).toEqual([])

  const agreed = { acceptAuditStatus: 1, acceptCompanyOpinion: '同意', alterTransitTime: today(3) }
  // The receiver's turn comes only after the carrier has agreed.
  expect(() => hsAudit(user('42'), request, agreed)).toThrow('当前状态')
  expect(() => ysAudit(user('42'), request, { ysAuditStatus: 1 })).toThrow('没有权限')
  ysAudit(user('32'), request, { ysAuditStatus: 1 })
  // Recalling reopens the carrier's decision, so it can agree again; `recallTime` stays as a
  // trace.
  recallRequest(user('32'), request, '')
  ysAudit(user('32'), request, { ysAuditStatus: 1 })
  expect(request).toMatchObject({ ysAuditStatus: 1, recallTime: expect.any(String) })
  expect(() => hsAudit(user('41'), request, agreed)).toThrow('没有权限')
  hsAudit(user('42'), request, agreed)
  // "DYS" would also show during an open request; the null `startTime` proves that the order left
  // its trip.
  expect(trackingRow(haul)).toMatchObject({
    transportStatus: 'DYS',
    startTime: null,
    transitTime: today(3),
  })
})
