import { hasDesk } from './phone'

/** Bluetooth Low Energy interface; the app is the central. */

export interface FoundDevice {
  deviceId: string
  name: string
}

export interface ConnectionEvent {
  deviceId: string
  connected: boolean
}

export interface ValueEvent {
  deviceId: string
  characteristicId: string
  value: Uint8Array
}

export interface Characteristic {
  uuid: string
  properties: { notify: boolean; write: boolean }
}

/** A failed Bluetooth call, with the platform's error code. */
export class BleError extends Error {
  override name = 'BleError'

  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

export const bleCodes = {
  /** Bluetooth is switched off. */
  adapterOff: 10001,
  notConnected: 10006,
  /** The write buffer is full; retry with the same bytes. */
  busy: 10007,
  /** The phone or browser does not support Bluetooth. */
  unsupported: 10009,
} as const

type Off = () => void

export interface Radio {
  openAdapter(): Promise<void>
  /** Closes all connections. */
  closeAdapter(): Promise<void>
  isAvailable(): Promise<boolean>
  /** Reports nearby devices repeatedly until discovery stops or the adapter closes. */
  startDiscovery(onFound: (found: { devices: FoundDevice[] }) => void): Promise<void>
  stopDiscovery(): Promise<void>
  connectedDevices(): Promise<FoundDevice[]>
  /** Starts connecting; the result arrives as a connection event. Rejects if it cannot start. */
  connect(deviceId: string): Promise<void>
  disconnect(deviceId: string): Promise<void>
  onConnection(listener: (event: ConnectionEvent) => void): Off
  services(deviceId: string): Promise<{ uuid: string; isPrimary: boolean }[]>
  characteristics(deviceId: string, serviceId: string): Promise<Characteristic[]>
  notify(deviceId: string, serviceId: string, characteristicId: string): Promise<void>
  onValue(listener: (event: ValueEvent) => void): Off
  /** Writes without response; resolves once the bytes are queued. */
  write(
    deviceId: string,
    serviceId: string,
    characteristicId: string,
    bytes: Uint8Array,
  ): Promise<void>
  /** Returns the negotiated size. */
  requestMtu(deviceId: string, mtu: number): Promise<number>
}

let radio: Promise<Radio> | undefined

export function theRadio(): Promise<Radio> {
  radio ??= (
    hasDesk()
      ? import('./deskRadio').then((module) => module.deskRadio)
      : import('./browserRadio').then((module) => module.browserRadio)
  ).catch((error: unknown) => {
    radio = undefined
    throw error
  })
  return radio
}

/** Creates a set of listeners for one event type. */
export function listenerSet<E>() {
  const listeners = new Set<(event: E) => void>()
  return {
    on(listener: (event: E) => void): Off {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    emit(event: E): void {
      for (const listener of [...listeners]) listener(event)
    },
  }
}
