import { showToast } from './notices'
import { installedSettings } from './settings'
import { inTime } from './timers'

/** Operating-system services; the desk can simulate them. */

export type Permission = 'storage' | 'camera' | 'location' | 'microphone' | 'phone'

/** Android permission names; pictures have their own since version 13. */
const androidNames: Record<Permission, readonly [string, since13?: string]> = {
  storage: ['WRITE_EXTERNAL_STORAGE', 'READ_MEDIA_IMAGES'],
  camera: ['CAMERA'],
  location: ['ACCESS_FINE_LOCATION'],
  microphone: ['RECORD_AUDIO'],
  phone: ['CALL_PHONE'],
}

export function androidPermission(name: Permission, version: string): string {
  const [known, since13 = known] = androidNames[name]
  return `android.permission.${parseInt(version) >= 13 ? since13 : known}`
}

export function permissionOf(androidName: string): Permission | undefined {
  const names = Object.keys(androidNames) as Permission[]
  return names.find((name) => androidNames[name].includes(androidName))
}

/** `off`: permission is granted but the location service is switched off. */
export type PermissionState = 'granted' | 'ask' | 'refused' | 'forever' | 'off'

/** GPS coordinates, or the offset ones used by national maps. */
export type Coordinates = 'WGS84' | 'GCJ02'

export interface Place {
  latitude: number
  longitude: number
  address?: {
    province?: string
    city?: string
    district?: string
    street?: string
    streetNum?: string
    poiName?: string
  }
}

export interface Phone {
  permission(name: Permission): Promise<PermissionState>
  /** Shows the system prompt if it can still be shown. */
  requestPermission(name: Permission): Promise<PermissionState>
  openSettings(): Promise<void>
  /** Returns the position, by default in national coordinates. Rejects when unavailable. */
  position(coordinates?: Coordinates): Promise<Place>
  /** Opens a URI in another app. Returns false when no app handles it. */
  openUri(uri: string): Promise<boolean>
}

export interface SystemInfo {
  osName: 'Android' | 'iOS'
  osVersion: string
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
}

/** True when the desk is available to simulate devices that a browser lacks. */
export const hasDesk = () => installedSettings().desk === true

export function systemInfo(): SystemInfo {
  const style = getComputedStyle(document.documentElement)
  return {
    osName: /iPhone|iPad/.test(navigator.userAgent) ? 'iOS' : 'Android',
    osVersion:
      /(?:Android|OS) ([\d._]+)/.exec(navigator.userAgent)?.[1]?.replaceAll('_', '.') ?? '13',
    windowWidth: window.innerWidth,
    windowHeight: window.innerHeight,
    statusBarHeight: parseFloat(style.getPropertyValue('--status-bar')) || 0,
  }
}

let phone: Promise<Phone> | undefined

/** Loads the phone's services. After a failure the next call tries again. */
export function thePhone(): Promise<Phone> {
  const load = async () =>
    hasDesk()
      ? (await import('./deskPhone')).deskPhone
      : (await import('./browserPhone')).browserPhone
  phone ??= inTime(load(), 15000).catch((error: unknown) => {
    phone = undefined
    showToast('加载失败，请检查网络后重试')
    throw error
  })
  return phone
}
