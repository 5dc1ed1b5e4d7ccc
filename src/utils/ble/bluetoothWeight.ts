import { theRadio, type Radio } from '@/runtime/bluetooth'
import { wait } from '@/runtime/timers'
import { exact } from '@/utils/decimal'
import { makeConnect, type BleDevice } from './connection'

/** The way to the scale. */
export { _stopBluetoothDevicesDiscovery, find } from './search'

/** The service that answers first with something to listen to. */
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
 * The weight in kilograms that a frame tells, read by place: start byte, sign, six signs of the
 * figure, number of decimals; the rest is none of ours. Nothing when the frame is not whole.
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

/** The weight on the scale now. One that is no longer connected tells nothing. */
export function weightOn(device: BleDevice | undefined): number | undefined {
  return device?.connected ? parseHexString(device.value) : undefined
}
