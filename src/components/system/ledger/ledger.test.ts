import { expect, test } from 'vitest'
import { exportPath } from '@/api/ledger/wasteLedgerApi'
import { declarationGroups, defaultPeriod, quarterPeriod } from './declaration'
import { detailLines, quantity, tonnes } from './ledger'

test.each([
  [[], ''],
  [[17, '18'], 'ids[0]=17&ids[1]=18&'],
  [['a&b=1'], 'ids[0]=a%26b%3D1&'],
])('the export of %j requests "%s"', (ids, query) => {
  const rows = ids.map((id) => ({ id }))
  expect(exportPath('wasteProduce', rows)).toBe(`/biz/wasteProduce/export1?${query}`)
})

test.each([
  [tonnes, '1.500', '1.5吨'],
  [tonnes, null, '0吨'],
  [quantity, '2.500', 2.5],
  [quantity, '', 0],
  [undefined, '2.500', '2.500'],
  [undefined, null, ''],
])('a detail line with format %j shows %j as %j', (format, weight, value) => {
  const column = format ? (['重量', 'weight', format] as const) : (['重量', 'weight'] as const)
  expect(detailLines(['基本信息', column], { id: 1, weight })).toEqual([
    { title: '基本信息', value: '', type: 'title' },
    { title: '重量', value },
  ])
})

const november = new Date(2026, 10, 5)

test.each([
  [defaultPeriod('年', november), '2026', '2026'],
  [defaultPeriod('季', november), '2026-01', '2026-03'],
  [defaultPeriod('月', november), '2026-11', '2026-11'],
  [defaultPeriod('日', november), '2026-11-05', '2026-11-05'],
  [quarterPeriod('2025', 4), '2025-10', '2025-12'],
])('period %j', (period, beginTime, endTime) => {
  expect(period).toMatchObject({ beginTime, endTime })
})

test('the storage figures of a declaration are named after its period', () => {
  expect(declarationGroups({ id: 1, storageThisWeight: '3.20' }, '月').at(-1)!.children).toEqual([
    { title: '上月底剩余贮存量', value: 0 },
    { title: '计量单位', value: '吨' },
    { title: '本月底剩余储存量', value: 3.2 },
    { title: '计量单位', value: '吨' },
  ])
})
