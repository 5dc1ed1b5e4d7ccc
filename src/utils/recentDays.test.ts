/*
 * Checks that day ranges count today and cross month and year ends.
 */
import { expect, test } from 'vitest'
import { daysBetween, lastDays } from './recentDays'

test('seven days include today, also over a new year', () => {
  expect(lastDays(7, new Date('2027-01-03T23:30'))).toEqual(['2026-12-28', '2027-01-03'])
})

// 2028 is a leap year, so 29 February lies between the third pair.
test.each([
  ['2026-01-01', '2026-01-31', 30],
  ['2026-01-01', '2026-02-01', 31],
  ['2028-02-28', '2028-03-01', 2],
  ['2026-05-05', '2026-05-05', 0],
])('from %s to %s: %i days', (from, to, days) => {
  expect(daysBetween(from, to)).toBe(days)
})
