/*
 * Turns coordinates into addresses, finds places by keyword and plans driving routes through a map
 * web service. Each exported function sends its query through `callMapService`, which throws
 * unless the reply reports success, and then reshapes the raw reply into strings, numbers and
 * longitude-first pairs. No state is kept between calls, so they may run in any order.
 */
import { appConfig } from '@/appConfig'
import { sendHttp } from '@/runtime/network'
import type { LngLat } from '@/runtime/track'

/** The map provider's web service; the host adds the key. Failures reject without a toast. */

/** The service returns an empty array for a missing text. */
type Text = string | []

/**
 * Turns the empty array, or an absent field, into "", so results can be joined and compared as
 * strings.
 */
const text = (value: Text | undefined) => (typeof value === 'string' ? value : '')
/**
 * "116.5,39.9" becomes [116.5, 39.9]. The fallback covers only a missing part: "116.5" gives
 * [116.5, 0], whereas a part that is not numeric becomes NaN.
 */
const point = (value: string): LngLat => {
  const [longitude, latitude] = value.split(',').map(Number)
  return [longitude ?? 0, latitude ?? 0]
}
/**
 * Fixed decimals also keep tiny values out of exponent notation: 1e-7 is written as "0.000000".
 */
const written = ([longitude, latitude]: LngLat) => `${longitude.toFixed(6)},${latitude.toFixed(6)}`

/**
 * `output` comes after the spread so that a query cannot override the format that `JSON.parse`
 * relies on.
 */
async function callMapService<T>(path: string, query: Record<string, string>): Promise<T> {
  const params = new URLSearchParams({ ...query, output: 'json' })
  const response = await sendHttp({ url: `${appConfig.mapUrl}${path}?${params}`, timeout: 8000 })
  const body = JSON.parse(response.data as string) as T & { status?: string; info?: string }
  // HTTP 200 alone does not mean success, as the body has its own status. `String` lets both 1 and
  // "1" pass.
  if (response.status !== 200 || String(body.status) !== '1') {
    throw new Error(`map service: ${body.info ?? response.status}`)
  }
  return body
}

/** Converts GPS coordinates to national ones, as strings. */
export async function convertCoordinates(at: LngLat): Promise<[string, string]> {
  const { locations } = await callMapService<{ locations: string }>(
    '/v3/assistant/coordinate/convert',
    {
      locations: at.join(','),
      coordsys: 'gps',
    },
  )
  // The halves stay text, so no digit changes through a number conversion. A missing half, as in
  // "116.5", throws.
  const [longitude, latitude] = locations.split(',')
  if (!longitude || !latitude) throw new Error('map service: no coordinates')
  return [longitude, latitude]
}

export interface PlaceAddress {
  /** The full address, starting with the province. */
  address: string
  /** The nearest named place. */
  name: string
  province: string
  city: string
  district: string
  street: string
  streetNum: string
}

interface Regeocode {
  formatted_address: Text
  addressComponent: Record<'province' | 'city' | 'district', Text> & {
    streetNumber?: { street: Text; number: Text }
  }
  pois?: { name: Text }[]
}

export async function addressAt(at: LngLat, radius = 1000): Promise<PlaceAddress> {
  const { regeocode } = await callMapService<{ regeocode: Regeocode }>('/v3/geocode/regeo', {
    location: written(at),
    extensions: 'all',
    radius: String(radius),
  })
  // Either level may be absent: without `streetNumber`, both street fields become "".
  const { province, city, district, streetNumber } = regeocode.addressComponent
  return {
    address: text(regeocode.formatted_address),
    name: text(regeocode.pois?.[0]?.name),
    province: text(province),
    city: text(city),
    district: text(district),
    street: text(streetNumber?.street),
    streetNum: text(streetNumber?.number),
  }
}

export interface FoundPlace {
  at: LngLat
  name: string
  /** Starts with the province. */
  address: string
}

interface Poi {
  name: string
  address: Text
  location: string
  pname: Text
  cityname: Text
  adname: Text
}

export async function searchPlaces(keywords: string, near?: LngLat): Promise<FoundPlace[]> {
  const { pois } = await callMapService<{ pois: Poi[] }>('/v3/place/text', {
    keywords,
    offset: '20',
    page: '1',
    ...(near && { location: written(near) }),
  })
  // The set drops repeated area names but keeps their order: "Beijing", "Beijing", "Haidian" yield
  // "BeijingHaidian".
  return pois.map((poi) => {
    // A municipality is its own city.
    const areas = new Set([poi.pname, poi.cityname, poi.adname].map(text))
    return {
      at: point(poi.location),
      name: poi.name,
      address: [...areas, text(poi.address)].join(''),
    }
  })
}

export interface DrivingRoute {
  path: LngLat[]
  /** Metres. */
  distance: number
  /** Seconds. */
  time: number
}

/** Plans the fastest driving route through the points in order. */
export async function planRoute(points: readonly LngLat[]): Promise<DrivingRoute> {
  // Points A, B, C give origin A, destination C and waypoint B. A single point leaves `rest`
  // empty, so `pop` returns undefined and the check throws.
  const [origin, ...rest] = points.map(written)
  const destination = rest.pop()
  if (!origin || !destination) throw new Error('a route has two ends')
  const { route } = await callMapService<{
    route: { paths: { distance: string; duration: string; steps: { polyline: string }[] }[] }
  }>('/v3/direction/driving', {
    origin,
    destination,
    ...(rest.length && { waypoints: rest.join(';') }),
  })
  const [best] = route.paths
  if (!best) throw new Error('map service: no route')
  // Step polylines are joined as they come, so a point that ends one step and starts the next
  // appears twice.
  return {
    path: best.steps.flatMap((step) => step.polyline.split(';').map(point)),
    distance: Number(best.distance),
    time: Number(best.duration),
  }
}
