import { bleCodes, BleError, type FoundDevice, type Radio, theRadio } from '@/runtime/bluetooth'
import { showDialog } from '@/runtime/notices'
import { wait } from '@/runtime/timers'

const pause = 1000

/** Closing the adapter drops every connection of the app, to the printer and to the scale. */
export async function resetAdapter(radio: Radio): Promise<void> {
  await radio.closeAdapter().catch(() => {})
  await radio.openAdapter()
}

let running: object | undefined
let hasToldOff = false

/**
 * Searches until stopped. If Bluetooth is off, notifies the user once and starts when it is
 * switched on. Resolves with false if the search could not start, or the user closed the browser's
 * device chooser.
 */
export async function find(
  onFound?: (found: { devices: FoundDevice[] }) => void,
): Promise<boolean> {
  const own = (running = {})
  const radio = await theRadio()
  while (running === own) {
    try {
      await resetAdapter(radio)
      hasToldOff = false
      if (running === own) {
        await radio.startDiscovery((found) => running === own && onFound?.(found))
      }
      return true
    } catch (error) {
      if (running !== own) return true
      const code = error instanceof BleError ? error.code : undefined
      if (code === bleCodes.unsupported) {
        void showDialog({ title: '提示', text: '当前设备不支持蓝牙功能！' })
        return false
      }
      if (code !== bleCodes.adapterOff) {
        console.warn('discovery', error)
        return false
      }
      if (!hasToldOff) void showDialog({ title: '提示', text: '蓝牙未打开，请先打开蓝牙！' })
      hasToldOff = true
      await wait(pause)
    }
  }
  return true
}

/** Ends the search, including one that is still waiting for Bluetooth. */
export const endSearch = () => (running = undefined)

export async function _stopBluetoothDevicesDiscovery(): Promise<void> {
  hasToldOff = false
  if (!running) return
  endSearch()
  try {
    await (await theRadio()).stopDiscovery()
  } catch {
    // Discovery was not running.
  }
}
