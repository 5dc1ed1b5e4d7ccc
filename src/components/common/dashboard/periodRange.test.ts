import { expect, test } from 'vitest'
import { periodRange } from './periodRange'

test.each([
  ['day', '2028-02-10', '2028-02-10', '2028-02-10'],
  ['month', '2028-02-10', '2028-02-01', '2028-02-29'],
  ['month', '2026-12-31', '2026-12-01', '2026-12-31'],
  ['year', '2026-01-01', '2026-01-01', '2026-12-31'],
] as const)('the %s of %s', (period, now, from, to) => {
  expect(periodRange(period, new Date(`${now}T09:00`))).toEqual([from, to])
})
