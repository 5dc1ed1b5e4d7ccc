import { appConfig } from '@/appConfig'
import { sendHttp } from '@/runtime/network'
import { showDialog, showToast } from '@/runtime/notices'
import { thePhone, type Place } from '@/runtime/phone'
import { getStored, setStored } from '@/runtime/storage'

/** Where the phone is, in national coordinates. Converted coordinates are texts. */
export interface Position extends Omit<Place, 'latitude' | 'longitude'> {
  latitude: number | string
  longitude: number | string
}

const grantedKey = 'checkPermisStatus'

async function askPermission(): Promise<void> {
  if (Number(getStored(grantedKey)) === 1) return
  const phone = await thePhone()
  try {
    const state = await phone.requestPermission('location')
    if (state === 'granted') return setStored(grantedKey, 1)
    if (state === 'off') {
      await showDialog({ text: '系统定位已关闭', showCancel: false })
      return
    }
    const { confirm } = await showDialog({
      text: '为了您更好的体验App功能，需要获取位置信息，请点击设置开启定位权限',
      confirmText: '设置',
    })
    if (confirm) await phone.openSettings()
  } catch (error) {
    await showDialog({ text: String((error as Error).message), showCancel: false })
  }
}

let asking: Promise<void> | undefined

/** Pages that ask side by side share one question. */
function askOnce(): Promise<void> {
  asking ??= askPermission().finally(() => (asking = undefined))
  return asking
}

async function askMapService<T>(path: string, query: Record<string, string>): Promise<T> {
  const params = new URLSearchParams({ key: appConfig.webAmapKey, ...query, output: 'json' })
  const answer = await sendHttp({ url: `${appConfig.mapUrl}${path}?${params}`, timeout: 8000 })
  return (answer.status === 200 ? JSON.parse(answer.data as string) : {}) as T
}

/** The map service reads satellite coordinates; with any other answer they stay as they are. */
async function convert(place: Place): Promise<Position | undefined> {
  try {
    const reply = await askMapService<{ status?: string; locations?: string }>(
      '/v3/assistant/coordinate/convert',
      { locations: `${place.longitude},${place.latitude}`, coordsys: 'gps' },
    )
    const [longitude, latitude] = reply.locations?.split(',') ?? []
    return String(reply.status) === '1' && longitude && latitude ? { longitude, latitude } : place
  } catch {
    showToast('网络请求失败')
    return undefined
  }
}

interface Regeocode {
  addressComponent?: Record<string, unknown> & { streetNumber?: Record<string, unknown> }
  pois?: { name?: unknown }[]
}

/** A phone knows its address; a browser only its coordinates. */
async function withAddress(place: Place): Promise<Place> {
  if (place.address) return place
  try {
    const { regeocode } = await askMapService<{ regeocode?: Regeocode }>('/v3/geocode/regeo', {
      location: `${place.longitude},${place.latitude}`,
      extensions: 'all',
      radius: '200',
    })
    const parts = regeocode?.addressComponent
    if (!parts) return place
    // The service writes an empty list where it has no text.
    const text = (value: unknown) => (typeof value === 'string' ? value : '')
    const address = {
      province: text(parts['province']),
      city: text(parts['city']),
      district: text(parts['district']),
      street: text(parts.streetNumber?.['street']),
      streetNum: text(parts.streetNumber?.['number']),
      poiName: text(regeocode.pois?.[0]?.name),
    }
    return { ...place, address }
  } catch {
    return place
  }
}

async function find(): Promise<Position | undefined> {
  await askOnce()
  const phone = await thePhone()
  try {
    if (appConfig.isAMapCoord) return await convert(await phone.position('WGS84'))
    return await withAddress(await phone.position())
  } catch {
    return undefined
  }
}

/** Calls back once with the position, or never when it cannot be had. */
export function getLocation(callback: (location: Position) => void): void {
  void find().then((location) => location && callback(location))
}

/** The position as numbers; nothing when it cannot be had. It always settles. */
export async function locate(): Promise<Place | undefined> {
  const location = await find()
  return (
    location && {
      ...location,
      latitude: Number(location.latitude),
      longitude: Number(location.longitude),
    }
  )
}
