import { describe, expect, test } from 'vitest'
import { trackOf } from './tracks'

describe('a track', () => {
  const at = { longitude: 116.4, latitude: 39.9 }

  test.each([
    [[1234, 1357], '12.3'],
    [['1200', '1250'], '5'],
    [[null, 1200, 1250, null], '5'],
    [[1200], '0'],
    [[], '0'],
  ])('with odometer readings %j is %s km long', (readings, kilometres) => {
    const track = trackOf(readings.map((kilometer) => ({ ...at, kilometer })))
    expect(String(track.kilometres)).toBe(kilometres)
  })

  test('is converted to GCJ-02, without the points that have no fix', () => {
    const { path } = trackOf([{ longitude: 0, latitude: 0 }, at, { longitude: null }])
    expect(path).toEqual([[expect.closeTo(116.4062, 3), expect.closeTo(39.9014, 3)]])
  })
})
