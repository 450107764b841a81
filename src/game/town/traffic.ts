// Cars, trucks and buses. They keep to the right, turn off where a street ends at others, and turn round at dead ends.
import { shortestTurn } from '../../basics/angle.ts'
import { anyOf, eitherWay, randomIn } from '../../basics/chance.ts'
import { clamp } from '../../basics/clamp.ts'
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { RoadRules } from '../../world/enums.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { distanceAlong, lineKey, pointAlongRoad, townLines } from '../../world/townLines.ts'
import { busFloor } from '../data/npcTypes.ts'
import { type TrafficCar, type Turn, traffic, type Way } from '../figures.ts'
import { anyPlaceOn, populationAnchor, streetSpawnRadius, streetsAround, toAnchor } from './surroundings.ts'

export const TRAFFIC_COLORS = ['#9bc4d4', '#f4d77a', '#e85d75', '#6fbf99', '#caa089', '#fff', '#3a3a48', '#f08a5d']
const BUS_COLOR = '#e0762e'

const bodies = {
  car: { w: 23, h: 12 },
  mainCar: { w: 27, h: 13 },
  truck: { w: 33, h: 13 },
  bus: { w: 41, h: 14 },
}
const streetSpeed = [48, 76] as const
const mainSpeed = [70, 110] as const
const BUS_PACE = 0.85
const TRUCK_SHARE = 0.15

const SHORTEST_STREET = 140
/** Narrower streets have one lane for both ways. */
const TWO_LANES_FROM = 30
/** Ends this close to each other meet. */
const ROAD_JOIN_TOLERANCE = 3

const isMain = ({ cls }: TileRoad) => RoadRules.TRAFFIC_MAIN.includes(cls)
const isDrivable = ({ cls }: TileRoad) => cls !== 'pedestrian'
const laneOf = ({ w }: TileRoad) => (w >= TWO_LANES_FROM ? w / 4 : 0)

const streets = streetsAround((road) => isDrivable(road) && road.len >= SHORTEST_STREET)
const mainStreets = streetsAround((road) => isMain(road) && road.len >= SHORTEST_STREET)

function busesWanted() {
  let buses = 0
  for (const { kind } of traffic) if (kind === 'bus') buses++
  return buses < busFloor
}

/** While buses are missing, the next vehicle is one, if there is a main street for it. */
export function spawnTraffic(): TrafficCar | undefined {
  const bus = busesWanted()
  const road = (bus && anyOf(mainStreets())) || anyOf(streets())
  if (!road) return
  const main = isMain(road)
  const v = randomIn(main ? mainSpeed : streetSpeed)
  const car: TrafficCar = {
    road,
    s: anyPlaceOn(road),
    dir: eitherWay(),
    lane: laneOf(road),
    v,
    color: anyOf(TRAFFIC_COLORS)!,
    kind: 'car',
    ...(main ? bodies.mainCar : bodies.car),
    x: 0,
    y: 0,
    ang: 0,
  }
  if (main && bus) Object.assign(car, bodies.bus, { kind: 'bus', color: BUS_COLOR, v: v * BUS_PACE })
  else if (main && Math.random() < TRUCK_SHARE) Object.assign(car, bodies.truck, { kind: 'truck' })
  placeOnRoad(car)
  if (headsAway(car)) {
    car.dir = car.dir > 0 ? -1 : 1
    placeOnRoad(car)
  }
  if (toAnchor(car) <= streetSpawnRadius && world.groundKnown(car.x, car.y) && hasRoom(car)) return car
}

/** Between two that set out. */
const START_GAP = 60

const hasRoom = (car: Point) => !traffic.some(({ x, y }) => Math.hypot(x - car.x, y - car.y) < START_GAP)

/** Newcomers drive towards the player, who would see few of them otherwise. */
const headsAway = ({ x, y, ang }: TrafficCar) => (x - populationAnchor.x) * Math.cos(ang) + (y - populationAnchor.y) * Math.sin(ang) > 0

/** Puts it into its lane, right of the road's middle. */
export function placeOnRoad(car: TrafficCar) {
  const { x, y, ang } = pointAlongRoad(car.road!, car.s)
  car.ang = car.dir > 0 ? ang : ang + Math.PI
  car.x = x - Math.sin(car.ang) * car.lane
  car.y = y + Math.cos(car.ang) * car.lane
}

export function roadEnd({ pts }: TileRoad, first: boolean): Point {
  return first ? { x: pts[0], y: pts[1] } : { x: pts[pts.length - 2], y: pts[pts.length - 1] }
}

const near = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y) <= ROAD_JOIN_TOLERANCE

export function nextRoadFor({ road, dir, aim }: Pick<TrafficCar, 'road' | 'dir' | 'aim'>): Way | undefined {
  const end = roadEnd(road!, dir < 0)
  const { x, y } = end
  const here = lineKey(road!)
  const others = townLines(world.visibleTiles(x - 8, y - 8, x + 8, y + 8)).roads.filter(
    (other) => isDrivable(other) && touches(other, end) && lineKey(other) !== here,
  )
  const ways: Way[] = []
  for (const other of others) {
    if (near(roadEnd(other, true), end)) ways.push({ road: other, dir: 1, s: 0 })
    else if (near(roadEnd(other, false), end)) ways.push({ road: other, dir: -1, s: other.len })
  }
  // Many a street ends on the middle of an avenue.
  if (!ways.length) for (const other of others) ways.push(...bothWays(other, end))
  if (!aim) return anyOf(ways)
  const fromAim = ({ road, dir }: Way) => Math.hypot(roadEnd(road, dir < 0).x - aim.x, roadEnd(road, dir < 0).y - aim.y)
  return ways.length ? ways.reduce((best, way) => (fromAim(way) < fromAim(best) ? way : best)) : undefined
}

function touches({ pts, aabb }: TileRoad, { x, y }: Point) {
  const reach = ROAD_JOIN_TOLERANCE
  if (x < aabb.x0 - reach || x > aabb.x1 + reach || y < aabb.y0 - reach || y > aabb.y1 + reach) return false
  return nearestOnPolyline(pts, x, y).d <= reach
}

function bothWays(road: TileRoad, point: Point): Way[] {
  const s = distanceAlong(road, nearestOnPolyline(road.pts, point.x, point.y))
  return [
    { road, dir: 1, s },
    { road, dir: -1, s },
  ]
}

/** The way on is chosen this long before the road's end. */
const LOOK_AHEAD = 30

export function stepTraffic(car: TrafficCar, dt: number) {
  const { road } = car
  if (!road) {
    car.dead = true
    return
  }
  car.s += car.v * dt * car.dir
  const left = car.dir > 0 ? road.len - car.s : car.s
  if (left < LOOK_AHEAD) car.turn ??= chooseTurn(car)
  if (car.turn && left <= car.turn.early) leaveRoad(car, car.turn, left)
  else placeOnRoad(car)
  if (car.swing) swingIntoLane(car, dt)
}

const headingAt = ({ road, s, dir }: Way) => pointAlongRoad(road, s).ang + (dir > 0 ? 0 : Math.PI)

/** Right turns begin before the corner, where the near lane is. */
function chooseTurn(car: TrafficCar): Turn {
  const way = nextRoadFor(car)
  if (!way) return { early: 0, angle: Math.PI }
  const { dir, road } = car
  const angle = headingAt(way) - headingAt({ road: road!, dir, s: dir > 0 ? road!.len : 0 })
  return { way, angle, early: Math.max(0, laneOf(way.road) * Math.sin(angle)) }
}

function leaveRoad(car: TrafficCar, { way, angle }: Turn, left: number) {
  const { x, y, ang } = car
  if (way) {
    const { road, dir, s } = way
    const ahead = car.lane * Math.sin(angle) - left * Math.cos(angle)
    car.road = road
    car.dir = dir
    car.s = clamp(s + ahead * dir, 0, road.len)
    car.lane = laneOf(road)
    if (!isMain(road) && car.v > streetSpeed[1]) car.v = randomIn(streetSpeed)
  } else {
    car.s = car.dir > 0 ? car.road!.len : 0
    car.dir = car.dir > 0 ? -1 : 1
  }
  car.turn = undefined
  placeOnRoad(car)
  // Who turns right round does it to the left, where the other lane is.
  const turn = shortestTurn(ang - car.ang)
  car.swing = { x: x - car.x, y: y - car.y, ang: turn < -3.1 ? turn + 2 * Math.PI : turn }
}

/** Per second. */
const SWING_RATE = 5

/** Corners are driven round, not jumped: the old lane's pose fades into the new one's. */
function swingIntoLane(car: TrafficCar, dt: number) {
  const swing = car.swing!
  const left = Math.exp(-SWING_RATE * dt)
  swing.x *= left
  swing.y *= left
  swing.ang *= left
  car.x += swing.x
  car.y += swing.y
  car.ang += swing.ang
  if (Math.abs(swing.x) + Math.abs(swing.y) < 0.2 && Math.abs(swing.ang) < 0.01) car.swing = undefined
}
