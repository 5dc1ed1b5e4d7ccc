import { hasDesk } from './phone'

/** Bluetooth Low Energy as the phone offers it, with the app as the central side. */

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

/** Why the phone refused a call, by its code. */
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
  /** The radio is still busy with earlier bytes: the same ones are to be written again. */
  busy: 10007,
  /** This phone, or this browser, has no Bluetooth for apps. */
  unsupported: 10009,
} as const

type Off = () => void

export interface Radio {
  openAdapter(): Promise<void>
  /** Drops every connection of the app. */
  closeAdapter(): Promise<void>
  isAvailable(): Promise<boolean>
  /** Reports the devices around, again and again, until discovery or the adapter is closed. */
  startDiscovery(onFound: (found: { devices: FoundDevice[] }) => void): Promise<void>
  stopDiscovery(): Promise<void>
  connectedDevices(): Promise<FoundDevice[]>
  /** The outcome comes as a connection event; rejects when there is nothing to wait for. */
  connect(deviceId: string): Promise<void>
  disconnect(deviceId: string): Promise<void>
  onConnection(listener: (event: ConnectionEvent) => void): Off
  services(deviceId: string): Promise<{ uuid: string; isPrimary: boolean }[]>
  characteristics(deviceId: string, serviceId: string): Promise<Characteristic[]>
  notify(deviceId: string, serviceId: string, characteristicId: string): Promise<void>
  onValue(listener: (event: ValueEvent) => void): Off
  /** Without response: fulfils when the radio has taken the bytes. */
  write(
    deviceId: string,
    serviceId: string,
    characteristicId: string,
    bytes: Uint8Array,
  ): Promise<void>
  /** Answers the size that was agreed on. */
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

/** Listeners of one kind of event. */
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
