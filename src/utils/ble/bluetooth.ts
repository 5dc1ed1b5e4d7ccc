import type { Radio } from '@/runtime/bluetooth'
import { wait } from '@/runtime/timers'
import { makeConnect } from './connection'

/** Connection to the label printer. */
export { _stopBluetoothDevicesDiscovery, find } from './search'

async function primaryService(radio: Radio, deviceId: string): Promise<string | undefined> {
  // A newly connected device may need a moment to list its services.
  for (const ms of [1000, 2000]) {
    await wait(ms)
    const found = (await radio.services(deviceId)).find(({ isPrimary }) => isPrimary)
    if (found) return found.uuid
  }
  return undefined
}

export const connect = makeConnect(primaryService)
