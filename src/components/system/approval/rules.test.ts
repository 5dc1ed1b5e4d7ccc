/*
 * Runs the approval rules together on small tables of cases: who may decide at a node, how dates
 * and attachments are read, and how shared costs are merged. The cases call the functions
 * directly, and the table cases go on to `cellsOf` and `columnSum`, so they also cover how merged
 * rows are displayed and summed.
 */
import { expect, it } from 'vitest'
import { cellsOf, columnSum } from '@/components/common/table/table'
import { approvers } from '@/utils/roles'
import { isAtOrAfterNode, mayDecideProfit } from './chains'
import { dayOf, monthOf } from './dates'
import { attachmentsOf, canPreview } from './invoices'
import { companyGroups, formColumns, formRows } from './outTables'

it.each([
  [approvers.commission, 3, 'bgsfzr cwfzr fgld zjl dsz'],
  [approvers.commission, '7', 'dsz'],
  [approvers.commission, 8, ''],
  [approvers.commission, null, ''],
  [approvers.transportCost, 4, 'cwbkj yw_gm bgsfzr fgld'],
  [approvers.invoice, 1, 'admin scbhq yw_gm cw'],
  [approvers.invoice, 2, 'scbhq yw_gm cw'],
  [approvers.invoice, 5, ''],
])('chain %j at node %j is open to "%s"', (chain, node, roles) => {
  // `admin` is in none of these chains. Its index of -1 gives -1 + 2 = 1, which opens node 1 and
  // nothing later.
  const allowed = ['admin', ...chain].filter((role) => isAtOrAfterNode(chain, role, node))
  expect(allowed.join(' ')).toBe(roles)
})

// The node minus 2 is the index in the chain, so `'3'` reads index 1. Null and node 1 give
// negative indexes, which match no role.
it.each([
  [null, ''],
  [1, ''],
  [2, 'scbhq'],
  ['3', 'scbzg'],
  [4, 'yw_gm'],
  [5, ''],
])('a profit statement at node %j is open to "%s"', (node, roles) => {
  const all = ['admin', 'scbhq', 'scbzg', 'yw_gm']
  expect(all.filter((role) => mayDecideProfit(role, node)).join(' ')).toBe(roles)
})

// With a zone, 16:00 UTC on 31 October is midnight of 1 November at +08:00, so both day and month
// move on. The number 202403 is read as year and month with day 1, whereas a timestamp in
// milliseconds has too many digits for that pattern and goes to `formatDate`.
it.each([
  ['2024-03-01', '2024-03-01', '2024年03月'],
  ['2024-03-01T00:00:00.000+08:00', '2024-03-01', '2024年03月'],
  ['2026-10-31T16:00:00.000+00:00', '2026-11-01', '2026年11月'],
  ['2024/3/9 08:00', '2024-03-09', '2024年03月'],
  ['2024-03', '2024-03-01', '2024年03月'],
  [202403, '2024-03-01', '2024年03月'],
  [new Date(2024, 2, 15).getTime(), '2024-03-15', '2024年03月'],
  [null, '', ''],
])('reads the date %j', (date, day, month) => {
  expect([dayOf(date), monthOf(date)]).toEqual([day, month])
})

// The trailing comma yields an entry with an empty name, which is skipped. In the JSON list, null,
// the number 3 and the entry without a name are skipped too.
it.each([
  ['http://x/a/report.PDF,http://x/photo.jpg,', ['report.PDF no', 'photo.jpg yes']],
  ['invoice,a.JPG', ['invoice no', 'a.JPG no']],
  ['[{"name":"合同.png","url":"/f/1"},{"url":"/f/2"},null,3]', ['合同.png yes']],
  ['{"name":"a.png","url":"/f/1"}', []],
  ['12', []],
  ['  ', []],
  [null, []],
])('reads the attachments %j and whether each can be previewed', (text, expected) => {
  const read = attachmentsOf(text).map((file) => `${file.name} ${canPreview(file) ? 'yes' : 'no'}`)
  expect(read).toEqual(expected)
})

it('shows the freight of an application once, across its rows', () => {
  const rows = formRows([{ transportCost: 80 }, { transportCost: 80 }, {}])
  const freight = cellsOf(formColumns, rows)
    .flat()
    .filter(({ column }) => column.title === '运费(元)')
  expect(freight).toMatchObject([{ value: 80, rowSpan: 3 }])
  expect(columnSum(rows, 'transportCostOtherName')).toBe('')
  // A single row spans only itself and keeps its amount, so the sum is still 80.
  expect(columnSum(formRows([{ transportCost: 80 }]), 'transportCostOtherName')).toBe('80')
})

it('groups the comparison by company and never adds up its repeated totals', () => {
  const groups = companyGroups([
    { processingCompanyId: 1, processingCompanyName: 'A', totalCost: 500 },
    { processingCompanyId: 2, processingCompanyName: 'B', totalCost: 700 },
    { processingCompanyId: '1', totalCost: 500 },
  ])
  // A group of two has no sum for its total, while a group of one shows its own.
  expect(groups.map(({ name, rows }) => [name, rows.length, columnSum(rows, 'totalCost')])).toEqual(
    [
      ['A', 2, ''],
      ['B', 1, '700'],
    ],
  )
})
