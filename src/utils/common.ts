import type Big from 'big.js'
import { openApp, writeClipboard } from '@/runtime/device'
import { type DialogOutcome, showDialog, showSheet, showToast } from '@/runtime/notices'
import { systemInfo } from '@/runtime/phone'
import { exact, minus, type Numeric, plainText, wholeOrText } from './decimal'

export { base64ToImage } from '@/api/download'
export { setCookies } from '@/api/session'
export { addWatermark, createWatermark, registerWatermark } from './watermark'

export const toast = (text: string) => showToast(text, { ms: 3000 })

/** Resolves for either button; check `confirm`. */
export const showConfirm = (text: string, showCancel = true): Promise<DialogOutcome> =>
  showDialog({ text, showCancel })

export async function copyText(text: string): Promise<void> {
  if (await writeClipboard(text)) showToast('复制成功', { icon: 'success', ms: 1000 })
}

/** Returns the entries whose field contains the keyword as plain text. */
export function searchKeyWordList<T extends object>(
  list: readonly T[],
  keyword: string,
  field = 'text',
): T[] {
  return list.filter((entry) =>
    String((entry as Record<string, unknown>)[field] ?? '').includes(keyword),
  )
}

/** Masks the middle of a number, or all of it when it is too short to keep both ends. */
export function maskNumber(
  text: string | null | undefined,
  head: number,
  tail: number,
  sign = '*',
): string {
  const value = text ?? ''
  const hidden = value.length - head - tail
  if (hidden <= 0) return sign.repeat(value.length)
  return value.slice(0, head) + sign.repeat(hidden) + value.slice(value.length - tail)
}

export function getDictLabel(
  entries: readonly { dictLabel: string; dictValue: string }[] | undefined,
  value: unknown,
): string {
  const found = entries?.find((entry) => looselyEqual(entry.dictValue, value))
  return found?.dictLabel ?? '--'
}

/** Compares as text, so 1 equals "1"; a missing value equals only another missing value. */
export function looselyEqual(a: unknown, b: unknown): boolean {
  if (a === null || a === undefined || b === null || b === undefined) return a === b
  return String(a) === String(b)
}

// Exact arithmetic.

export const preciseSubtract = minus

const decimals = (value: Numeric): number => (String(value ?? '').split('.')[1] ?? '').length

/** Returns the product as text, with as many decimals as both factors together. */
export function mulUtil(a: Numeric, b: Numeric): string {
  const texts = [a, b].map((value) => (typeof value === 'number' ? plainText(value) : value))
  const digits = decimals(texts[0]) + decimals(texts[1])
  return exact(texts[0]).times(exact(texts[1])).toFixed(digits)
}

const operation = (work: (a: Big, b: Big) => Big) => (a: Numeric, b: Numeric) =>
  wholeOrText(work(exact(a), exact(b)))

/** Has no caller; new code uses `decimal.ts`. Whole results are numbers, others decimal strings. */
export const cal = {
  jia: operation((a, b) => a.plus(b)),
  jian: operation((a, b) => a.minus(b)),
  cheng: operation((a, b) => a.times(b)),
  chu: (a: Numeric, b: Numeric): number | string => {
    if (exact(b).eq(0)) return String(exact(a).toNumber() / 0)
    return operation((x, y) => x.div(y))(a, b)
  },
}

/** Truncates to exactly `n` decimals; returns "--" for a non-number. */
export function cutOutNum(value: unknown, n = 2): string | number {
  const isNothing = value === null || value === undefined || String(value).trim() === ''
  if (isNothing || !Number.isFinite(Number(value))) return '--'
  const digits = n || 2
  const text = typeof value === 'number' ? plainText(value) : String(value).trim()
  if (!/^-?\d*\.?\d*$/.test(text)) return cutOutNum(Number(value), digits)
  const [whole = '', fraction = ''] = text.split('.')
  const cut = `${whole || '0'}.${fraction.slice(0, digits).padEnd(digits, '0')}`
  return fraction.length > digits && Number(cut) === 0 ? 0 : cut
}

/** Returns a whole number unchanged, and any other as text with two decimals. */
export function formatPriceNumber(value: number | string): number | string {
  const number = Number(value) || 0
  return Number.isInteger(number) ? number : number.toFixed(2)
}

/** 3725 seconds are "1:2:5". */
export function msToTime(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const minutes = Math.floor((seconds - hours * 3600) / 60)
  return `${hours}:${minutes}:${Math.floor(seconds % 60)}`
}

// Distances and map apps.

type Degrees = number | string | undefined

/** Kilometres as text; "NaN" when a coordinate is missing. */
export function getDistanceFromLatLonInKm(
  latitude1: Degrees,
  longitude1: Degrees,
  latitude2: Degrees,
  longitude2: Degrees,
): string {
  const radians = (degrees: Degrees) => (parseFloat(String(degrees)) * Math.PI) / 180
  const [fromLat, fromLon] = [radians(latitude1), radians(longitude1)]
  const [toLat, toLon] = [radians(latitude2), radians(longitude2)]
  const halfway =
    Math.sin((toLat - fromLat) / 2) ** 2 +
    Math.sin((toLon - fromLon) / 2) ** 2 * Math.cos(fromLat) * Math.cos(toLat)
  return (6371 * 2 * Math.atan2(Math.sqrt(halfway), Math.sqrt(1 - halfway))).toFixed(2)
}

export const formatDistance = (metres: number): string =>
  metres >= 1000 ? `${exact(metres).div(1000).toFixed(2)} 公里` : `${metres} 米`

export interface MapPoint {
  latitude?: number | string | null | undefined
  longitude?: number | string | null | undefined
  name?: string | null | undefined
  /** Searched for when the coordinates are missing; the name is used when this is missing too. */
  address?: string | null | undefined
}

function mapAppUri(isBaidu: boolean, { latitude, longitude, name, address }: MapPoint): string {
  const baiduSource = 'src=andr.baidu.openAPIdemo'
  const isIPhone = systemInfo().osName === 'iOS'
  if (!Number(latitude) || !Number(longitude)) {
    const keywords = encodeURIComponent(address || name || '')
    if (isBaidu) return `baidumap://map/geocoder?address=${keywords}&${baiduSource}`
    return isIPhone
      ? `iosamap://poi?sourceApplication=appname&name=${keywords}&dev=0`
      : `androidamap://poi?sourceApplication=appname&keywords=${keywords}&dev=0`
  }
  const place = encodeURIComponent(name ?? '')
  const [lat, lon] = [Number(latitude), Number(longitude)]
  if (isBaidu) {
    return `baidumap://map/marker?location=${lat},${lon}&title=${place}&coord_type=gcj02&${baiduSource}`
  }
  // `dev=0`: the coordinates are already national ones.
  return `${isIPhone ? 'iosamap' : 'androidamap'}://viewMap?sourceApplication=appname&poiname=${place}&lat=${lat}&lon=${lon}&dev=0`
}

/** Lets the user pick a navigation app and opens the place in it. */
export async function onMapAPP(point: MapPoint): Promise<void> {
  const choice = await showSheet({ title: '选择地图应用', choices: ['百度地图', '高德地图'] })
  if (choice < 0) return
  const uri = mapAppUri(choice === 0, point)
  if (!(await openApp(uri))) {
    await showDialog({ text: '本机未安装指定的地图应用', showCancel: false })
  }
}

export const openMap = (
  name?: string,
  latitude?: number | string,
  longitude?: number | string,
): Promise<void> => onMapAPP({ name, latitude, longitude })
