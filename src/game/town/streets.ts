// The streets for the town's vehicles: their lanes, their directions, and the ways on at their ends.
import { shortestTurn } from '../../basics/angle.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { distanceAlong, type Point, pointAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { RoadRules } from '../../world/enums.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { lineKey, townLines } from '../../world/townLines.ts'
import type { Way } from '../figures.ts'

/** The least width of a street for vehicles. On narrower ones they couldn't pass each other. */
const NARROWEST = 30
/** Two ends within this many px meet. */
const ROAD_JOIN_TOLERANCE = 3

export const isMain = ({ cls }: TileRoad) => RoadRules.TRAFFIC_MAIN.includes(cls)
export const isDrivable = ({ cls, w }: TileRoad) => cls !== 'pedestrian' && w >= NARROWEST

/** The px from the street's middle to the middle of the right lane. */
export const laneOf = ({ w }: TileRoad) => w / 4

export const WIDEST_STREET = 100
/** The greatest distance between the two carriageways of an avenue. */
const AVENUE_WIDTH = 160

export const roadsAround = ({ x, y }: Point, reach: number) =>
  townLines(world.visibleTiles(x - reach, y - reach, x + reach, y + reach)).roads

const isRamp = ({ cls }: TileRoad) => cls.endsWith('_link')

/** The side of a road on which something lies, seen along its points: 1 is right, -1 left, 0 neither. */
type Side = number

/** The side on which an avenue's other carriageway lies. It has the same name, and its points run the other way. */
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

/** The side on which a ramp's main road lies, whose asphalt it shares. */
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

/** Whether the way leads against the traffic. The other carriageway, or a ramp's main road, has to be on the driver's left. */
export function isWrongWay(way: Way): boolean {
  const { road, dir } = way
  return dir === (otherCarriageway(way) || (isRamp(road) ? mainRoadBeside(road) : 0))
}

const roadEnd = ({ pts }: TileRoad, first: boolean): Point =>
  first ? { x: pts[0], y: pts[1] } : { x: pts[pts.length - 2], y: pts[pts.length - 1] }

const near = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y) <= ROAD_JOIN_TOLERANCE

export const headingAt = ({ road, s, dir }: Way) => pointAlong(road, s).a + (dir > 0 ? 0 : Math.PI)

/** At this many px from a junction a street's direction is clear. */
const INTO_STREET = 60
/** Drivers take turns this sharp, in radians, only if there is no other way on, and never one as sharp as HAIRPIN. */
const SHARP_TURN = 2
const HAIRPIN = 2.6

/** The ways on from the end of the road toward which a driver is heading. */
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
  // Some streets end at the middle or the edge of an avenue.
  const across = open(middles, HAIRPIN)
  return across.length ? across : open(ends, HAIRPIN)
}

function touches({ pts, aabb, w }: TileRoad, { x, y }: Point) {
  const reach = w / 2
  if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach) return false
  return nearestOnPolyline(pts, x, y).d <= reach
}
