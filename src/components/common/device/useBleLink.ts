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

/** Searches for Bluetooth devices and keeps a connection to one, with masks and messages. */
export function useBleLink(options: {
  connect: (options: ConnectOptions) => Promise<BleDevice>
  /** The message shown when a device does not respond. */
  failure: string
  /** Called when the device connects or disconnects. */
  onChange: (isConnected: boolean, deviceId: string) => void
  onValue?: (event: ValueEvent) => void
  /** Called when an attempt ends, successfully or not. */
  onSettled?: () => void
}) {
  const device = shallowRef<BleDevice>()
  const deviceName = ref('')
  const isConnected = ref(false)
  const deviceList = ref<FoundDevice[]>([])
  const isSearching = ref(false)

  const { after } = useTimers()
  /** The newest attempt and its connection. */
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

  /** Closes the connection, or ends the attempt, without a message. */
  function close() {
    stopClock()
    link = undefined
    device.value?.close()
    device.value = undefined
    isConnected.value = false
  }

  function search() {
    close()
    deviceList.value = []
    isSearching.value = true
    void find(({ devices }) => {
      for (const found of devices) {
        const isListed = deviceList.value.some(({ deviceId }) => deviceId === found.deviceId)
        if (found.name && !isListed) deviceList.value.push(found)
      }
    }).then((hasStarted) => (isSearching.value = hasStarted))
  }

  async function connect(deviceId: string, isMasked = true): Promise<void> {
    if (link?.deviceId === deviceId) {
      if (link.isOpening) return
      if (device.value?.connected) return showToast('已连接')
    }
    close()
    stopClock = after(patience, fail)
    const own: Link = { deviceId, isOpening: true }
    link = own
    // A device can stall after connecting, so the time-out runs until it is ready.
    let hasAnswered = false
    const found = await options.connect({
      deviceId,
      onBLEConnectionStateChange({ connected }) {
        if (link !== own) return
        hasAnswered = true
        isConnected.value = connected
        // A new connection is announced only once it is ready for use.
        if (!connected) options.onChange(false, deviceId)
        else if (isMasked) closeMask = showLoading('正在连接中...')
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

  /**
   * Connects to a device that the user has picked, or that the phone remembers. One that is switched
   * off can take half a minute to fail: without the mask, the user can go on meanwhile.
   */
  async function prepareConnect(deviceId: string, name: string, isMasked = true): Promise<void> {
    if (isMasked) closeMask = showLoading('正在连接蓝牙...')
    deviceName.value = name
    await connect(deviceId, isMasked)
  }

  // An open connection stays open, but its events are no longer reported.
  onScopeDispose(() => {
    link = undefined
    closeMask()
    void _stopBluetoothDevicesDiscovery()
  })

  return {
    device,
    deviceName,
    deviceList,
    isSearching,
    isConnected,
    /** Whether an attempt is running, which a search would end. */
    isOpening: () => !!link?.isOpening,
    search,
    stopSearch: _stopBluetoothDevicesDiscovery,
    connect,
    prepareConnect,
    close,
  }
}
