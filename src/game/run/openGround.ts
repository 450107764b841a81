// The ground on which a land vehicle can drive, and whether it gets straight from one place to another.
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { pointInFlatRing } from '../../world/polygon.ts'
import { BARRIER_CLEARANCE, CLEARANCE, rideRadius } from '../data/reach.ts'
import { handlings } from '../drive/handling.ts'
import { state } from '../state.ts'

export const isWall = (x: number, y: number) => handlings.land.blocked[world.surfaceAt(x, y)]

/** Whether a ride or a building stops vehicles on open ground. There are none on streets, where this slow test can be left out. */
function isObstructed(x: number, y: number) {
  for (const ride of world.ATTRACTIONS) if ((x - ride.x) ** 2 + (y - ride.y) ** 2 < (rideRadius(ride) + CLEARANCE) ** 2) return true
  for (const { aabb, ghost, pts } of world.buildingsNear(x, y)) {
    if (!ghost && x > aabb.x0 && x < aabb.x1 && y > aabb.y0 && y < aabb.y1 && pointInFlatRing(x, y, pts)) return true
  }
  return false
}

/** The px that a closed district's line counts as thick: a square of the way field, or the search would step over it. */
const LINE_PX = 16

/** Whether a closed district stops vehicles. A line stops them a little before they reach it. */
function isBarred(x: number, y: number) {
  for (const wall of state.barriers) {
    if (wall.mvp) {
      if (x > wall.x0 && x < wall.x1 && y > wall.y0 && y < wall.y1) return true
    } else if (x > wall.x - BARRIER_CLEARANCE && x <= wall.x - BARRIER_CLEARANCE + LINE_PX) return true
  }
  return false
}

/** Whether a vehicle can be at a place. Ground that isn't loaded counts as sea. */
export function isOpen(x: number, y: number) {
  if (isBarred(x, y)) return false
  const surface = world.surfaceAt(x, y)
  return surface === Surface.ROAD || surface === Surface.BRIDGE || !(handlings.land.blocked[surface] || isObstructed(x, y))
}

/** Half the width that a vehicle needs. It isn't tested within BESIDE px of both ends, since a vehicle may be at a kerb there. */
const HALF_WIDTH = 6
const BESIDE = 14

/** Whether a vehicle can drive straight from one place to another. It's tested every 4 px, since no wall is thinner. */
export function isInSight(from: Point, to: Point) {
  const away = Math.hypot(to.x - from.x, to.y - from.y)
  const ux = (to.x - from.x) / away
  const uy = (to.y - from.y) / away
  for (let at = 4; at < away; at += 4) {
    const x = from.x + ux * at
    const y = from.y + uy * at
    if (!isOpen(x, y)) return false
    if (at < BESIDE || at > away - BESIDE) continue
    if (isWall(x - uy * HALF_WIDTH, y + ux * HALF_WIDTH) || isWall(x + uy * HALF_WIDTH, y - ux * HALF_WIDTH)) return false
  }
  return true
}

/** Whether a wall stands between a place and the next square, which lies (dx, dy) px away. */
export const isWallBetween = (x: number, y: number, dx: number, dy: number) =>
  isWall(x + dx / 4, y + dy / 4) || isWall(x + dx / 2, y + dy / 2) || isWall(x + (3 * dx) / 4, y + (3 * dy) / 4)
