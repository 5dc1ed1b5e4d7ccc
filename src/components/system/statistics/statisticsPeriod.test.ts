import { expect, test } from 'vitest'
import { periodOfRange, periodUpToToday, tonnesShown } from './statisticsPeriod'

test.each([
  [1, '2026-03-10', '2026-03-10'],
  [7, '2026-03-10', '2026-03-03'],
  [30, '2026-03-10', '2026-02-10'],
  [30, '2026-03-31', '2026-02-28'],
  [30, '2028-03-31', '2028-02-29'],
  [30, '2027-01-31', '2026-12-31'],
])('period %i on %s begins on %s', (dateType, today, startTime) => {
  expect(periodUpToToday(dateType, new Date(`${today}T10:00`))).toEqual({
    dateType,
    startTime,
    endTime: today,
  })
})

test('a custom range is kept, and an empty one falls back to today', () => {
  const own = { dateType: 0, startTime: '2026-01-01', endTime: '2026-01-05' }
  expect(periodOfRange(['2026-01-01', '2026-01-05'])).toEqual(own)
  expect(periodOfRange([]).dateType).toBe(1)
})

test.each([
  [0.04, '0.0'],
  [0.35, '0.4'],
  ['12.349', '12.3'],
  [0, '0'],
  [-3, '0'],
  [undefined, '0'],
])('%s t shows as %s', (weight, text) => expect(tonnesShown(weight)).toBe(text))
