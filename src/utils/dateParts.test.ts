import { expect, it } from 'vitest'
import { dateColumns, joinDate, quarterMonths, showDate, splitDate } from './dateParts'

it.each([
  ['year', '2026', '2026年'],
  ['quarter', '2026-Q3', '2026年第三季度'],
  ['month', '2026-09', '2026-09'],
  ['day', '2026-09-01', '2026-09-01'],
  ['time', '2026-09-01 08:30:00', '2026-09-01 08:30'],
] as const)('a %s is written as %s and read as %s', (kind, text, shown) => {
  expect(joinDate(kind, splitDate(kind, text))).toBe(text)
  expect(showDate(kind, text)).toBe(shown)
})

it('reads a stored date with a zone as in China', () =>
  expect(showDate('day', '2026-10-31T16:00:00.000+00:00')).toBe('2026-11-01'))

it('offers only the days within the month and the limits', () => {
  const days = (date: string, min = '2020', max = '2030') =>
    dateColumns('day', splitDate('day', date), { min, max })[2]?.map((day) => day.value)
  expect(days('2028-02-01')).toHaveLength(29)
  expect(days('2026-12-26', '2026-12-24')?.[0]).toBe('24')
  expect(days('2027-01-26', '2026-12-24')?.[0]).toBe('01')
  expect(days('2026-12-26', '2020', '2026-12-26')?.at(-1)).toBe('26')
})

it.each([
  ['day', '2099-12-31', {}],
  ['day', '9999-12-31', { min: '2020-05-01' }],
  ['day', '0001-01-01', {}],
  ['day', '1998-3-7', { min: '2026-12-27' }],
  ['month', '2031-01', { min: '2021-12', max: '2027-02' }],
  ['time', '2026-12-26 18:45:10', { max: '2026-12-26 09:30:00' }],
] as const)('offers the stored %s %s within %j', (kind, stored, limits) => {
  const values = splitDate(kind, stored)
  const columns = dateColumns(kind, values, { ...limits, stored })
  columns.forEach((column, at) => expect(column.map(({ value }) => value)).toContain(values[at]))
  expect(columns[0]!.length).toBeLessThan(150)
})

it('offers no other date beyond a limit than the stored one', () => {
  const stored = '2026-11-20'
  const offered = (date: string) =>
    dateColumns('day', splitDate('day', date), { min: '2026-12-29', stored })
      .slice(1)
      .map((column) => column.map(({ value }) => value).join())
  expect(offered(stored)).toEqual(['11,12', '20'])
  expect(offered('2026-12-20')).toEqual(['11,12', '29,30,31'])
})

it('returns the months of a quarter', () => {
  expect(quarterMonths('2026-Q4')).toEqual(['2026-10', '2026-12'])
})
