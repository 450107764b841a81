// A line through the world that is travelled by distance.
import { clamp } from './clamp.ts'

export interface Point {
  x: number
  y: number
}

export interface Pose extends Point {
  a: number
}

export interface Route {
  pts: Point[]
  /** Length up to each point, and in all (1 when there is none, so that shares stay numbers). */
  cum: number[]
  total: number
}

export function measureRoute(pts: Route['pts']): Route {
  const cum = [0]
  for (let n = 1; n < pts.length; n++) cum.push(cum[n - 1] + Math.hypot(pts[n].x - pts[n - 1].x, pts[n].y - pts[n - 1].y))
  return { pts, cum, total: cum[cum.length - 1] || 1 }
}

/** The point at which the segment ends that holds the distance `s`. */
export function segmentEndAt(cum: readonly number[], s: number): number {
  let low = 1
  let high = Math.max(1, cum.length - 1)
  while (low < high) {
    const middle = (low + high) >> 1
    if (cum[middle] < s) low = middle + 1
    else high = middle
  }
  return low
}

/** The point at that distance, and the line's direction there. Before the start it is the start, beyond the end the end. */
export function pointAlong({ pts, cum, total }: Route, s: number): Pose {
  const along = clamp(s, 0, total)
  const n = segmentEndAt(cum, along)
  const from = pts[n - 1]
  const to = pts[n] ?? from
  const share = (along - cum[n - 1]) / (cum[n] - cum[n - 1] || 1)
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share, a: Math.atan2(to.y - from.y, to.x - from.x) }
}
