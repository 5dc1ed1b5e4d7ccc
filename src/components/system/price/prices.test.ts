import { expect, it } from 'vitest'
import { groupsOf, specificationRows } from './prices'

it('merges specifications A, B, A into A, A, B', () => {
  const lines = ['A', 'B', 'A'].map((specificationName) => ({ specificationName }))
  expect(specificationRows([...groupsOf(lines, (line) => line.specificationName), null])).toEqual([
    { specificationName: 'A', otherName: 'A', merging: [{ colKey: 'otherName', rowSpan: 2 }] },
    { specificationName: 'A' },
    { specificationName: 'B', otherName: 'B' },
  ])
})
