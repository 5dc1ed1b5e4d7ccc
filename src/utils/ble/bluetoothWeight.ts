import { type Radio, theRadio } from '@/runtime/bluetooth'
import { wait } from '@/runtime/timers'
import { exact } from '@/utils/decimal'
import { type BleDevice, makeConnect } from './connection'

/** Connection to the scale. */
export { _stopBluetoothDevicesDiscovery, find } from './search'

/** Returns the first service that responds with a notifying characteristic. */
async function listeningService(radio: Radio, deviceId: string): Promise<string | undefined> {
  await wait(1000)
  const services = await radio.services(deviceId)
  const isListening = async ({ uuid }: { uuid: string }) => {
    const all = await radio.characteristics(deviceId, uuid)
    if (!all.some(({ properties }) => properties.notify)) throw new Error('nothing to listen to')
    return uuid
  }
  return Promise.any(services.map(isListening)).catch(() => undefined)
}

export const connect = makeConnect(listeningService)

export async function _getBluetoothAdapterState(): Promise<boolean> {
  return (await theRadio()).isAvailable()
}

/**
 * Parses a frame into kilograms by position: start byte, sign, six digits, number of decimals; the
 * rest is ignored. Returns undefined for an incomplete frame.
 */
export function parseHexString(value: string): number | undefined {
  const bytes = value.split(' ').map((byte) => parseInt(byte, 16))
  if (bytes[0] !== 0x02) return undefined
  const text = String.fromCharCode(...bytes.slice(1, 9))
  const [, sign, figure = '', places] = /^(.) *([\d.]+) *(\d)$/s.exec(text) ?? []
  if (text.length < 8 || !/^(?=.*\d)\d*\.?\d*$/.test(figure)) return undefined
  const size = exact(figure.includes('.') ? figure : `${figure}e-${places}`)
  return Number((sign === '-' ? size.neg() : size).toFixed(2))
}

/** Returns the current weight, or undefined when the scale is disconnected. */
export function weightOn(device: BleDevice | undefined): number | undefined {
  return device?.connected ? parseHexString(device.value) : undefined
}
