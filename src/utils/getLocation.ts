import { addressAt, convertCoordinates } from '@/api/mapApi'
import { appConfig } from '@/appConfig'
import { NoResponse } from '@/runtime/network'
import { showDialog, showToast } from '@/runtime/notices'
import { type Place, thePhone } from '@/runtime/phone'
import { getStored, setStored } from '@/runtime/storage'

/** The phone's position in national coordinates. Converted coordinates are strings. */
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

/** Concurrent callers share one permission request. */
function askOnce(): Promise<void> {
  asking ??= askPermission().finally(() => (asking = undefined))
  return asking
}

/** Converts through the map service; an empty response leaves the GPS coordinates unchanged. */
async function convert(place: Place): Promise<Position | undefined> {
  try {
    const [longitude, latitude] = await convertCoordinates([place.longitude, place.latitude])
    return { longitude, latitude }
  } catch (error) {
    if (!(error instanceof NoResponse)) return place
    showToast('网络请求失败')
    return undefined
  }
}

/** Adds the address by reverse geocoding; browsers report coordinates only. */
async function withAddress(place: Place): Promise<Place> {
  if (place.address) return place
  try {
    const { name, ...parts } = await addressAt([place.longitude, place.latitude], 200)
    const { province, city, district, street, streetNum } = parts
    return { ...place, address: { province, city, district, street, streetNum, poiName: name } }
  } catch {
    return place
  }
}

async function find(): Promise<Position | undefined> {
  try {
    await askOnce()
    const phone = await thePhone()
    if (appConfig.isAMapCoord) return await convert(await phone.position('WGS84'))
    return await withAddress(await phone.position())
  } catch {
    return undefined
  }
}

/** Calls back once with the position, or never when it is unavailable. */
export function getLocation(callback: (location: Position) => void): void {
  void find().then((location) => location && callback(location))
}

/** Returns the position as numbers, or undefined when it is unavailable. Always settles. */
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
