import { expect, test } from 'vitest'
import { storePercent } from './storageShare'

test.each([
  [29, 100, 29],
  [130, 100, 130],
  [5.66, 10, 57],
  [12, 0, 0],
  [12, undefined, 0],
  [undefined, undefined, 0],
])('%s used of %s is %i %', (usedWarehouse, totalWarehouse, percent) => {
  expect(storePercent({ usedWarehouse, totalWarehouse })).toBe(percent)
})
