import { expect, test } from 'vitest'
import { toNational } from './coordinates'

test('a GPS position shifts about 500 m in national coordinates, and not at all abroad', () => {
  const [longitude, latitude] = toNational([116.39123, 39.90706])
  expect(longitude).toBeCloseTo(116.39747, 4)
  expect(latitude).toBeCloseTo(39.90846, 4)
  expect(toNational([2.35, 48.85])).toEqual([2.35, 48.85])
})
