import { expect, test } from 'vitest'
import { pieSlices, pieUnit, wastePie } from './pieSlices'

test('an unnamed waste is named by its index', () => {
  const share = { weight: 1, weightPercentage: 25 }
  const pie = wastePie([{ wasteName: '废机油', ...share }, share, { wasteName: '', ...share }])
  expect(pieSlices(pie).map(({ name }) => name)).toEqual(['废机油', '无名称1', '无名称2'])
  expect(pieUnit(pie)).toBe('吨')
})

test('an entry is matched by index, then by name, and defaults to 0', () => {
  const twins = [
    { name: '废油', value: 2 },
    { name: '废油', value: 3 },
    { name: '废桶', value: 4 },
  ]
  const legendData = ['废油', '废油', '废酸', { name: '废桶', icon: 'circle' }]
  const values = pieSlices({ currentIndex: 1, legendData, seriesData: twins }).map(
    (one) => one.value,
  )
  expect(values).toEqual([2, 3, 0, 4])
})
