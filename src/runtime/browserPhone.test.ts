import { afterEach, expect, it, vi } from 'vitest'
import { browserPhone } from './browserPhone'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['denied', 1, 'forever', 'ask'],
  ['allowed, but not found indoors', 3, 'granted', 'granted'],
])('a position that is %s', async (_, code, answer, later) => {
  // Safari reports "prompt" whatever the user has answered.
  const permissions = { query: () => Promise.resolve({ state: 'prompt' }) }
  const geolocation: Partial<Geolocation> = {
    getCurrentPosition: (_found, failed, { timeout } = {}) =>
      void setTimeout(() => failed!({ code } as GeolocationPositionError), timeout),
  }
  vi.stubGlobal('navigator', { geolocation, permissions })
  const start = Date.now()
  expect(await browserPhone.requestPermission('location')).toBe(answer)
  expect(Date.now() - start).toBeLessThan(5000)
  expect(await browserPhone.permission('location')).toBe(later)
})
