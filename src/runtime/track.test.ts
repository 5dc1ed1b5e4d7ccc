import { expect, test } from 'vitest'
import { alongTrack, arrowHeads, headingOf, type LngLat } from './track'

test.each<[string, LngLat, number]>([
  ['north', [116, 40.1], 0],
  ['east', [116.1, 40], 90],
  ['south', [116, 39.9], 180],
  ['west', [115.9, 40], -90],
])('heading %s', (_, to, degrees) => {
  expect(headingOf([116, 40], to)).toBeCloseTo(degrees, 0)
})

test('a vehicle advances by distance, not by points', () => {
  // Three points close together at the start, then one long stretch.
  const along = alongTrack([
    [0, 0],
    [0, 0.1],
    [0, 0.2],
    [0, 1],
  ])
  expect(along(0)).toEqual({ at: [0, 0], heading: 0, passed: 1 })
  expect(along(0.5).at[1]).toBeCloseTo(0.5)
  expect(along(0.5).passed).toBe(3)
  expect(along(2).at).toEqual([0, 1])
})

test('a single-point or stationary path still has a position', () => {
  expect(alongTrack([[116, 40]])(0.5).at).toEqual([116, 40])
  const still: LngLat[] = [
    [116, 40],
    [116, 40],
  ]
  expect(alongTrack(still)(0.5).at).toEqual([116, 40])
})

test('arrow heads keep their spacing across corners and zero-length segments', () => {
  const path = [
    { x: 0, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 200 },
  ]
  const tips = arrowHeads(path, 100, 0).map(([, tip]) => [tip!.x, tip!.y])
  expect(tips).toEqual([
    [50, 0],
    [100, 50],
    [100, 150],
  ])
})
