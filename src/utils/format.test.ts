import { expect, test } from 'vitest'
import { joined, money, orDash, unitPrice, withUnit } from './format'

test.each([
  [4.2, '4.2吨', '4.20'],
  [0, '0吨', '0.00'],
  ['1.005', '1.005吨', '1.01'],
  [null, '--', '--'],
  [undefined, '--', '--'],
  [' ', '--', '--'],
  [NaN, '--', '--'],
  ['面议', '面议吨', '--'],
])('formats %s as %s and as the amount %s', (value, weight, amount) => {
  expect([withUnit(value, '吨'), money(value)]).toEqual([weight, amount])
})

test('joins only the parts that have a value', () => {
  expect([joined(['HW08', null, 0], '/'), joined([null, ''])]).toEqual(['HW08/0', '--'])
})

test.each([
  ['2026-10-31T16:00:00.000+00:00', '2026-11-01'],
  ['2026-10-31T18:30:05Z', '2026-11-01 02:30:05'],
  ['2026-10-31T18:30Z', '2026-11-01 02:30:00'],
  ['2026-11-01 00:00:00', '2026-11-01 00:00:00'],
  ['2026-11-01 02:30:05+0800', '2026-11-01 02:30:05'],
  ['请于 08:30 到，电话 010-1234', '请于 08:30 到，电话 010-1234'],
  ['2026-12-28 14:00-16:00', '2026-12-28 14:00-16:00'],
])('shows %s as %s', (value, text) => {
  expect([orDash(value), withUnit(value, '起'), joined([value, value], '至')]).toEqual([
    text,
    `${text}起`,
    `${text}至${text}`,
  ])
})

test.each([
  [8.6, '8.60'],
  ['8.6050', '8.605'],
  [9288.229685453967, '9288.23'],
  [null, '--'],
])('shows the unit price %s as %s', (price, text) => expect(unitPrice(price)).toBe(text))
