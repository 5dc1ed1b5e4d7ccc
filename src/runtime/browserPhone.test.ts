import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => vi.unstubAllGlobals())

/** Safari reports "prompt" whatever the user answers. `code` is the error of the position search. */
async function phoneWith(code: number | undefined, status = new EventTarget()) {
  vi.resetModules()
  const geolocation = {
    getCurrentPosition: (_found: unknown, failed: (error: object) => void) =>
      code && failed({ code }),
  }
  const permissions = { query: () => Promise.resolve(Object.assign(status, { state: 'prompt' })) }
  vi.stubGlobal('navigator', { geolocation, permissions })
  return (await import('./browserPhone')).browserPhone
}

it.each([
  ['denied', 1, 'refused', 'ask'],
  ['allowed, but not found indoors', 3, 'granted', 'granted'],
])('a position that is %s', async (_, code, answer, later) => {
  const phone = await phoneWith(code)
  expect(await phone.requestPermission('location')).toBe(answer)
  expect(await phone.permission('location')).toBe(later)
})

it('does not wait for the position once the user has allowed it', async () => {
  const status = new EventTarget()
  const phone = await phoneWith(undefined, status)
  const allow = () => Object.assign(status, { state: 'granted' }).dispatchEvent(new Event('change'))
  setTimeout(allow, 50)
  expect(await phone.requestPermission('location')).toBe('granted')
})
