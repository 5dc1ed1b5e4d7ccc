import { afterEach, expect, test, vi } from 'vitest'
import { getStored, removeStored, setStored } from './storage'

afterEach(() => vi.unstubAllGlobals())

const refuse = () => {
  throw new DOMException('no', 'QuotaExceededError')
}

test('a full storage keeps the new value until the app closes, and never the old one', () => {
  setStored('roles', ['ywjl'])
  const storage = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.getItem(key),
    setItem: refuse,
    removeItem: (key: string) => storage.removeItem(key),
  })
  setStored('roles', ['dc'])
  expect(getStored('roles')).toEqual(['dc'])
  expect(storage.getItem('roles')).toBeNull()
})

test('a blocked storage falls back to memory', () => {
  vi.stubGlobal('localStorage', { getItem: refuse, setItem: refuse, removeItem: refuse })
  expect(getStored('token')).toBeUndefined()
  setStored('token', 'T1')
  expect(getStored('token')).toBe('T1')
  removeStored('token')
  expect(getStored('token')).toBeUndefined()
})
