import gcoord from 'gcoord'
import { earlierOn, round, table } from '../core/engine'
import { stores } from './stores'

/** Longitude and latitude in GCJ-02, as every stored place has them. */
export type Position = [longitude: number, latitude: number]

/** One drive of a vehicle. Its GPS points are computed from the stops and the clock. */
export interface Track {
  /** The key of the record that the drive belongs to, such as a haul's `ysCode`. */
  id: string
  carNum: string
  stops: Position[]
  startTime: string
  /** "" while the vehicle is on the road. */
  endTime: string
  /** Milliseconds of driving by which a running vehicle is ahead of the clock. */
  lead?: number
}

export interface TrackPoint {
  longitude: number
  latitude: number
  /** Kilometres since the start of the drive. */
  distance: number
  time: number
}

const kilometresPerHour = 30
const reportInterval = 10_000
const maxPoints = 2000

/** Where the collection vehicles set out and deliver. */
export const depot: Position = [116.5712, 39.9968]

export const timeOf = (text: string) => Date.parse(text.replace(' ', 'T'))

export const textOfTime = (time: number) => new Date(time).toLocaleString('sv-SE')

export const kilometres = ([lng, lat]: Position, [toLng, toLat]: Position) =>
  Math.hypot((toLng - lng) * Math.cos((lat * Math.PI) / 180), toLat - lat) * 111.195

/** Streets run north and east here, so the road between two stops has one corner. */
function roadThrough(stops: Position[]) {
  const corners = stops.flatMap((stop, at): Position[] =>
    at ? [[stop[0], stops[at - 1]![1]], stop] : [stop],
  )
  let distance = 0
  return corners.map((position, at) => {
    if (at) distance += kilometres(corners[at - 1]!, position)
    return { position, distance }
  })
}

/**
 * Returns the points reported so far, in GCJ-02. A running drive advances with the clock and waits
 * at its last stop; an ended one covers the whole road.
 */
export function pointsOf({
  stops,
  startTime,
  endTime,
  lead = 0,
}: Omit<Track, 'id' | 'carNum'>): TrackPoint[] {
  const road = roadThrough(stops)
  const length = road.at(-1)?.distance
  if (length === undefined) return []
  const start = timeOf(startTime)
  const drivingTime = (length / kilometresPerHour) * 3_600_000
  const driven = endTime ? drivingTime : Math.min(drivingTime, Date.now() - start + lead)
  const elapsed = endTime ? timeOf(endTime) - start : Math.min(driven, Date.now() - start)
  const steps = Math.min(maxPoints, Math.max(0, Math.ceil(driven / reportInterval)))
  let leg = 0
  return Array.from({ length: steps + 1 }, (_, step) => {
    const share = steps ? step / steps : 0
    const distance = ((driven * share) / 3_600_000) * kilometresPerHour
    while (leg < road.length - 2 && road[leg + 1]!.distance < distance) leg++
    const from = road[leg]!
    const to = road[leg + 1] ?? from
    const part = (distance - from.distance) / (to.distance - from.distance || 1)
    const between = (axis: 0 | 1) =>
      round(from.position[axis] + (to.position[axis] - from.position[axis]) * part, 6)
    return {
      longitude: between(0),
      latitude: between(1),
      distance: round(distance),
      time: start + elapsed * share,
    }
  })
}

/** Kilometres driven so far, to one decimal. */
export const distanceOf = (track: Track) => round(pointsOf(track).at(-1)?.distance ?? 0, 1)

/** Converts a point to WGS-84, in which the vehicles' GPS units report. */
export function toGps({ longitude, latitude }: TrackPoint) {
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.WGS84)
  return { longitude: round(lng, 6), latitude: round(lat, 6) }
}

/** "2小时5分钟" for a span in milliseconds. */
export function durationText(span: number): string {
  const minutes = Math.max(0, Math.round(span / 60_000))
  return `${minutes >= 60 ? `${Math.floor(minutes / 60)}小时` : ''}${minutes % 60}分钟`
}

/** A long tour of the stores that began earlier today and has covered `hours` of driving. */
export function storeTour(carNum: string, hours: number): Omit<Track, 'id'> {
  const visits = stores.rows.map((store): Position => [+store.longitude, +store.latitude])
  const startTime = earlierOn(0, hours)
  const lead = hours * 3_600_000 - (Date.now() - timeOf(startTime))
  return { carNum, stops: [depot, ...visits, depot], startTime, endTime: '', lead }
}

export const tracks = table<Track>(() => [{ id: '7301', ...storeTour('京A5D821', 1) }])
