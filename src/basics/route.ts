// Lines through the world, [x0, y0, x1, y1, …]. A place on a line is given by its distance from the line's start.
import { clamp01 } from './clamp.ts'

export interface Point {
  x: number
  y: number
}

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

export interface Pose extends Point {
  a: number
}

/** `cum` holds the distance of each point from the start. */
interface MeasuredLine {
  pts: number[]
  cum: number[]
}

export interface Route extends MeasuredLine {
  /** The line's length. A line without length has 1, so that nothing is divided by 0. */
  total: number
}

export function lengthsAlong(pts: readonly number[]): number[] {
  const cum = [0]
  for (let i = 2; i < pts.length; i += 2) cum.push(cum[cum.length - 1] + Math.hypot(pts[i] - pts[i - 2], pts[i + 1] - pts[i - 1]))
  return cum
}

export function measureRoute(pts: Route['pts']): Route {
  const cum = lengthsAlong(pts)
  return { pts, cum, total: cum[cum.length - 1] || 1 }
}

/** Finds the segment that holds the distance `s`, and returns the number of the point at its end. */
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

/** The point at the distance `s`, and the line's direction there. Distances beyond either end give that end. */
export function pointAlong({ pts, cum }: MeasuredLine, s: number): Pose {
  const n = segmentEndAt(cum, s)
  const x = pts[2 * n - 2]
  const y = pts[2 * n - 1]
  if (n === cum.length) return { x, y, a: 0 }
  const dx = pts[2 * n] - x
  const dy = pts[2 * n + 1] - y
  const share = clamp01((s - cum[n - 1]) / (cum[n] - cum[n - 1] || 1))
  return { x: x + dx * share, y: y + dy * share, a: Math.atan2(dy, dx) }
}

/** The distance from the line's start to a place on it, in the segment that begins at `pts[i]`. */
export const distanceAlong = ({ pts, cum }: MeasuredLine, { x, y, i }: Point & { i: number }) =>
  cum[i / 2] + Math.hypot(x - pts[i], y - pts[i + 1])
