// Lanes and sidewalks run beside a street's middle line, and round its bends without a gap.

import { clamp01 } from '../../basics/clamp.ts'
import { segmentEndAt } from '../../basics/route.ts'
import type { TileRoad } from '../../world/tileTypes.ts'

/** The answer, good until the next question. */
const place = { x: 0, y: 0, ang: 0 }

/** In a hairpin the line would otherwise run off to the side. */
const SHARPEST = 0.5

/** That far along the street and to its right, and the street's direction there. */
export function besideStreet({ pts, cum }: Pick<TileRoad, 'pts' | 'cum'>, s: number, right: number): Readonly<typeof place> {
  const n = segmentEndAt(cum, s)
  const at = 2 * n
  const length = cum[n] - cum[n - 1] || 1
  const share = clamp01((s - cum[n - 1]) / length)
  const ux = (pts[at] - pts[at - 2]) / length
  const uy = (pts[at + 1] - pts[at - 1]) / length
  // At a corner the line lies on the bisector of both directions, which is longer than the normal.
  let backX = -uy
  let backY = ux
  if (n > 1) {
    const before = cum[n - 1] - cum[n - 2] || 1
    const vx = (pts[at - 2] - pts[at - 4]) / before
    const vy = (pts[at - 1] - pts[at - 3]) / before
    const stretch = Math.max(SHARPEST, 1 + ux * vx + uy * vy)
    backX = (-uy - vy) / stretch
    backY = (ux + vx) / stretch
  }
  let nextX = -uy
  let nextY = ux
  if (n < cum.length - 1) {
    const after = cum[n + 1] - cum[n] || 1
    const vx = (pts[at + 2] - pts[at]) / after
    const vy = (pts[at + 3] - pts[at + 1]) / after
    const stretch = Math.max(SHARPEST, 1 + ux * vx + uy * vy)
    nextX = (-uy - vy) / stretch
    nextY = (ux + vx) / stretch
  }
  place.x = pts[at - 2] + ux * length * share + right * (backX + (nextX - backX) * share)
  place.y = pts[at - 1] + uy * length * share + right * (backY + (nextY - backY) * share)
  place.ang = Math.atan2(uy, ux)
  return place
}
