import { expect, test, vi } from 'vitest'
import { browserRadio } from './browserRadio'

class FakeCharacteristic extends EventTarget {
  readonly uuid = 'ffe1'
  readonly properties = { notify: true, write: false, writeWithoutResponse: true }
  value?: DataView
  startNotifications = vi.fn(() => Promise.resolve())
  writeValueWithoutResponse = vi.fn(() => Promise.resolve())
}

function fakeBluetooth(characteristic: FakeCharacteristic) {
  const service = {
    uuid: 'ffe0',
    isPrimary: true,
    getCharacteristics: () => Promise.resolve([characteristic]),
  }
  const gatt = {
    connected: false,
    connect: () => Promise.resolve((gatt.connected = true)),
    disconnect() {
      gatt.connected = false
      device.dispatchEvent(new Event('gattserverdisconnected'))
    },
    getPrimaryServices: () => Promise.resolve([service]),
  }
  const device = Object.assign(new EventTarget(), { id: 'x1', name: '电子秤', gatt })
  return {
    getAvailability: () => Promise.resolve(true),
    requestDevice: () => Promise.resolve(device),
  }
}

test('connects to a picked device, receives, writes and disconnects', async () => {
  await expect(browserRadio.openAdapter()).rejects.toMatchObject({ code: 10009 })
  const characteristic = new FakeCharacteristic()
  vi.stubGlobal('navigator', { bluetooth: fakeBluetooth(characteristic) })
  const [onFound, onConnection, onValue] = [vi.fn(), vi.fn(), vi.fn()]
  browserRadio.onConnection(onConnection)
  browserRadio.onValue(onValue)

  await browserRadio.openAdapter()
  await browserRadio.startDiscovery(onFound)
  expect(onFound).toHaveBeenCalledWith({ devices: [{ deviceId: 'x1', name: '电子秤' }] })
  await browserRadio.connect('x1')
  expect(await browserRadio.characteristics('x1', 'ffe0')).toEqual([
    { uuid: 'ffe1', properties: { notify: true, write: true } },
  ])

  await browserRadio.notify('x1', 'ffe0', 'ffe1')
  characteristic.value = new DataView(Uint8Array.of(0, 2, 43).buffer, 1)
  characteristic.dispatchEvent(new Event('characteristicvaluechanged'))
  expect(onValue).toHaveBeenCalledWith({
    deviceId: 'x1',
    characteristicId: 'ffe1',
    value: Uint8Array.of(2, 43),
  })

  characteristic.writeValueWithoutResponse.mockRejectedValueOnce(
    new DOMException('GATT operation already in progress.'),
  )
  const write = () => browserRadio.write('x1', 'ffe0', 'ffe1', Uint8Array.of(1))
  await expect(write()).rejects.toMatchObject({ code: 10007 })
  await write()

  await browserRadio.closeAdapter()
  expect(onConnection.mock.calls).toEqual([
    [{ deviceId: 'x1', connected: true }],
    [{ deviceId: 'x1', connected: false }],
  ])
  vi.unstubAllGlobals()
})
