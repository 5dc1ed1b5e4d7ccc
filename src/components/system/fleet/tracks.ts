import type { CarTrackPoint } from '@/api/fleet/trajectoryApi'
import type { DataReply } from '@/api/request'
import { toNational } from '@/runtime/coordinates'
import type { LngLat } from '@/runtime/track'
import { minus, times } from '@/utils/decimal'
import { isMissing } from '@/utils/serverData'

/** Returns nothing for a position without coordinates, which GPS units also report as 0. */
export function positionOf(longitude: unknown, latitude: unknown): LngLat | undefined {
  const at = [Number(longitude), Number(latitude)] as const
  return at[0] && at[1] ? at : undefined
}

/** Converts GPS points to a GCJ-02 path and its length in kilometres by the odometer. */
export function trackOf(points: readonly CarTrackPoint[]) {
  const path: LngLat[] = []
  for (const { longitude, latitude } of points) {
    const at = positionOf(longitude, latitude)
    if (at) path.push(toNational(at))
  }
  const hasOdometer = (point: CarTrackPoint) => !isMissing(point.kilometer)
  const driven = minus(points.findLast(hasOdometer)?.kilometer, points.find(hasOdometer)?.kilometer)
  return { path, kilometres: times(driven, 0.1) }
}

/** Converts a route response to a track; a response without points gives an empty track. */
export async function asTrack(request: Promise<DataReply<CarTrackPoint[]>>) {
  const reply = await request
  return { ...reply, data: trackOf(reply.data ?? []) }
}
