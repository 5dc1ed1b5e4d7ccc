import {
  bleCodes,
  BleError,
  type Characteristic,
  type ConnectionEvent,
  type FoundDevice,
  listenerSet,
  type Radio,
  type ValueEvent,
} from './bluetooth'
import { deskCall } from './deskCall'
import { drawnTexts } from './printPicture'
import { wait } from './timers'

/** The simulated devices, as set on the desk. */
export interface DeskDevices {
  isBluetoothOn: boolean
  printer: { isOn: boolean; fault: '' | 'paper' | 'broken' }
  /** `weight` in kilograms. */
  scale: { isOn: boolean; weight: number }
}

const printer: FoundDevice = { deviceId: 'DC:0D:30:5A:11:01', name: '标签打印机-01' }
const scale: FoundDevice = { deviceId: 'DC:0D:30:5A:11:02', name: '电子秤-01' }
const stranger: FoundDevice = { deviceId: 'DC:0D:30:5A:11:03', name: '' }

const uuid = (short: string) => `0000${short}-0000-1000-8000-00805F9B34FB`
const channel = (short: string, does: 'notify' | 'write'): Characteristic => ({
  uuid: uuid(short),
  properties: { notify: does === 'notify', write: does === 'write' },
})
const profiles: Record<string, Record<string, Characteristic[]>> = {
  [printer.deviceId]: {
    [uuid('FF00')]: [
      channel('FF01', 'notify'),
      channel('FF02', 'write'),
      channel('FF03', 'notify'),
    ],
  },
  [scale.deviceId]: { [uuid('180A')]: [], [uuid('FFE0')]: [channel('FFE1', 'notify')] },
}

let state: DeskDevices | undefined
let version = 0
let report: ((found: { devices: FoundDevice[] }) => void) | undefined
const connected = new Set<string>()
const connections = listenerSet<ConnectionEvent>()
const values = listenerSet<ValueEvent>()

const isThere = ({ deviceId }: FoundDevice) =>
  deviceId === printer.deviceId
    ? state?.printer.isOn
    : deviceId === scale.deviceId
      ? state?.scale.isOn
      : true

const named = (deviceId: string) =>
  [printer, scale].find((device) => device.deviceId === deviceId && isThere(device))

async function look(since = 0): Promise<DeskDevices> {
  const { data } = await deskCall<{ data: DeskDevices & { version: number } }>(
    `devices?since=${since}`,
  )
  state = data
  version = data.version
  for (const deviceId of [...connected]) {
    if (!data.isBluetoothOn || !named(deviceId)) drop(deviceId)
  }
  sendWeight()
  return data
}

let isFollowing = false

/** Long-polls the desk for device changes while the adapter is open. */
async function follow(): Promise<void> {
  if (isFollowing) return
  isFollowing = true
  while (report || connected.size) await look(version).catch(() => wait(1000))
  isFollowing = false
}

async function search(onFound: NonNullable<typeof report>): Promise<void> {
  await wait(100)
  while (report === onFound) {
    onFound({ devices: [printer, stranger, scale].filter(isThere) })
    await wait(1000)
  }
}

function drop(deviceId: string): void {
  if (connected.delete(deviceId)) connections.emit({ deviceId, connected: false })
}

function send(deviceId: string, short: string, value: Uint8Array): void {
  if (connected.has(deviceId)) {
    values.emit({ deviceId, characteristicId: uuid(short), value })
  }
}

const bytesOf = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0))

/** Builds a frame: start, sign, six digits, number of decimals, check byte, end. */
export function scaleFrame(weight: number): Uint8Array {
  const decimals = Math.abs(weight) < 10000 ? 2 : Math.abs(weight) < 100000 ? 1 : 0
  const digits = Math.round(Math.abs(weight) * 10 ** decimals)
  const text = `${weight < 0 ? '-' : '+'}${String(digits).padStart(6, '0')}${decimals}`
  const check = bytesOf(text).reduce((sum, byte) => sum ^ byte, 0)
  return new Uint8Array([0x02, ...bytesOf(text), check, 0x03])
}

function sendWeight(): void {
  if (state) send(scale.deviceId, 'FFE1', scaleFrame(state.scale.weight))
}

async function weigh(): Promise<void> {
  while (connected.has(scale.deviceId)) {
    sendWeight()
    await wait(200)
  }
}

const jobEnd = 'PRINT\r\n'
let job = ''
let jobTail = ''

async function print(): Promise<void> {
  const whole = btoa(job)
  job = jobTail = ''
  const { data } = await deskCall<{ data: string[] }>('print', { job: whole, texts: drawnTexts })
  for (const reply of data) {
    // A notification holds 20 bytes, so a reply is split.
    for (const part of reply.match(/[^]{1,20}/g) ?? []) {
      send(printer.deviceId, 'FF01', bytesOf(part))
    }
    await wait(500)
  }
}

/** Writes accepted before one fails as busy. */
const bufferSize = 2000
let buffered = 0

function need(deviceId: string): void {
  if (!connected.has(deviceId)) throw new BleError(bleCodes.notConnected, 'no connection')
}

export const deskRadio: Radio = {
  async openAdapter() {
    const { isBluetoothOn } = await look()
    if (!isBluetoothOn) throw new BleError(bleCodes.adapterOff, 'not available')
  },

  async closeAdapter() {
    report = undefined
    for (const deviceId of [...connected]) drop(deviceId)
    await Promise.resolve()
  },

  isAvailable: async () => (await look()).isBluetoothOn,

  async startDiscovery(onFound) {
    report = onFound
    void follow()
    void search(onFound)
    await Promise.resolve()
  },

  async stopDiscovery() {
    report = undefined
    await Promise.resolve()
  },

  connectedDevices: async () =>
    Promise.resolve([...connected].flatMap((deviceId) => named(deviceId) ?? [])),

  async connect(deviceId) {
    await wait(100)
    if (!named(deviceId)) throw new BleError(bleCodes.notConnected, 'no such device')
    connected.add(deviceId)
    job = jobTail = ''
    void follow()
    connections.emit({ deviceId, connected: true })
  },

  async disconnect(deviceId) {
    drop(deviceId)
    await Promise.resolve()
  },

  onConnection: connections.on,

  async services(deviceId) {
    need(deviceId)
    return Promise.resolve(
      Object.keys(profiles[deviceId] ?? {}).map((id) => ({ uuid: id, isPrimary: true })),
    )
  },

  async characteristics(deviceId, serviceId) {
    need(deviceId)
    return Promise.resolve(profiles[deviceId]?.[serviceId] ?? [])
  },

  async notify(deviceId) {
    need(deviceId)
    if (deviceId === scale.deviceId) void weigh()
    await Promise.resolve()
  },

  onValue: values.on,

  async write(deviceId, _service, _characteristic, bytes) {
    need(deviceId)
    if (buffered >= bufferSize) {
      await wait(0)
      buffered = 0
      throw new BleError(bleCodes.busy, 'busy')
    }
    buffered++
    const text = String.fromCharCode(...bytes)
    job += text
    jobTail = (jobTail + text).slice(-jobEnd.length)
    if (jobTail === jobEnd) void print().catch((error: unknown) => console.warn('desk', error))
  },

  requestMtu: (_, mtu) => Promise.resolve(Math.max(23, mtu)),
}
