// Places signs, stops and benches. The atlas names the streets, and their course decides the place and direction of each sign.
import { Surface } from '../../../src/world/enums.ts'
import type { Sign } from '../../../src/world/manifestTypes.ts'
import { type Atlas, type AtlasRoad, isStreet, type SignRow } from '../atlas/read.ts'
import { AtlasError } from '../atlas/tables.ts'
import { beside, every, lineLength, type Step, walk } from '../ground/lines.ts'
import { type Ground, groundAt } from '../ground/raster.ts'
import { type PlacePost, postsBesideTracks } from './posts.ts'
import { nearestStreet } from './streets.ts'

const SAMPLE_PX = 4
/** Two streets meet if they come within this many px of each other. */
const MEETS_PX = 30
const SIDEWALK_PX = 12
const BEYOND_KERB_PX = 6
const STOP_BEYOND_KERB_PX = 8
const BENCH_FROM_EDGE_PX = 12
const PROMENADE_PX = 400

const thousandths = (value: number) => Math.round(value * 1000) / 1000
const heading = ({ dx, dy }: Step) => thousandths(Math.atan2(dy, dx))
const back = (step: Step): Step => ({ ...step, dx: -step.dx, dy: -step.dy })

/** The last places of a street before another's sidewalk, in the direction of travel. There are two if it crosses the other. */
function mouths({ at: origin }: SignRow, street: AtlasRoad, other: AtlasRoad): Step[] {
  const length = lineLength(street.pts)
  let nearest = Infinity
  let at = 0
  for (const [i, { x, y }] of walk(street.pts, every(SAMPLE_PX, length)).entries()) {
    const { distance } = nearestStreet([other], x, y)!
    if (distance < nearest) [nearest, at] = [distance, i * SAMPLE_PX]
  }
  if (nearest > MEETS_PX) throw new AtlasError(origin, `"${street.id}" doesn't meet "${other.id}"`)
  const before = other.w / 2 + SIDEWALK_PX + SAMPLE_PX
  return [
    ...(at > before ? walk(street.pts, [at - before]) : []),
    ...(at + before < length ? walk(street.pts, [at + before]).map(back) : []),
  ]
}

const pairs = (pts: number[]) => Array.from({ length: pts.length / 2 }, (_, i) => [pts[i * 2], pts[i * 2 + 1]])

/** A bench at the promenade's edge, if the water lies beyond it. */
function bench(ground: Ground, place: Step): Sign[] {
  let edge = 0
  for (let off = 0; off < PROMENADE_PX; off += SAMPLE_PX) {
    const surface = groundAt(ground, ...beside(place, off))
    if (surface === Surface.MALECON) edge = off
    else if (surface === Surface.BEACH || surface === Surface.WATER) {
      if (!edge) return []
      const [x, y] = beside(place, edge - BENCH_FROM_EDGE_PX).map(Math.round)
      return [{ x, y, kind: 'banca', ang: thousandths(Math.atan2(place.dx, -place.dy)) }]
    }
  }
  return []
}

const kinds: Record<SignRow['kind'], (row: SignRow, placePost: PlacePost, roads: AtlasRoad[], ground: Ground) => Sign[]> = {
  alto: (row, placePost) =>
    row.streets.flatMap((street) =>
      row.to.flatMap((other) =>
        mouths(row, street, other).map((mouth) => {
          const [x, y] = placePost(mouth, street.w / 2 + BEYOND_KERB_PX)
          return { x, y, kind: 'alto', ang: heading(mouth) }
        }),
      ),
    ),
  bus: ({ pts }, placePost, roads) =>
    pairs(pts).flatMap(([px, py]) => {
      const spot = nearestStreet(roads, px, py)
      if (!spot) return []
      const { road, x, y, ang } = spot
      const along = { x, y, dx: Math.cos(ang), dy: Math.sin(ang) }
      const side = (py - y) * along.dx - (px - x) * along.dy < 0 ? -1 : 1
      const [stopX, stopY] = placePost(along, side * (road.w / 2 + STOP_BEYOND_KERB_PX))
      return { x: stopX, y: stopY, kind: 'bus', ang: thousandths(ang), side, hw: road.w / 2 }
    }),
  crossing: ({ pts }) => pairs(pts).map(([x, y]) => ({ x, y, kind: 'crossing', ang: 0 })),
  semaforo: (row, placePost) =>
    row.streets.flatMap((street) =>
      row.to.map((other) => {
        const [mouth] = mouths(row, street, other)
        if (!mouth) throw new AtlasError(row.at, `"${street.id}" has no room for a light before "${other.id}"`)
        const [x, y] = placePost(mouth, street.w / 2 + BEYOND_KERB_PX)
        return { x, y, kind: 'semaforo', ang: heading(mouth), side: 1, hw: street.w / 2 }
      }),
    ),
  tope: ({ pts }) => pairs(pts).map(([x, y]) => ({ x, y, kind: 'tope', ang: 0 })),
  banca: ({ pts, step }, _placePost, _roads, ground) => walk(pts, every(step, lineLength(pts))).flatMap((place) => bench(ground, place)),
}

export function placeSigns({ signs, roads, rails }: Atlas, ground: Ground): Sign[] {
  const placePost = postsBesideTracks(rails, ground)
  const streets = roads.filter(isStreet)
  return Object.entries(kinds).flatMap(([kind, place]) =>
    signs.filter((row) => row.kind === kind).flatMap((row) => place(row, placePost, streets, ground)),
  )
}
