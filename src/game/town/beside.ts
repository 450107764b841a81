// Places beside a street's middle line, for lanes and sidewalks. They follow the street's bends without gaps.
import { clamp01 } from '../../basics/clamp.ts'
import { segmentEndAt } from '../../basics/route.ts'
import type { TileRoad } from '../../world/tileTypes.ts'

/** The result of `besideStreet`. The next call overwrites it. */
const place = { x: 0, y: 0, ang: 0 }

/** The vector that leads one px to the side. The next call overwrites it. */
const side = { x: 0, y: 0 }

/** Limits the vector's length, or in a hairpin the line would run far off to the side. */
const SHARPEST = 0.5

type Street = Pick<TileRoad, 'pts' | 'cum'>

/** The vector at a corner. It lies between the normals of both segments and is longer. At the street's ends it's the normal. */
function sideAtCorner({ pts, cum }: Street, ux: number, uy: number, neighbour: number) {
  side.x = -uy
  side.y = ux
  if (neighbour < 1 || neighbour >= cum.length) return side
  const at = 2 * neighbour
  const length = cum[neighbour] - cum[neighbour - 1] || 1
  const vx = (pts[at] - pts[at - 2]) / length
  const vy = (pts[at + 1] - pts[at - 1]) / length
  const stretch = Math.max(SHARPEST, 1 + ux * vx + uy * vy)
  side.x = (-uy - vy) / stretch
  side.y = (ux + vx) / stretch
  return side
}

/** The place `s` px along the street and `right` px to its right, and the street's direction there. */
export function besideStreet(street: Street, s: number, right: number): Readonly<typeof place> {
  const { pts, cum } = street
  const n = segmentEndAt(cum, s)
  const at = 2 * n
  const length = cum[n] - cum[n - 1] || 1
  const share = clamp01((s - cum[n - 1]) / length)
  const ux = (pts[at] - pts[at - 2]) / length
  const uy = (pts[at + 1] - pts[at - 1]) / length
  const { x: backX, y: backY } = sideAtCorner(street, ux, uy, n - 1)
  const { x: nextX, y: nextY } = sideAtCorner(street, ux, uy, n + 1)
  place.x = pts[at - 2] + ux * length * share + right * (backX + (nextX - backX) * share)
  place.y = pts[at - 1] + uy * length * share + right * (backY + (nextY - backY) * share)
  place.ang = Math.atan2(uy, ux)
  return place
}
