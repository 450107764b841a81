// A line through the world, [x0, y0, x1, y1, …], that is travelled by distance.
import { clamp01 } from './clamp.ts'

export interface Point {
  x: number
  y: number
}

export interface Pose extends Point {
  a: number
}

/** A line with the length up to each of its points. */
interface MeasuredLine {
  pts: number[]
  cum: number[]
}

export interface Route extends MeasuredLine {
  /** Its length; 1 when it has none, so that shares stay numbers. */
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

/** How far along a line a place on it lies, in the segment that begins at `pts[i]`. */
export const distanceAlong = ({ pts, cum }: MeasuredLine, { x, y, i }: Point & { i: number }) =>
  cum[i / 2] + Math.hypot(x - pts[i], y - pts[i + 1])
