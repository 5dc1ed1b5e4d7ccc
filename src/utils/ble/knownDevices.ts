import { getStored, setStored } from '@/runtime/storage'

/** The scale and the printer that this phone used last: one of each. */
export interface KnownDevice {
  deviceId: string
  name: string
  type: 'weight' | 'printer'
}

const key = 'bleDeviceList'
const known = () => getStored<KnownDevice[]>(key) ?? []

export const knownDevice = (type: KnownDevice['type']) =>
  known().find((device) => device.type === type)

export function rememberDevice(device: KnownDevice): void {
  const list = known()
  const at = list.findIndex(({ type }) => type === device.type)
  list.splice(at < 0 ? list.length : at, 1, device)
  setStored(key, list)
}
