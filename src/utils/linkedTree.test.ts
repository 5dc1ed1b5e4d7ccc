import { expect, it } from 'vitest'
import { dealTree, entriesOf, pathTo, withAll } from './linkedTree'

const areas = [
  { areaName: '济南市', areaCode: '3701', list: [{ areaName: '历下区', areaCode: '370102' }] },
  { areaName: '省直管', areaCode: '3799', list: [] },
]
const tree = withAll(dealTree(areas, 'areaName', 'areaCode', 'list'))
const texts = (values: unknown[]) => entriesOf(tree, values).map((entry) => entry.text)

it('resolves paths, including partial ones and the "all" entry', () => {
  expect(texts(['3701', '370102'])).toEqual(['济南市', '历下区'])
  expect(texts(['3701', 0])).toEqual(['济南市', '全部'])
  expect(texts(['3799'])).toEqual(['省直管'])
  expect(texts(['3701', 'gone'])).toEqual(['济南市'])
})

it('finds the path from a leaf value', () => {
  expect(pathTo(tree, 370102)).toEqual(['3701', '370102'])
  expect(pathTo(tree, 'gone')).toEqual([])
})
