/*
 * Connects to a Bluetooth device and hands back a live record that radio events keep up to date.
 * `makeConnect` releases the previous connection, resets the adapter, registers its listeners, and
 * then waits for a connection event before it looks up the service and characteristics. Writing
 * uses the ids found there, so it fails until they are known. Whether an attempt is still in force
 * is held in `offs`, which turns undefined once it is released.
 */
import {
  bleCodes,
  BleError,
  type ConnectionEvent,
  type Radio,
  theRadio,
  type ValueEvent,
} from '@/runtime/bluetooth'
import { systemInfo } from '@/runtime/phone'
import { wait } from '@/runtime/timers'
import { endSearch, resetAdapter } from './search'

export interface ConnectOptions {
  deviceId: string
  onBLEConnectionStateChange?: (event: ConnectionEvent) => void
  onBLECharacteristicValueChange?: (event: ValueEvent) => void
  onDataFCValueChange?: (event: ValueEvent) => void
}

/**
 * The same object is changed in place for as long as the connection lives, so read its fields when
 * needed and don't copy them.
 */
export interface BleDevice {
  connected: boolean
  deviceId: string
  serviceId: string
  /** The latest bytes as space-separated hex; empty after a disconnect. */
  value: string
  notifyCharacteristicId: string
  writeCharacteristicId: string
  dataFCCharacteristicId: string
  /** Flow-control values reported by the device. */
  dataFC: { mtu: number; credit: number }
  /**
   * Starts at `chunkSize` and may change after `connect` has resolved; writes are cut to
   * `chunkSize` whatever it says.
   */
  mtu: number
  /** Resolves when the last byte is queued; rejects when the device is not writable. */
  write: (bytes: Uint8Array) => Promise<void>
  /** Closes the connection and removes its callbacks. */
  close: () => void
}

/** Picks the service to work with. */
export type ChooseService = (radio: Radio, deviceId: string) => Promise<string | undefined>

const chunkSize = 20
/** About ten seconds of retries on a busy adapter. */
const mostRetries = 500

async function writeChunks(device: BleDevice, bytes: Uint8Array): Promise<void> {
  const { deviceId, serviceId, writeCharacteristicId } = device
  if (!writeCharacteristicId) throw new BleError(bleCodes.notConnected, 'nowhere to write to')
  const radio = await theRadio()
  let retries = 0
  let offset = 0
  while (offset < bytes.length) {
    // A view and not a copy, so the caller must leave `bytes` unchanged until the write settles.
    const chunk = bytes.subarray(offset, offset + chunkSize)
    try {
      await radio.write(deviceId, serviceId, writeCharacteristicId, chunk)
      // The offset moves only after a success, so a busy adapter gets the same chunk again.
      // Resetting the count makes the retry limit apply to each chunk.
      offset += chunk.length
      retries = 0
    } catch (error) {
      const isBusy = error instanceof BleError && error.code === bleCodes.busy
      if (!isBusy || ++retries > mostRetries) throw error
      // The first retry follows almost at once, later ones after 20 ms: 499 * 20 ms is about ten
      // seconds before the error is thrown.
      await wait(retries > 1 ? 20 : 0)
    }
  }
}

function readFlowControl(dataFC: BleDevice['dataFC'], value: Uint8Array): void {
  // Missing bytes count as 0. Credits add up while the MTU is replaced: [2, 0xf4, 1] gives 1 * 256
  // + 244 = 500.
  const [kind, low = 0, high = 0] = value
  if (kind === 1) dataFC.credit += low
  else if (kind === 2) dataFC.mtu = high * 256 + low
}

async function findCharacteristics(
  radio: Radio,
  device: BleDevice,
  choose: ChooseService,
): Promise<void> {
  const { deviceId } = device
  const serviceId = await choose(radio, deviceId)
  // `makeConnect` catches this, so the caller gets a connected record with empty ids, whose
  // `write` rejects.
  if (!serviceId) throw new Error('获取service失败')
  device.serviceId = serviceId
  const all = await radio.characteristics(deviceId, serviceId)
  const idOf = (fits: (one: (typeof all)[number]) => boolean) => all.find(fits)?.uuid ?? ''
  device.notifyCharacteristicId = idOf(({ properties }) => properties.notify)
  device.writeCharacteristicId = idOf(({ properties }) => properties.write)
  device.dataFCCharacteristicId = idOf(({ uuid }) => /^0000FF03/i.test(uuid))
  if (systemInfo().osName === 'Android') {
    // Not awaited, so a slow or refused answer neither delays nor fails the connection.
    radio.requestMtu(deviceId, chunkSize).then(
      (mtu) => (device.mtu = mtu),
      () => {},
    )
  }
  if (device.notifyCharacteristicId) {
    await radio.notify(deviceId, serviceId, device.notifyCharacteristicId)
  }
}

/**
 * Creates `connect` for one kind of device. It always resolves, and the record shows whether it
 * connected; an attempt superseded by a newer one stays disconnected.
 */
export function makeConnect(choose: ChooseService) {
  // Shared by all calls of one `connect`, which therefore keeps one connection at a time; another
  // `makeConnect` has its own.
  let releaseLast = () => {}

  return async (options: ConnectOptions): Promise<BleDevice> => {
    const { deviceId } = options
    const device: BleDevice = {
      connected: false,
      deviceId,
      serviceId: '',
      value: '',
      notifyCharacteristicId: '',
      writeCharacteristicId: '',
      dataFCCharacteristicId: '',
      dataFC: { mtu: 0, credit: 0 },
      mtu: chunkSize,
      write: (bytes) => writeChunks(device, bytes),
      close() {
        if (!offs) return
        // Releasing first removes the listeners, so the disconnect that follows is not reported to
        // the callbacks.
        release()
        theRadio()
          .then((radio) => radio.disconnect(deviceId))
          .catch(() => {})
      },
    }

    let answer: (isConnected: boolean) => void
    // The executor runs at once, so `answer` is set before anything can call it. Only its first
    // call counts; later connection changes just update the record.
    const answered = new Promise<boolean>((resolve) => (answer = resolve))
    let offs: (() => void)[] | undefined = []

    function setConnected(isConnected: boolean) {
      device.connected = isConnected
      if (!isConnected) device.value = ''
      answer(isConnected)
    }
    function release() {
      offs?.forEach((off) => off())
      offs = undefined
      // Also answers an attempt that is still waiting, which would otherwise never resolve after
      // being superseded.
      setConnected(false)
    }
    function onConnection(event: ConnectionEvent) {
      // The check of `offs` matters for a failed `connect`, which calls this directly and may do
      // so after the release.
      if (!offs || event.deviceId !== deviceId) return
      setConnected(event.connected)
      options.onBLEConnectionStateChange?.(event)
    }
    function onValue(event: ValueEvent) {
      if (event.deviceId !== deviceId) return
      const { characteristicId, value } = event
      // Bytes 2 and 0xab become "02 ab". Values of the flow-control characteristic land here too.
      device.value = Array.from(value, (byte) => byte.toString(16).padStart(2, '0')).join(' ')
      if (characteristicId === device.notifyCharacteristicId) {
        options.onBLECharacteristicValueChange?.(event)
      }
      if (characteristicId === device.dataFCCharacteristicId) {
        readFlowControl(device.dataFC, value)
        options.onDataFCValueChange?.(event)
      }
    }

    // Runs before the first `await`, so of two calls in quick succession the later one wins.
    releaseLast()
    releaseLast = release
    endSearch()
    try {
      const radio = await theRadio()
      await resetAdapter(radio)
      // A newer call may have released this attempt during the waits above; listeners added now
      // would never be removed.
      if (!offs) return device
      offs.push(radio.onConnection(onConnection), radio.onValue(onValue))
      // Success is taken from the connection event, not from this promise. A rejection is turned
      // into a disconnect event so that `answered` settles and the caller's callback hears of it.
      radio.connect(deviceId).catch((error: unknown) => {
        console.warn('connect', error)
        if (!device.connected) onConnection({ deviceId, connected: false })
      })
      if (await answered) await findCharacteristics(radio, device, choose)
    } catch (error) {
      console.warn('connect', error)
    }
    return device
  }
}
