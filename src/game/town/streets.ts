// Which streets vehicles take, in which lane, and where they can go on.
import { shortestTurn } from '../../basics/angle.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { distanceAlong, type Point, pointAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { RoadRules } from '../../world/enums.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { lineKey, townLines } from '../../world/townLines.ts'
import type { Way } from '../figures.ts'

/** On narrower streets nobody could pass. */
const NARROWEST = 30
/** Ends this close to each other meet. */
const ROAD_JOIN_TOLERANCE = 3

export const isMain = ({ cls }: TileRoad) => RoadRules.TRAFFIC_MAIN.includes(cls)
export const isDrivable = ({ cls, w }: TileRoad) => cls !== 'pedestrian' && w >= NARROWEST

/** How far right of the street's middle vehicles drive. */
export const laneOf = ({ w }: TileRoad) => w / 4

export const WIDEST_STREET = 100
/** So far apart lie the carriageways of one avenue at most. */
const AVENUE_WIDTH = 160

export const roadsAround = ({ x, y }: Point, reach: number) =>
  townLines(world.visibleTiles(x - reach, y - reach, x + reach, y + reach)).roads

const isRamp = ({ cls }: TileRoad) => cls.endsWith('_link')

/** What lies beside a road, seen along its points: 1 right, -1 left, 0 without any. */
type Side = number

/** Avenues have a carriageway for each direction, drawn the opposite way. */
function otherCarriageway({ road, s }: Way): Side {
  if (!road.name) return 0
  const here = pointAlong(road, s)
  const cos = Math.cos(here.a)
  const sin = Math.sin(here.a)
  for (const other of roadsAround(here, AVENUE_WIDTH)) {
    if (other.name !== road.name || other.cls !== road.cls) continue
    const { x, y, d, i } = nearestOnPolyline(other.pts, here.x, here.y)
    if (d < ROAD_JOIN_TOLERANCE || d > AVENUE_WIDTH) continue
    const dx = other.pts[i + 2] - other.pts[i]
    const dy = other.pts[i + 3] - other.pts[i + 1]
    const across = (y - here.y) * cos - (x - here.x) * sin
    if (dx * cos + dy * sin > -0.9 * Math.hypot(dx, dy) || Math.abs(across) < 0.9 * d) continue
    return Math.sign(across)
  }
  return 0
}

/** The main road whose asphalt a ramp shares. */
const mainRoadBeside = oncePer(
  (ramp: TileRoad): Side => {
    const here = pointAlong(ramp, ramp.len / 2)
    let nearest = Number.POSITIVE_INFINITY
    let side = 0
    for (const road of roadsAround(here, WIDEST_STREET)) {
      if (!isMain(road) || isRamp(road)) continue
      const { x, y, d } = nearestOnPolyline(road.pts, here.x, here.y)
      if (d >= nearest || d > (ramp.w + road.w) / 2) continue
      nearest = d
      side = Math.sign((y - here.y) * Math.cos(here.a) - (x - here.x) * Math.sin(here.a))
    }
    return side
  },
  () => world.changes,
)

/** Whoever drives right has the other carriageway on their left, and on a ramp the main road. */
export function isWrongWay(way: Way): boolean {
  const { road, dir } = way
  return dir === (otherCarriageway(way) || (isRamp(road) ? mainRoadBeside(road) : 0))
}

const roadEnd = ({ pts }: TileRoad, first: boolean): Point =>
  first ? { x: pts[0], y: pts[1] } : { x: pts[pts.length - 2], y: pts[pts.length - 1] }

const near = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y) <= ROAD_JOIN_TOLERANCE

export const headingAt = ({ road, s, dir }: Way) => pointAlong(road, s).a + (dir > 0 ? 0 : Math.PI)

/** Far enough from a junction to tell where a street leads. */
const INTO_STREET = 60
/** Nobody turns as sharply while there is another way on, nor as sharply as a hairpin at all. */
const SHARP_TURN = 2
const HAIRPIN = 2.6

/** The streets that lead on from the end towards which somebody drives. */
export function waysOn({ road, dir }: Pick<Way, 'road' | 'dir'>): Way[] {
  const end = roadEnd(road, dir < 0)
  const here = lineKey(road)
  const heading = headingAt({ road, dir, s: dir > 0 ? road.len : 0 })
  const ends: Way[] = []
  const middles: Way[] = []
  for (const other of roadsAround(end, WIDEST_STREET / 2)) {
    if (!isDrivable(other) || !touches(other, end) || lineKey(other) === here) continue
    if (near(roadEnd(other, true), end)) ends.push({ road: other, dir: 1, s: 0 })
    else if (near(roadEnd(other, false), end)) ends.push({ road: other, dir: -1, s: other.len })
    else {
      const s = distanceAlong(other, nearestOnPolyline(other.pts, end.x, end.y))
      middles.push({ road: other, dir: 1, s }, { road: other, dir: -1, s })
    }
  }
  const open = (ways: Way[], sharpest: number) =>
    ways.filter(
      (way) => Math.abs(shortestTurn(headingAt(way) - heading)) < sharpest && !isWrongWay({ ...way, s: way.s + way.dir * INTO_STREET }),
    )
  const onward = open(ends, SHARP_TURN)
  if (onward.length) return onward
  // Many a street ends on the middle of an avenue, or at its edge.
  const across = open(middles, HAIRPIN)
  return across.length ? across : open(ends, HAIRPIN)
}

function touches({ pts, aabb, w }: TileRoad, { x, y }: Point) {
  const reach = w / 2
  if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach) return false
  return nearestOnPolyline(pts, x, y).d <= reach
}
