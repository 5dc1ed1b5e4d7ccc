import gcoord from 'gcoord'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { mapKey, type StandinServers } from '../core/origins'
import { clients } from '../records/clients'
import { stores } from '../records/stores'

type Point = [longitude: number, latitude: number]
type Query = Record<string, string | undefined>

/** All named places in the sample data. */
const places = () => [
  ...stores.rows.map((row) => ({
    name: row.companyName,
    city: row.city,
    district: row.district,
    address: row.businessAddress.slice(
      row.businessAddress.indexOf(row.district) + row.district.length,
    ),
    at: [Number(row.longitude), Number(row.latitude)] as Point,
  })),
  ...clients.rows.map((row) => ({
    name: row.clientName,
    city: row.city,
    district: row.county,
    address: row.address.split(row.county).at(-1)!,
    at: [Number(row.lng), Number(row.lat)] as Point,
  })),
]

const metres = ([lng, lat]: Point, [toLng, toLat]: Point) =>
  Math.hypot((toLng - lng) * Math.cos((lat * Math.PI) / 180), toLat - lat) * 111195

const point = (text = '') => text.split(',').map(Number) as Point
const written = (at: Point) => at.map((value) => value.toFixed(6)).join(',')

const nearest = (at: Point) =>
  places()
    .map((place) => ({ ...place, distance: metres(at, place.at) }))
    .sort((a, b) => a.distance - b.distance)

const streets = ['建国路', '朝阳北路', '工业大道', '环城东路', '学院路', '望京街', '科技园路']

/** Returns a made-up street that is stable for a given point. */
function streetAt([lng, lat]: Point) {
  const seed = Math.abs(Math.round(lng * 250) + Math.round(lat * 250))
  return {
    street: streets[seed % streets.length]!,
    number: `${(Math.abs(Math.round((lng + lat) * 10000)) % 300) + 1}号`,
  }
}

const endpoints: Record<string, (query: Query) => object> = {
  '/v3/assistant/coordinate/convert': ({ locations = '' }) => ({
    locations: locations
      .split('|')
      .map((one) => written(gcoord.transform(point(one), gcoord.WGS84, gcoord.GCJ02)))
      .join(';'),
  }),

  '/v3/geocode/regeo': ({ location, radius = '1000' }) => {
    const at = point(location)
    const around = nearest(at)
    const { city, district } = around[0]!
    const streetNumber = streetAt(at)
    return {
      regeocode: {
        formatted_address: `${city}${district}${streetNumber.street}${streetNumber.number}`,
        // A municipality has no city of its own.
        addressComponent: { province: city, city: [], district, streetNumber },
        pois: around
          .filter((place) => place.distance <= Number(radius))
          .map(({ name, address, at: own, distance }) => ({
            name,
            address,
            location: written(own),
            distance: distance.toFixed(0),
          })),
      },
    }
  },

  '/v3/place/text': ({ keywords = '', offset = '20', location }) => {
    const found = (location ? nearest(point(location)) : places()).filter((place) =>
      `${place.name}${place.city}${place.district}${place.address}`.includes(keywords),
    )
    return {
      count: String(found.length),
      pois: found.slice(0, Number(offset)).map((place) => ({
        name: place.name,
        address: place.address,
        location: written(place.at),
        pname: place.city,
        cityname: place.city,
        adname: place.district,
      })),
    }
  },

  // Streets run north and east here, so a route has one corner between two stops.
  '/v3/direction/driving': ({ origin, destination, waypoints }) => {
    const stops = [origin, ...(waypoints?.split(';') ?? []), destination].map(point)
    const steps = stops.slice(1).map((to, at) => {
      const from = stops[at]!
      return [from, [to[0], from[1]] as Point, to]
    })
    const distance = steps.reduce(
      (sum, [from, corner, to]) => sum + metres(from!, corner!) + metres(corner!, to!),
      0,
    )
    return {
      route: {
        origin,
        destination,
        paths: [
          {
            distance: distance.toFixed(0),
            duration: ((distance / 1000 / 32) * 3600).toFixed(0),
            steps: steps.map((step) => ({ polyline: step.map(written).join(';') })),
          },
        ],
      },
    }
  },
}

/** The map provider's web service, backed by the sample data. */
export default function mapArea(_api: Api, _desk: Desk, { map }: StandinServers): void {
  for (const [path, respond] of Object.entries(endpoints)) {
    map.get<{ Querystring: Query }>(path, ({ query }) =>
      query['key'] === mapKey
        ? { status: '1', info: 'OK', infocode: '10000', ...respond(query) }
        : { status: '0', info: 'INVALID_USER_KEY', infocode: '10001' },
    )
  }
}
