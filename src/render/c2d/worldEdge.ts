// Hides the world's edge: land, woods and streets are drawn on beyond it, at a right angle to it.
import { clamp } from '../../basics/clamp.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { lengthsAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { Box, FlatPoints, Rail, TileRoad } from '../../world/tileTypes.ts'
import { boundsOfPoints } from './shapes.ts'

/** Points on the world's edge are moved outward by this many px, farther than anybody can see. */
const OUTLOOK_PX = 600
/** Outlines may miss the edge by this many px, since some of their points were left out. */
const NEAR_PX = 8

const [WEST, EAST, NORTH, SOUTH] = [1, 2, 4, 8]

/** The sides of the world at which a place lies, one bit for each. */
const sidesAt = (x: number, y: number) =>
  (x <= NEAR_PX ? WEST : x >= world.W - NEAR_PX ? EAST : 0) | (y <= NEAR_PX ? NORTH : y >= world.H - NEAR_PX ? SOUTH : 0)

/** Moves places at the edge, and beyond it, out of sight. */
const outX = (x: number) => (x <= NEAR_PX ? -OUTLOOK_PX : x >= world.W - NEAR_PX ? world.W + OUTLOOK_PX : x)
const outY = (y: number) => (y <= NEAR_PX ? -OUTLOOK_PX : y >= world.H - NEAR_PX ? world.H + OUTLOOK_PX : y)

/** Moves the parts of a ring that run along the world's edge out of sight. The rest stays the same. */
export function ringBeyond(pts: FlatPoints): FlatPoints {
  const sides = Array.from({ length: pts.length / 2 }, (_, i) => sidesAt(pts[2 * i], pts[2 * i + 1]))
  if (!sides.some(Boolean)) return pts
  return sides.flatMap((side, i) => {
    const [x, y] = [pts[2 * i], pts[2 * i + 1]]
    const comesAlong = side & sides[(i || sides.length) - 1]
    const goesAlong = side & sides[(i + 1) % sides.length]
    if (!comesAlong && !goesAlong) return [x, y]
    return [...(comesAlong ? [] : [x, y]), outX(x), outY(y), ...(goesAlong ? [] : [x, y])]
  })
}

export const boxBeyond = ({ x0, y0, x1, y1 }: Box): Box => ({ x0: outX(x0), y0: outY(y0), x1: outX(x1), y1: outY(y1) })

/** The nearest x in the world. Places beyond the edge look like the ground there. */
export const insideX = (x: number) => clamp(x, 0, world.W - 1)
export const insideY = (y: number) => clamp(y, 0, world.H - 1)

/** For each end of a line at the world's edge, a line that leads on out of sight. */
const waysOut = (pts: FlatPoints): FlatPoints[] =>
  [pts.slice(0, 2), pts.slice(-2)].filter(([x, y]) => sidesAt(x, y)).map(([x, y]) => [x, y, outX(x), outY(y)])

const waysOn = ({ cls, w, bridge, barro, gravel, elev, pts }: TileRoad): TileRoad[] =>
  waysOut(pts).map((on) => {
    const cum = lengthsAlong(on)
    return { cls, w, bridge, barro, gravel, elev, pts: on, cum, len: cum[1], aabb: boundsOfPoints(on) }
  })

export const streetsBeyond = oncePer((roads: readonly TileRoad[]) => roads.flatMap(waysOn))

/** All streets with their pieces beyond the edge, in the given order. */
export const streetsInSight = oncePer((roads: readonly TileRoad[]) => roads.flatMap((road) => [road, ...waysOn(road)]))

export const railsInSight = oncePer((rails: readonly Rail[]) =>
  rails.flatMap((rail) => [rail, ...waysOut(rail.pts).map((pts) => ({ pts }))]),
)
