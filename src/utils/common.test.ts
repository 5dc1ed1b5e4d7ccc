/*
 * Pins the number, distance, masking and map helpers, mostly at their edge cases. The map test
 * replaces the app launcher and the choice sheet, so it can compare the address that would be
 * opened; the others call the real functions. `toBe` also tells a number from its text, which
 * matters where a helper may return either.
 */
import { expect, test, vi } from 'vitest'
import {
  cal,
  cutOutNum,
  formatDistance,
  formatPriceNumber,
  getDistanceFromLatLonInKm,
  maskNumber,
  msToTime,
  mulUtil,
  openMap,
  preciseSubtract,
} from './common'
import { addition, subtract } from './ranvo'

/**
 * Mock factories are hoisted above ordinary constants, so this must be hoisted too. Resolving with
 * true keeps `onMapAPP` from showing its dialog for a missing app.
 */
const openApp = vi.hoisted(() => vi.fn(() => Promise.resolve(true)))
vi.mock('@/runtime/device', async (load) => ({ ...(await load<object>()), openApp }))
vi.mock('@/runtime/notices', async (load) => ({
  ...(await load<object>()),
  // Answers with an index, as `onMapAPP` expects; here it is 1.
  showSheet: ({ choices }: { choices: string[] }) => Promise.resolve(choices.indexOf('高德地图')),
}))

test.each([
  ['iPhone', 'iosamap'],
  ['Android', 'androidamap'],
])('the map app of an %s gets national coordinates', async (system, scheme) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(system)
  await openMap('A&B', '22.8', 108.3)
  // The ampersand must be encoded, or it would split the query.
  expect(openApp).toHaveBeenCalledWith(
    `${scheme}://viewMap?sourceApplication=appname&poiname=A%26B&lat=22.8&lon=108.3&dev=0`,
  )
})

test.each<[value: unknown, n: number | undefined, shown: string | number]>([
  [0, undefined, '0.00'],
  [2, undefined, '2.00'],
  ['1.5', undefined, '1.50'],
  [1.999, undefined, '1.99'],
  [-1.239, undefined, '-1.23'],
  [1.239, 3, '1.239'],
  [0.001, undefined, 0],
  [0.3 - 0.2 - 0.1, undefined, 0],
  [0.7 + 0.1, undefined, '0.80'],
  [4.35 * 100, undefined, '435.00'],
  [1e-7, 6, 0],
  ['0.29', undefined, '0.29'],
  [null, undefined, '--'],
  ['', undefined, '--'],
  ['--', undefined, '--'],
])('%s with %s decimals shows %s', (value, n, shown) => {
  // Digits are cut, not rounded, so 1.999 gives "1.99". Float noise goes first: 4.35 * 100 is
  // 434.99999999999994 but shows "435.00". A value cut down to nothing gives the number 0, while a
  // real 0 gives "0.00".
  expect(cutOutNum(value, n)).toBe(shown)
})

test('sums, products and quotients are exact', () => {
  expect(addition(0.1, 0.2)).toBe(0.3)
  expect(addition(0.01, 2.01)).toBe(2.02)
  expect(addition('1.5', '')).toBe(1.5)
  expect(subtract(0.3, 0.1)).toBe(0.2)
  expect(preciseSubtract(0.3, 0.3)).toBe(0)
  expect(cal.jia(0.5, '0.5')).toBe(1)
  expect(cal.jian('', 1)).toBe(-1)
  expect(cal.cheng(0.1, 3)).toBe('0.3')
  expect(cal.chu(250, 1000)).toBe('0.25')
  // Big.js throws on division by zero, so `chu` handles that case with plain numbers.
  expect(cal.chu(1, 0)).toBe('Infinity')
  expect(cal.jia(undefined, 2)).toBe(2)
})

// The decimals of both factors add up: 1.5 has one and 2 has none, hence "3.0".
test.each([
  [2, 3, '6'],
  [1.5, 2, '3.0'],
  [-1.5, 2, '-3.0'],
  [0.001, 0.01, '0.00001'],
  [2, '12.00', '24.00'],
  [123456789.123, 987654.321, '121932631234116.750483'],
])('%s times %s is %s', (a, b, product) => expect(mulUtil(a, b)).toBe(product))

test('formats prices, times and distances', () => {
  expect([3, 12.5].map(formatPriceNumber)).toEqual([3, '12.50'])
  expect([59, 3600, 3725].map(msToTime)).toEqual(['0:0:59', '1:0:0', '1:2:5'])
  expect([999, 1000, 12345].map(formatDistance)).toEqual(['999 米', '1.00 公里', '12.35 公里'])
  expect(getDistanceFromLatLonInKm(30, 120, '31', '120')).toBe('111.19')
  // The missing coordinate parses to NaN, which carries through to the text.
  expect(getDistanceFromLatLonInKm(undefined, 120, 31, 120)).toBe('NaN')
})

test('a masked number never shows more than its ends', () => {
  expect(maskNumber('13800000001', 3, 4)).toBe('138****0001')
  // Keeping 3 and 4 of 5 characters would reveal them all, so all are masked.
  expect(maskNumber('12345', 3, 4)).toBe('*****')
  expect(maskNumber(undefined, 3, 4)).toBe('')
})
