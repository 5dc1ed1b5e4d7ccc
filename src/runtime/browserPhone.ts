import { showDialog } from './notices'
import type { Permission, PermissionState, Phone, Place } from './phone'

const browserNames: Partial<Record<Permission, string>> = {
  camera: 'camera',
  location: 'geolocation',
  microphone: 'microphone',
}

/** Safari keeps reporting "prompt" for a position that it was allowed to read. */
let mayLocate = false

async function permission(name: Permission): Promise<PermissionState> {
  const known = browserNames[name]
  if (!known) return 'granted'
  try {
    const { state } = await navigator.permissions.query({ name: known as PermissionName })
    if (state === 'denied') return 'forever'
    return state === 'granted' || (name === 'location' && mayLocate) ? 'granted' : 'ask'
  } catch {
    return 'ask'
  }
}

function here(timeout = 10000): Promise<GeolocationPosition> {
  return new Promise((resolve, reject) => {
    // The browser's own timeout does not run while its permission prompt is open.
    setTimeout(() => reject(new Error('no position')), 30000)
    navigator.geolocation.getCurrentPosition(
      (position) => {
        mayLocate = true
        resolve(position)
      },
      (error) => {
        // 1: the user denied it.
        mayLocate = error.code !== 1
        reject(error)
      },
      { enableHighAccuracy: true, timeout, maximumAge: 30000 },
    )
  })
}

async function openMedia(constraints: MediaStreamConstraints): Promise<void> {
  const stream = await navigator.mediaDevices.getUserMedia(constraints)
  stream.getTracks().forEach((track) => track.stop())
}

export const browserPhone: Phone = {
  permission,

  async requestPermission(name) {
    try {
      if (name === 'camera') await openMedia({ video: true })
      else if (name === 'microphone') await openMedia({ audio: true })
      // Indoors a position takes long, and a time-out shows as well that the user allowed it.
      else if (name === 'location') await here(1000)
      return 'granted'
    } catch (error) {
      const { code, name: reason } = error as Partial<GeolocationPositionError & DOMException>
      // Not refused, but switched off, missing or in use.
      if (name === 'location' ? code === 2 : /^Not(Found|Readable)Error$/.test(reason ?? ''))
        return 'off'
      // Safari goes on reporting "prompt" after a refusal.
      return (await permission(name)) === 'granted' ? 'granted' : 'forever'
    }
  },

  // A web page cannot open the settings, so it explains where they are.
  async openSettings() {
    await showDialog({
      text: '请在浏览器的“网站设置”中允许本站使用该权限，并确认手机“设置”中已为浏览器开启该权限，然后重试。',
      showCancel: false,
    })
  },

  async position(coordinates): Promise<Place> {
    const { coords } = await here()
    if (coordinates === 'WGS84') return { longitude: coords.longitude, latitude: coords.latitude }
    const { toNational } = await import('./coordinates')
    const [longitude, latitude] = toNational([coords.longitude, coords.latitude])
    return { longitude, latitude }
  },

  openUri: openInBrowser,
}

/** Browsers do not report whether another app handled a URI, so a hidden page counts as success. */
export async function openInBrowser(uri: string): Promise<boolean> {
  let isTaken = /^(tel|mailto|sms):/.test(uri)
  const onLeave = () => (isTaken = true)
  window.addEventListener('blur', onLeave, { once: true })
  const link = document.createElement('a')
  link.href = uri
  link.click()
  await new Promise((resolve) => setTimeout(resolve, 1200))
  window.removeEventListener('blur', onLeave)
  return isTaken || document.visibilityState === 'hidden'
}
