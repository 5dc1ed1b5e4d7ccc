import { beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/appConfig'
import { toast } from '@/runtime/notices'
import type { Phone } from '@/runtime/phone'
import { getStored, setStored } from '@/runtime/storage'
import { getLocation, locate } from './getLocation'

const phone = {
  requestPermission: vi.fn(() => Promise.resolve('granted')),
  position: vi.fn((coordinates?: string) =>
    Promise.resolve({ latitude: coordinates === 'WGS84' ? 39.9 : 39.901, longitude: 116.4 }),
  ),
}
const services = vi.fn(() => Promise.resolve(phone as unknown as Phone))
vi.mock('@/runtime/phone', () => ({ thePhone: () => services() }))

const service = vi.fn<(url: string) => Promise<Response>>()

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('fetch', service)
  toast.value = undefined
  appConfig.isAMapCoord = false
})

test('permission is requested once, and a bare position gets its address', async () => {
  const component = { province: '北京市', city: [], district: '朝阳区', streetNumber: {} }
  service.mockImplementation(() =>
    Promise.resolve(
      Response.json({
        status: '1',
        regeocode: { addressComponent: component, pois: [{ name: '汽修店' }] },
      }),
    ),
  )
  const [first] = await Promise.all([locate(), locate()])
  await locate()
  expect(phone.requestPermission).toHaveBeenCalledOnce()
  expect(getStored('checkPermisStatus')).toBe(1)
  expect(first).toMatchObject({
    latitude: 39.901,
    address: { province: '北京市', city: '', district: '朝阳区', street: '', poiName: '汽修店' },
  })
})

test('the map service converts satellite coordinates, once', async () => {
  setStored('checkPermisStatus', 1)
  appConfig.isAMapCoord = true
  service.mockResolvedValueOnce(Response.json({ status: '1', locations: '116.406,39.902' }))
  const called = vi.fn()
  getLocation(called)
  await vi.waitFor(() =>
    expect(called).toHaveBeenCalledExactlyOnceWith({ longitude: '116.406', latitude: '39.902' }),
  )
  expect(decodeURIComponent(service.mock.calls[0]![0])).toContain('locations=116.4,39.9&')

  service.mockResolvedValueOnce(Response.json({ status: '0' }))
  await expect(locate()).resolves.toMatchObject({ latitude: 39.9 })

  service.mockRejectedValueOnce(new TypeError('offline'))
  await expect(locate()).resolves.toBeUndefined()
  expect(toast.value?.text).toBe('网络请求失败')
})

test('it settles when there is no position', async () => {
  phone.position.mockRejectedValueOnce(new Error('off'))
  await expect(locate()).resolves.toBeUndefined()
  services.mockRejectedValueOnce(new Error('timeout'))
  await expect(locate()).resolves.toBeUndefined()
})
