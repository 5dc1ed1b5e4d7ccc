/*
 * Checks how the orders of one trip are grouped into stops, and which button, next step and
 * withdrawal each stop allows. Trips are written as short strings, so a case shows at a glance
 * which producer is at which step; the order ids are the positions in that string. The last tests
 * cover the handover to the trip page, the booked time and the order's stage.
 */
import { expect, test } from 'vitest'
import type { TrackingOrder } from '@/api/transport/trackingOrderListApi'
import { stageOf } from './orderStates'
import {
  canWithdraw,
  destinationButton,
  destinationStatusOf,
  handoverOf,
  isNotDue,
  nextStepAt,
  stopButton,
  stopsOf,
} from './trip'

/** "a1 b0" is an order of producer a at step 1 and one of producer b at step 0. */
const ordersOf = (trip: string): TrackingOrder[] =>
  trip.split(' ').map(([fromCompanyId, step], id) => ({
    id,
    fromCompanyId,
    fromStep: step,
    cfLat: '39.9',
    cfLng: `116.${id}`,
  }))

// A leading "-" marks a disabled button, and the last column says whether the trip may go on to
// the destination. In "a3 b3 a0" the added order takes stop a back to step 0, which closes the
// destination again.
test.each([
  ['a0 b0 a0', ['立即前往', '立即前往'], false],
  ['a1 b0', ['到达位置', '-立即前往'], false],
  ['a2 b0', ['确认装货', '-立即前往'], false],
  ['a3 b0', ['-确认装货', '立即前往'], false],
  ['a3 b3', ['-确认装货', '-确认装货'], true],
  ['a3 b3 a0', ['立即前往', '-确认装货'], false],
])('trip %s has the stop buttons %j', (trip, expected, mayGoOn) => {
  const stops = stopsOf(ordersOf(trip))
  const buttons = stops.map((stop) => stopButton(stop, stops))
  expect(buttons.map(({ text, isEnabled }) => (isEnabled ? text : `-${text}`))).toEqual(expected)
  expect(destinationButton(0, stops)).toEqual({ text: '立即前往', isEnabled: mayGoOn })
  expect(destinationButton(1, stops)).toEqual({ text: '到达位置', isEnabled: mayGoOn })
})

// Only orders behind the new step are sent: for "a3 a0" the stop is at 0 and moves to 1, so order
// 1 goes and order 0 keeps its 3.
test.each([
  ['a0 b0 a0', 1, [0, 2]],
  ['a2 a2', 3, [0, 1]],
  ['a3 a0', 1, [1]],
  ['a1 a0', 1, [1]],
])('the first stop of %s sends step %i for %j', (trip, fromStep, detailIds) => {
  expect(nextStepAt(stopsOf(ordersOf(trip))[0]!)).toEqual({
    destinationStatus: 0,
    fromStep,
    detailIds,
  })
})

test('orders without a producer id are separate stops', () => {
  expect(stopsOf([{ id: 1 }, { id: 2 }])).toHaveLength(2)
})

test('an order added on the way to the destination resets its status', () => {
  // The order without a status counts as 0, and the lowest status wins.
  expect(destinationStatusOf([{ id: 1 }, { id: 2, destinationStatus: '1' }])).toBe(0)
})

// The single stop of "a0 a0" cannot be withdrawn, nor can "a" without a digit, whose step is
// undefined rather than 0.
test.each([
  ['a0 b1', [true, false]],
  ['a0 a0', [false]],
  ['a b0', [false, true]],
])('the stops of %s can be withdrawn: %j', (trip, expected) => {
  const stops = stopsOf(ordersOf(trip))
  expect(stops.map((stop) => canWithdraw(stop, stops))).toEqual(expected)
})

test('the handover has one waypoint per producer, and names a missing position', () => {
  // The second order of a, at 116.2, adds no waypoint because the stop is represented by its first
  // order.
  expect(handoverOf(ordersOf('a b a'))).toMatchObject({
    detailIds: [0, 1, 2],
    startAddressName: '当前位置未获取到',
    mapData: {
      startAddress: ['', ''],
      cfInitAddress: [
        ['116.0', '39.9'],
        ['116.1', '39.9'],
      ],
    },
  })
})

test.each([
  ['2026-03-02', false],
  ['2026-03-03', true],
  ['2026-03-02 09:30:00', true],
  [null, false],
])('at half past midnight on 2 March, %s is still ahead: %s', (transitTime, expected) => {
  // Months count from zero, so this is 2 March at 00:30 local time. The bare date 2026-03-02
  // stands for 00:00 and has therefore passed.
  expect(isNotDue({ id: 1, transitTime }, new Date(2026, 2, 2, 0, 30))).toBe(expected)
})

// An order still at DPC is at stage 0 whatever its transport status says.
test.each([
  ['DPC', 'YWC', 0],
  ['YPC', 'DYS', 1],
  ['YPC', 'YDCFDW', 2],
  ['YPC', 'YSZ', 3],
  ['YPC', 'YWC', 4],
])('%s and %s is stage %i', (sendCarStatus, transportStatus, stage) => {
  expect(stageOf({ id: 1, sendCarStatus, transportStatus })).toBe(stage)
})
