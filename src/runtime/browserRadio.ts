import {
  bleCodes,
  BleError,
  type ConnectionEvent,
  listenerSet,
  type Radio,
  type ValueEvent,
} from './bluetooth'
import { openFromTap } from './freshTap'
import { installedSettings } from './settings'

/** The subset of Web Bluetooth used here; TypeScript's DOM types lack it. */
interface WebCharacteristic extends EventTarget {
  uuid: string
  properties: { notify: boolean; write: boolean; writeWithoutResponse: boolean }
  value?: DataView
  startNotifications(): Promise<unknown>
  writeValueWithResponse(bytes: Uint8Array): Promise<void>
  writeValueWithoutResponse(bytes: Uint8Array): Promise<void>
}

interface WebService {
  uuid: string
  isPrimary: boolean
  getCharacteristics(): Promise<WebCharacteristic[]>
}

interface WebDevice extends EventTarget {
  id: string
  name?: string
  gatt: {
    connected: boolean
    connect(): Promise<unknown>
    disconnect(): void
    getPrimaryServices(): Promise<WebService[]>
  }
}

interface WebBluetooth {
  getAvailability(): Promise<boolean>
  getDevices?(): Promise<WebDevice[]>
  requestDevice(options: object): Promise<WebDevice>
}

const known = new Map<string, WebDevice>()
const found = new Map<string, WebCharacteristic>()
const connections = listenerSet<ConnectionEvent>()
const values = listenerSet<ValueEvent>()

function bluetooth(): WebBluetooth {
  const own = (navigator as { bluetooth?: WebBluetooth }).bluetooth
  if (!own) throw new BleError(bleCodes.unsupported, 'no Bluetooth in this browser')
  return own
}

function remember(device: WebDevice): void {
  if (known.has(device.id)) return
  known.set(device.id, device)
  device.addEventListener('gattserverdisconnected', () =>
    connections.emit({ deviceId: device.id, connected: false }),
  )
}

function deviceOf(deviceId: string): WebDevice {
  const device = known.get(deviceId)
  if (!device) throw new BleError(bleCodes.notConnected, 'unknown device')
  return device
}

function characteristicOf(deviceId: string, characteristicId: string): WebCharacteristic {
  const characteristic = found.get(`${deviceId} ${characteristicId}`)
  if (!characteristic) throw new BleError(bleCodes.notConnected, 'unknown characteristic')
  return characteristic
}

const connected = () => [...known.values()].filter(({ gatt }) => gatt.connected)

export const browserRadio: Radio = {
  async openAdapter() {
    const isOn = await bluetooth().getAvailability()
    if (!isOn) throw new BleError(bleCodes.adapterOff, 'not available')
  },

  async closeAdapter() {
    for (const { gatt } of connected()) gatt.disconnect()
    await Promise.resolve()
  },

  isAvailable: async () => bluetooth().getAvailability(),

  // The browser's device chooser replaces discovery; the user picks one device.
  async startDiscovery(onFound) {
    const device = await openFromTap('搜索蓝牙设备', () =>
      bluetooth().requestDevice({
        acceptAllDevices: true,
        // A page can use only the services that it names here.
        optionalServices: installedSettings()['bluetoothServices'] ?? [],
      }),
    )
    if (!device) throw new Error('no device chosen')
    remember(device)
    onFound({ devices: [{ deviceId: device.id, name: device.name || device.id }] })
  },

  stopDiscovery: () => Promise.resolve(),

  connectedDevices: () =>
    Promise.resolve(connected().map(({ id, name }) => ({ deviceId: id, name: name ?? '' }))),

  async connect(deviceId) {
    // Restore a device from an earlier visit if the browser still grants it.
    if (!known.has(deviceId)) (await bluetooth().getDevices?.())?.forEach(remember)
    await deviceOf(deviceId).gatt.connect()
    connections.emit({ deviceId, connected: true })
  },

  async disconnect(deviceId) {
    deviceOf(deviceId).gatt.disconnect()
    await Promise.resolve()
  },

  onConnection: connections.on,

  services: (deviceId) => deviceOf(deviceId).gatt.getPrimaryServices(),

  async characteristics(deviceId, serviceId) {
    const services = await deviceOf(deviceId).gatt.getPrimaryServices()
    const all = await services.find(({ uuid }) => uuid === serviceId)?.getCharacteristics()
    return (all ?? []).map((characteristic) => {
      const { uuid, properties } = characteristic
      found.set(`${deviceId} ${uuid}`, characteristic)
      const write = properties.write || properties.writeWithoutResponse
      return { uuid, properties: { notify: properties.notify, write } }
    })
  },

  async notify(deviceId, _service, characteristicId) {
    const characteristic = characteristicOf(deviceId, characteristicId)
    characteristic.addEventListener('characteristicvaluechanged', () => {
      const data = characteristic.value
      if (!data) return
      const value = new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
      values.emit({ deviceId, characteristicId, value })
    })
    await characteristic.startNotifications()
  },

  onValue: values.on,

  async write(deviceId, _service, characteristicId, bytes) {
    const characteristic = characteristicOf(deviceId, characteristicId)
    try {
      await (characteristic.properties.writeWithoutResponse
        ? characteristic.writeValueWithoutResponse(bytes)
        : characteristic.writeValueWithResponse(bytes))
    } catch (error) {
      const isBusy = /in progress/.test(String(error))
      throw isBusy ? new BleError(bleCodes.busy, 'busy') : error
    }
  },

  requestMtu: () => Promise.reject(new BleError(bleCodes.unsupported, 'the browser settles it')),
}
