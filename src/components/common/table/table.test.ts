import { describe, expect, it } from 'vitest'
import { blocksOf, cellsOf, columnSum, footRow } from './table'

const columns = ['name', 'freight', 'price'].map((key) => ({ title: key, key }))
const drawn = (rows: object[]) =>
  cellsOf(columns, rows).map((cells) =>
    cells.map(({ column, value, rowSpan }) => `${column.key}=${value ?? ''}×${rowSpan}`).join(' '),
  )

describe('cells', () => {
  const over = (rowSpan: number) => ({ merging: [{ colKey: 'freight', rowSpan }] })

  it.each([
    [
      'a field that is left out keeps its place',
      [{ name: 'a', price: 1 }, { price: 2 }],
      ['name=a×1 freight=×1 price=1×1', 'name=×1 freight=×1 price=2×1'],
    ],
    [
      'a merged cell replaces only the cells that it spans',
      [{ name: 'a', freight: 9, price: 1, ...over(2) }, { name: 'b', price: 2 }, { name: 'c' }],
      ['name=a×1 freight=9×2 price=1×1', 'name=b×1 price=2×1', 'name=c×1 freight=×1 price=×1'],
    ],
    [
      'a merged cell ends with the table',
      [{ name: 'a', freight: 9, ...over(5) }, { name: 'b' }],
      ['name=a×1 freight=9×2 price=×1', 'name=b×1 price=×1'],
    ],
  ])('%s', (_, rows, expected) => expect(drawn(rows)).toEqual(expected))

  it('are split into blocks without cutting a merged cell', () => {
    const rows = Array.from({ length: 9 }, (_, at) => (at === 2 ? over(4) : {}))
    expect(blocksOf(rows, 3).map((block) => [block.start, block.rows.length])).toEqual([
      [0, 6],
      [6, 3],
    ])
  })
})

it.each([
  [[1.5, 2, 3.25], '6.75'],
  [[0.1, '0.2'], '0.3'],
  [[], '0'],
  [[1.5, -2], ''],
  [[1.5, ''], ''],
  [[1.5, undefined], ''],
  [[1.5, '1,200'], ''],
  [[1.5, '待定'], ''],
])('the sum of %j is "%s"', (values, sum) => {
  expect(
    columnSum(
      values.map((weight) => ({ weight })),
      'weight',
    ),
  ).toBe(sum)
})

it('every column but the first has a sum', () => {
  const keys = ['check', 'index', 'name', 'price'].map((key) => ({ title: key, key }))
  const titles = (from: number) => footRow('合计', keys.slice(from), ({ key }) => key).values
  expect(titles(0)).toEqual({ name: 'name', price: 'price' })
  expect(titles(2)).toEqual({ price: 'price' })
})
