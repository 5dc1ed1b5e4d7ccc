import { onScopeDispose, ref } from 'vue'
import { hideToast, showDialog, showToast } from '@/runtime/notices'
import { _getBluetoothAdapterState, connect, weightOn } from '@/utils/ble/bluetoothWeight'
import { knownDevice, rememberDevice } from '@/utils/ble/knownDevices'
import { useBleLink } from './useBleLink'

/**
 * The Bluetooth scale of a weighing form; `ScaleLink` shows it. The phone remembers the scale, and
 * `reconnect` connects to it again.
 */
export function useScale() {
  const isPicking = ref(false)
  const link = useBleLink({
    connect,
    failure: '蓝牙连接失败，请刷新页面或重启设备后重试！',
    onChange(connected, deviceId) {
      const name = link.deviceName.value
      if (!connected) return showToast(`${name}已断开连接`)
      showToast(`${name}连接成功`)
      rememberDevice({ deviceId, name, type: 'weight' })
      isPicking.value = false
    },
  })
  onScopeDispose(link.close)

  async function prepareConnect(deviceId: string, name: string, isMasked = true): Promise<void> {
    const isOn = await _getBluetoothAdapterState().catch(() => false)
    if (isOn) await link.prepareConnect(deviceId, name, isMasked)
    else showToast('蓝牙未开启，请先打开蓝牙')
  }

  async function reconnect(): Promise<void> {
    const known = knownDevice('weight')
    if (known) await prepareConnect(known.deviceId, known.name, false)
  }

  function openPicker() {
    isPicking.value = true
    link.search()
  }

  function closePicker() {
    isPicking.value = false
    void link.stopSearch()
    void reconnect()
  }

  /**
   * Shows the current reading in a dialog. `onClosed` then receives it in KG, or undefined when the
   * user has rejected it.
   */
  async function weigh(onClosed: (weight: number | undefined) => void): Promise<void> {
    if (link.isOpening()) return showToast('正在连接蓝牙...')
    // A browser forgets the scale on a reload: then only the picker can connect it again.
    if (!link.device.value?.connected) return openPicker()
    const weight = weightOn(link.device.value)
    // A warning from the field that was just left would cover the reading.
    hideToast()
    if (weight === undefined) return showToast('未获取到重量，请检查设备是否正常运行。')
    const { confirm } = await showDialog({ title: '', text: `称重重量为:${weight}KG` })
    onClosed(confirm ? weight : undefined)
  }

  return { ...link, isPicking, prepareConnect, reconnect, openPicker, closePicker, weigh }
}

export type Scale = ReturnType<typeof useScale>
