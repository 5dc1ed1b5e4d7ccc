/*
 * Checks the registration form's functions and the payment polling without a server or real
 * waiting. One stored order is turned into a form, changed, then validated or turned back into an
 * order, while the polling gets scripted replies and a pause that merely adds up.
 */
import { expect, test } from 'vitest'
import type { HaulOrder } from '@/api/driver/socialSourceHaulApi'
import type { Served } from '@/utils/serverData'
import { destinationOf, distanceBetween, targetOf } from './destination'
import { followPayment } from './paymentRun'
import {
  amountToPay,
  editedOrder,
  formLine,
  photosOf,
  priceTotal,
  producerOf,
  type RegistrationForm,
  validate,
} from './registration'

const order: Served<HaulOrder> = {
  id: 7,
  tripartiteName: '顺达汽修',
  tripartiteAddress: '机电路8号',
  tripartiteContact: '何建平',
  tripartiteContactPhone: '13800000021',
  phoneId: '13800000021',
  licenseNumber: null,
  hsCompanyId: 402,
  hsCompanyName: '清源',
  pointId: null,
  waiterFrontImgUrl: 'a.png',
  waiterQueenImgUrl: 'b.png',
  totalMoney: 590,
  generationOrderVoList: [
    {
      wasteId: 1,
      cellType: 'EFB',
      quantity: 4,
      packQuantity: 4,
      weight: 0.5,
      wastePrice: 1200,
      totalMoney: 599,
    },
  ],
}

/**
 * Each call builds new objects, so a test may change its form without altering the shared order,
 * which only a line's `stored` still refers to.
 */
const formOf = (stored: Served<HaulOrder>): RegistrationForm => ({
  kind: 'DC',
  producer: producerOf(stored),
  photos: photosOf(stored),
  destination: destinationOf(stored),
  lines: stored.generationOrderVoList!.map(formLine),
})

// Weight and price are cut, but the amount is rounded: 1.234 × 12.34 = 15.22756 gives 15.23. An
// empty price leaves the new line's amount at 0.
test.each([
  ['2.5', '800', '2.500', '800.00', '2000.00'],
  ['1.23456', '12.345', '1.234', '12.34', '15.23'],
  ['1.005', '1', '1.005', '1.00', '1.01'],
  ['0.0009', '0', '0.000', '0.00', '0.00'],
  ['2', '', '2.000', '', 0],
])('%s t at "%s" yuan', (weight, wastePrice, ...expected) => {
  const line = { ...formLine(), weight, wastePrice }
  priceTotal(line)
  expect([line.weight, line.wastePrice, line.totalMoney]).toEqual(expected)
})

test.each<[producer: object, line: object, needsBranch: boolean, message: string]>([
  [{}, {}, false, ''],
  [{}, {}, true, '必填项不能为空！'],
  [{ contact: ' ', phoneId: '1' }, {}, false, '必填项不能为空！'],
  [{}, { quantity: '' }, false, '必填项不能为空！'],
  [{ phoneId: '1', contactPhone: '1' }, {}, false, '请输入正确收款手机号！'],
  [{ phoneId: '021-1', contactPhone: '转8' }, {}, false, ''],
  [{ contactPhone: '0771-1234567-8' }, { wastePrice: '0.00' }, false, ''],
  [{ contactPhone: '010-12345678' }, {}, false, '请输入正确联系人电话或手机号！'],
  [{}, { weight: '0.000' }, false, '重量必须大于0！'],
])('validates %o %o, branch needed: %s', (producer, line, needsBranch, message) => {
  const form = formOf(order)
  Object.assign(form.producer, producer)
  Object.assign(form.lines[0]!, line)
  // These numbers differ from the form's, so unedited rows go through the format checks, while
  // '021-1' and '转8' match the stored text and skip them.
  const stored = { ...order, phoneId: '021-1', tripartiteContactPhone: '转8' }
  expect(validate(form, { needsBranch, stored })).toBe(message)
})

test('an edit of the contact sends everything else as it was loaded', () => {
  const form = formOf(order)
  form.producer.contact = '吕倩'
  // 0.5 × 1200 would give 600, but unchanged figures keep the stored 599, and an unchanged line in
  // turn keeps the order's 590.
  form.lines.forEach(priceTotal)
  expect(editedOrder(order, form)).toEqual({ ...order, tripartiteContact: '吕倩' })
})

test('a price of 0 typed over a stored "面议" does not keep the stored amount', () => {
  // `keepsStoredFigures` also compares whether both prices are numbers; '0' is one and the stored
  // text is not, so 495 gives way to the computed amount.
  const line = { ...formLine({ weight: 1, wastePrice: '面议', totalMoney: 495 }), wastePrice: '0' }
  priceTotal(line)
  expect(line.totalMoney).toBe('0.00')
})

// A zero total counts as none yet, just like an empty or null one.
test.each([
  ['8499.99', '8499.99'],
  [0, '8500.00'],
  ['', '8500.00'],
  [null, '8500.00'],
])('a saved order with the total %j is paid with %s yuan', (total, paid) =>
  expect(amountToPay(total, '8500.00')).toBe(paid),
)

test('a new price leaves the stored weight as it was loaded', () => {
  // The weight still equals its stored text and is not cut: 0.1234 × 2000 = 246.80, where 0.123
  // would give 246.00.
  const line = { ...formLine({ weight: 0.1234, wastePrice: 1000 }), wastePrice: '2000' }
  priceTotal(line)
  expect([line.weight, line.totalMoney]).toEqual(['0.1234', '246.80'])
})

test('editing weight and count updates the total and both count fields', () => {
  const form = formOf(order)
  Object.assign(form.lines[0]!, { weight: '0.6', quantity: '5' })
  form.lines.forEach(priceTotal)
  // The line's amount is no longer 599, so the order's total is summed anew.
  expect(editedOrder(order, form)).toMatchObject({
    totalMoney: '720.00',
    generationOrderVoList: [
      { weight: '0.600', totalMoney: '720.00', quantity: '5', packQuantity: '5' },
    ],
  })
})

test('the distance falls back to the unit, and is unknown without coordinates', () => {
  const here = { latitude: 39, longitude: 116 }
  expect(
    distanceBetween(here, targetOf({ pointLatitude: '', hsLatitude: '39', hsLongitude: 116 })),
  ).toBe('0.00')
  // Number(null) is 0, and a coordinate of 0 counts as missing.
  expect(distanceBetween(here, targetOf({ hsLatitude: null, hsLongitude: 116 }))).toBeUndefined()
})

// One character per reply: a state, "-" for a reply without one, "x" for a failed request.
test.each([
  ['2', 'paid', 5000],
  ['3', 'failed', 5000],
  ['x132', 'paid', 11000],
  ['133333', 'failed', 15000],
  ['111111', 'pending', 15000],
  ['1----x', 'pending', 15000],
  ['xxxxxx', 'pending', 15000],
  ['------', 'pending', 15000],
  // "?" stands for a lost reply to the pay order.
  ['?-x2', 'paid', 9000],
  ['?------', 'unknown', 15000],
  ['?-1----', 'pending', 15000],
  ['?xxxxxx', 'unknown', 15000],
])('a transfer with responses %s is %s after %i ms', async (states, outcome, ms) => {
  const isReplyLost = states.startsWith('?')
  const replies = [...states.replace('?', '')]
  let waited = 0
  const query = () => {
    const state = replies.shift()
    return state === 'x'
      ? Promise.reject(new Error('offline'))
      : Promise.resolve({ code: 200, data: state === '-' ? null : state })
  }
  const pause = (length: number) => Promise.resolve((waited += length))
  expect(await followPayment(query, pause, { isReplyLost })).toBe(outcome)
  // An empty list shows that polling stopped at the expected reply. For 'x132' the waits are 5000
  // + 3 × 2000 = 11000: the 3 comes on an intermediate query and does not end it.
  expect([waited, replies]).toEqual([ms, []])
})
