import { onScopeDispose, ref, shallowRef } from 'vue'
import type { FoundDevice, ValueEvent } from '@/runtime/bluetooth'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { useTimers } from '@/runtime/timers'
import type { BleDevice, ConnectOptions } from '@/utils/ble/connection'
import { _stopBluetoothDevicesDiscovery, find } from '@/utils/ble/search'

const patience = 30000

interface Link {
  deviceId: string
  isOpening: boolean
}

/** Searching for Bluetooth devices and holding on to one, as a component does it for its user. */
export function useBleLink(options: {
  connect: (options: ConnectOptions) => Promise<BleDevice>
  /** What the user reads when a device does not answer. */
  failure: string
  /** The device has come, or has gone. */
  onChange: (isConnected: boolean, deviceId: string) => void
  onValue?: (event: ValueEvent) => void
  /** An attempt has ended, whichever way. */
  onSettled?: () => void
}) {
  const device = shallowRef<BleDevice>()
  const deviceName = ref('')
  const isConnected = ref(false)
  const deviceList = ref<FoundDevice[]>([])

  const { after } = useTimers()
  /** The newest attempt, and the connection that came of it. */
  let link: Link | undefined
  let stopClock = () => {}
  let closeMask = () => {}

  function settle() {
    stopClock()
    closeMask()
    options.onSettled?.()
  }

  function fail() {
    close()
    settle()
    void _stopBluetoothDevicesDiscovery()
    void showDialog({ title: '提示', text: options.failure })
  }

  /** Ends the connection without a word. */
  function close() {
    link = undefined
    device.value?.close()
    device.value = undefined
    isConnected.value = false
  }

  function search() {
    close()
    deviceList.value = []
    void find(({ devices }) => {
      for (const found of devices) {
        const isListed = deviceList.value.some(({ deviceId }) => deviceId === found.deviceId)
        if (found.name && !isListed) deviceList.value.push(found)
      }
    })
  }

  async function connect(deviceId: string): Promise<void> {
    if (link?.deviceId === deviceId) {
      if (link.isOpening) return
      if (device.value?.connected) return showToast('已连接')
    }
    close()
    stopClock()
    stopClock = after(patience, fail)
    const own: Link = { deviceId, isOpening: true }
    link = own
    // A device that has answered may still fall silent: the clock runs until it is ready.
    let hasAnswered = false
    const found = await options.connect({
      deviceId,
      onBLEConnectionStateChange({ connected }) {
        if (link !== own) return
        hasAnswered = true
        isConnected.value = connected
        // One that has come is announced when it is ready for use.
        if (connected) closeMask = showLoading('正在连接中...')
        else options.onChange(false, deviceId)
      },
      onBLECharacteristicValueChange(event) {
        if (link === own) options.onValue?.(event)
      },
    })
    if (link !== own) return found.close()
    own.isOpening = false
    device.value = found
    if (!hasAnswered) return fail()
    settle()
    if (found.connected) options.onChange(true, deviceId)
  }

  /** Connects to a device that the user has picked, or that the phone remembers. */
  async function prepareConnect(deviceId: string, name: string): Promise<void> {
    closeMask = showLoading('正在连接蓝牙...')
    deviceName.value = name
    await connect(deviceId)
  }

  // A connection that stands is left as it is; nobody hears of it any more.
  onScopeDispose(() => {
    link = undefined
    closeMask()
    void _stopBluetoothDevicesDiscovery()
  })

  return {
    device,
    deviceName,
    deviceList,
    isConnected,
    search,
    stopSearch: _stopBluetoothDevicesDiscovery,
    connect,
    prepareConnect,
    close,
  }
}
