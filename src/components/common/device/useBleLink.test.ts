import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { mask, openDialogs } from '@/runtime/notices'
import type { BleDevice, ConnectOptions } from '@/utils/ble/connection'
import { useBleLink } from './useBleLink'

test('a device that stalls after connecting does not block the screen', async () => {
  vi.useFakeTimers()
  const connect = ({ deviceId, onBLEConnectionStateChange }: ConnectOptions) => {
    onBLEConnectionStateChange?.({ deviceId, connected: true })
    return new Promise<BleDevice>(() => {})
  }
  const link = effectScope().run(() => useBleLink({ connect, failure: '失败', onChange: vi.fn() }))!
  void link.prepareConnect('printer', '打印机')
  expect(mask.value?.text).toBe('正在连接中...')
  await vi.advanceTimersByTimeAsync(30000)
  expect(mask.value).toBeUndefined()
  expect(link.isConnected.value).toBe(false)
  expect(openDialogs.map(({ options }) => options.text)).toEqual(['失败'])
  vi.useRealTimers()
})
