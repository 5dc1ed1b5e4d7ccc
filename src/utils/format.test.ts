import { expect, test } from 'vitest'
import { joined, money, withUnit } from './format'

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
