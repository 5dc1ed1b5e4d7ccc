/** A longitude and latitude in national coordinates. */
export type LngLat = readonly [longitude: number, latitude: number]

export interface TrackPoint {
  at: LngLat
  /** Degrees from north, clockwise. */
  heading: number
  /** Number of path points already passed. */
  passed: number
}

const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Projects a step onto a local plane, accurate for short distances and headings. */
function step([lng, lat]: LngLat, [toLng, toLat]: LngLat) {
  return { x: (toLng - lng) * Math.cos(radians((lat + toLat) / 2)), y: toLat - lat }
}

export function headingOf(from: LngLat, to: LngLat): number {
  const { x, y } = step(from, to)
  return (Math.atan2(x, y) * 180) / Math.PI
}

/** The distance of each point from the start, in degrees of latitude. */
function lengthsAlong(path: readonly LngLat[]): number[] {
  const lengths = [0]
  for (let at = 1; at < path.length; at++) {
    const { x, y } = step(path[at - 1]!, path[at]!)
    lengths.push(lengths[at - 1]! + Math.hypot(x, y))
  }
  return lengths
}

/** Returns the index of the first ascending value above `limit`, or the last index. */
function firstAbove(values: readonly number[], limit: number): number {
  let [low, high] = [0, values.length - 1]
  while (low < high) {
    const middle = (low + high) >> 1
    if (values[middle]! > limit) high = middle
    else low = middle + 1
  }
  return low
}

export const kilometresOf = (path: readonly LngLat[]) => lengthsAlong(path).at(-1)! * 111.195

/** Returns a function that gives the position at a fraction (0 to 1) of the path. */
export function alongTrack(path: readonly LngLat[]): (part: number) => TrackPoint {
  const lengths = lengthsAlong(path)
  const whole = lengths.at(-1)!

  return (part) => {
    const driven = Math.min(Math.max(part, 0), 1) * whole
    // At the end, or on a stationary path, the last segment gives the heading.
    const next = firstAbove(lengths, driven)
    const from = path[Math.max(next - 1, 0)]!
    const to = path[next]!
    const stretch = lengths[next]! - (lengths[next - 1] ?? 0)
    const done = stretch ? (driven - lengths[next - 1]!) / stretch : 1
    return {
      at: [from[0] + (to[0] - from[0]) * done, from[1] + (to[1] - from[1]) * done],
      heading: headingOf(from, to),
      passed: next,
    }
  }
}

interface Pixel {
  x: number
  y: number
}

/** Small arrow heads along a path on the screen, one every `gap` pixels. */
export function arrowHeads(path: readonly Pixel[], gap = 90, size = 4): Pixel[][] {
  const heads: Pixel[][] = []
  let left = gap / 2
  for (let at = 1; at < path.length; at++) {
    const from = path[at - 1]!
    const to = path[at]!
    const length = Math.hypot(to.x - from.x, to.y - from.y)
    if (!length) continue
    const x = (to.x - from.x) / length
    const y = (to.y - from.y) / length
    for (; left <= length; left += gap) {
      const tip = { x: from.x + x * (left + size / 2), y: from.y + y * (left + size / 2) }
      const wing = (side: number) => ({
        x: tip.x - size * (x + side * y),
        y: tip.y - size * (y - side * x),
      })
      heads.push([wing(1), tip, wing(-1)])
    }
    left -= length
  }
  return heads
}
