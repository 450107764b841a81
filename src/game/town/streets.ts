// Which streets vehicles take, in which lane, and where they can go on.
import { shortestTurn } from '../../basics/angle.ts'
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

const WIDEST_STREET = 100
/** So far apart lie the carriageways of one avenue at most. */
const AVENUE_WIDTH = 160

export const roadsAround = ({ x, y }: Point, reach: number) =>
  townLines(world.visibleTiles(x - reach, y - reach, x + reach, y + reach)).roads

/** Avenues have a carriageway for each direction, drawn the opposite way. The other one lies to the left of whoever drives right. */
export function isWrongWay({ road, s, dir }: Way): boolean {
  if (!road.name) return false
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
    return across * dir > 0
  }
  return false
}

const roadEnd = ({ pts }: TileRoad, first: boolean): Point =>
  first ? { x: pts[0], y: pts[1] } : { x: pts[pts.length - 2], y: pts[pts.length - 1] }

const near = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y) <= ROAD_JOIN_TOLERANCE

export const headingAt = ({ road, s, dir }: Way) => pointAlong(road, s).a + (dir > 0 ? 0 : Math.PI)

/** Far enough from a junction to tell where a street leads. */
const INTO_STREET = 60
/** Nobody turns as sharply while there is another way on. */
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
  const leadsOn = (way: Way) =>
    Math.abs(shortestTurn(headingAt(way) - heading)) < HAIRPIN && !isWrongWay({ ...way, s: way.s + way.dir * INTO_STREET })
  const open = ends.filter(leadsOn)
  // Many a street ends on the middle of an avenue, or at its edge.
  return open.length ? open : middles.filter(leadsOn)
}

function touches({ pts, aabb, w }: TileRoad, { x, y }: Point) {
  const reach = w / 2
  if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach) return false
  return nearestOnPolyline(pts, x, y).d <= reach
}
