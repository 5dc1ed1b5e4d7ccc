/*
 * Checks that an amount shared by several rows appears in one spanning cell and is left out of
 * column sums once it spans more than one row.
 */
import { expect, it } from 'vitest'
import { cellsOf, columnSum } from '@/components/common/table/table'
import { companyGroups, formColumns, formRows } from './outTables'

it('shows the freight of an application once, across its rows', () => {
  const rows = formRows([{ transportCost: 80 }, { transportCost: 80 }, {}])
  const freight = cellsOf(formColumns, rows)
    .flat()
    .filter(({ column }) => column.title === '运费(元)')
  // The three rows yield a single freight cell, because the later two no longer hold that field.
  expect(freight).toMatchObject([{ value: 80, rowSpan: 3 }])
  expect(columnSum(rows, 'transportCostOtherName')).toBe('')
  expect(columnSum(formRows([{ transportCost: 80 }]), 'transportCostOtherName')).toBe('80')
})

it('groups the comparison by company and never adds up its repeated totals', () => {
  // The ids 1 and `'1'` are equal as text, so the first and third rows form one group, named after
  // the first.
  const groups = companyGroups([
    { processingCompanyId: 1, processingCompanyName: 'A', totalCost: 500 },
    { processingCompanyId: 2, processingCompanyName: 'B', totalCost: 700 },
    { processingCompanyId: '1', totalCost: 500 },
  ])
  expect(groups.map(({ name, rows }) => [name, rows.length, columnSum(rows, 'totalCost')])).toEqual(
    [
      ['A', 2, ''],
      ['B', 1, '700'],
    ],
  )
})
