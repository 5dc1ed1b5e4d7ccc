/*
 * Drives `makeConnect` and the device search against a fake radio whose events the tests emit
 * themselves. Connection and value events pass through two listener sets, as the code under test
 * learns of a connection from an event and not from the promise of `connect`. The spies then show
 * what was sent, how often, and what a superseded connection or a cancelled search no longer does.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import {
  bleCodes,
  BleError,
  type ConnectionEvent,
  listenerSet,
  type Radio,
  type ValueEvent,
} from '@/runtime/bluetooth'
import { openDialogs } from '@/runtime/notices'
import { makeConnect } from './connection'
import { _stopBluetoothDevicesDiscovery, find } from './search'

const connections = listenerSet<ConnectionEvent>()
const values = listenerSet<ValueEvent>()
const characteristic = (uuid: string, notify: boolean, write: boolean) => ({
  uuid,
  properties: { notify, write },
})
/**
 * The methods that tests count or override are spies; the remaining ones have fixed behaviour.
 */
const radio = {
  openAdapter: vi.fn(() => Promise.resolve()),
  closeAdapter: vi.fn(() => Promise.resolve()),
  startDiscovery: vi.fn<Radio['startDiscovery']>(() => Promise.resolve()),
  stopDiscovery: vi.fn(() => Promise.resolve()),
  connect: vi.fn((deviceId: string) => {
    // The event fires before the promise resolves, so a connection whose listener was registered
    // after `connect` would miss it and wait forever.
    connections.emit({ deviceId, connected: true })
    return Promise.resolve()
  }),
  disconnect: vi.fn(() => Promise.resolve()),
  onConnection: connections.on,
  onValue: values.on,
  // Two characteristics can notify, and the first in the list, N1, must be chosen.
  characteristics: () =>
    Promise.resolve([
      characteristic('N1', true, false),
      characteristic('N2', true, false),
      characteristic('W1', false, true),
      characteristic('0000FF03-0000', true, false),
    ]),
  notify: vi.fn(() => Promise.resolve()),
  write: vi.fn<Radio['write']>(() => Promise.resolve()),
  // A refused MTU must not make the connection fail.
  requestMtu: () => Promise.reject(new Error('refused')),
}
vi.mock('@/runtime/bluetooth', async (actual) => ({
  ...(await actual<object>()),
  // `radio` is read only when `theRadio` is called. The mock is hoisted above the constant, so
  // using it directly in the factory would fail.
  theRadio: () => Promise.resolve(radio),
}))

const connect = makeConnect(() => Promise.resolve('S'))
beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

test('bytes are sent in chunks of 20 and retried while the adapter is busy', async () => {
  const device = await connect({ deviceId: 'printer' })
  radio.write.mockResolvedValueOnce().mockRejectedValueOnce(new BleError(bleCodes.busy, 'busy'))
  await device.write(Uint8Array.from({ length: 45 }, (_, at) => at))
  // Each byte holds its own index, so `bytes[0]` shows the offset of a chunk. The 45 bytes split
  // into 20, 20 and 5, and the chunk at 20 appears twice because its first attempt was refused as
  // busy.
  expect(radio.write.mock.calls.map(([, , to, bytes]) => [to, bytes[0], bytes.length])).toEqual([
    ['W1', 0, 20],
    ['W1', 20, 20],
    ['W1', 20, 20],
    ['W1', 40, 5],
  ])
  // An error other than busy ends the write at once, without a retry.
  radio.write.mockRejectedValueOnce(new BleError(bleCodes.notConnected, 'gone'))
  await expect(device.write(new Uint8Array(45))).rejects.toThrow('gone')
})

test('a device without a writable service reports an error', async () => {
  // The link itself is up, so the record says connected although no service was found.
  const device = await makeConnect(() => Promise.resolve(undefined))({ deviceId: 'speaker' })
  expect(device).toMatchObject({ connected: true, serviceId: '', writeCharacteristicId: '' })
  await expect(device.write(new Uint8Array(1))).rejects.toThrow()
})

test('values go to their listeners, and flow control is counted', async () => {
  const onValue = vi.fn()
  const onFlow = vi.fn()
  const device = await connect({
    deviceId: 'printer',
    onBLECharacteristicValueChange: onValue,
    onDataFCValueChange: onFlow,
  })
  expect(radio.notify.mock.calls).toEqual([['printer', 'S', 'N1']])
  const say = (characteristicId: string, ...bytes: number[]) =>
    values.emit({ deviceId: 'printer', characteristicId, value: Uint8Array.from(bytes) })
  say('N1', 0x02, 0xab)
  expect(device.value).toBe('02 ab')
  // Kind 1 adds 5 credits; kind 2 is low byte first, 1 * 256 + 244 = 500. Kind 3 changes neither
  // value but still reaches the listener, hence three calls.
  for (const bytes of [
    [1, 5],
    [2, 0xf4, 1],
    [3, 9, 9],
  ])
    say('0000FF03-0000', ...bytes)
  expect(device.dataFC).toEqual({ credit: 5, mtu: 500 })
  expect([onValue.mock.calls.length, onFlow.mock.calls.length]).toEqual([1, 3])
})

test('a new connection closes the previous one and clears its value', async () => {
  const onChange = vi.fn()
  const first = await connect({ deviceId: 'scale', onBLEConnectionStateChange: onChange })
  values.emit({ deviceId: 'scale', characteristicId: 'N1', value: Uint8Array.of(2) })
  const second = await connect({ deviceId: 'scale' })
  expect(first).toMatchObject({ connected: false, value: '' })
  // The first record was released by the second connection, so closing it must not cut the link
  // that the second now uses to the same device.
  first.close()
  expect(radio.disconnect).not.toHaveBeenCalled()
  connections.emit({ deviceId: 'scale', connected: false })
  expect(second.connected).toBe(false)
  // The single call is from the first connection being made; neither its release nor the later
  // disconnect reaches the old callback.
  expect(onChange).toHaveBeenCalledTimes(1)
})

test('a search waits for Bluetooth, notifies once, and can be cancelled', async () => {
  vi.useFakeTimers()
  radio.openAdapter.mockRejectedValue(new BleError(bleCodes.adapterOff, 'off'))
  const onFound = vi.fn()
  const search = find(onFound)
  await vi.advanceTimersByTimeAsync(3500)
  // Four attempts within 3.5 seconds share one dialog.
  expect(radio.openAdapter).toHaveBeenCalledTimes(4)
  expect(openDialogs.map(({ options }) => options.text)).toEqual(['蓝牙未打开，请先打开蓝牙！'])

  radio.openAdapter.mockResolvedValue()
  await vi.advanceTimersByTimeAsync(1000)
  await search
  const report = radio.startDiscovery.mock.calls[0]![0]
  report({ devices: [] })
  expect(onFound).toHaveBeenCalledTimes(1)

  // With the adapter off again, the second search is still waiting when it is cancelled. Its
  // promise must settle all the same, and discovery stays at the one start of the first search.
  radio.openAdapter.mockRejectedValue(new BleError(bleCodes.adapterOff, 'off'))
  const abandoned = find()
  await vi.advanceTimersByTimeAsync(0)
  await _stopBluetoothDevicesDiscovery()
  await vi.advanceTimersByTimeAsync(60000)
  await abandoned
  expect(radio.startDiscovery).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})
