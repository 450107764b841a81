// Walkers, who stay on the sidewalks of one street and cross it now and then.
import { anyOf, chance, eitherWay } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { npcSpeed } from '../data/npcTypes.ts'
import { type Pedestrian, pedestrians, type StreetWalk, type TrafficCar, traffic } from '../figures.ts'
import { besideStreet } from './beside.ts'
import { newPerson } from './person.ts'
import { anyPlaceOn, streetSpawnRadius, streetsAround, toAnchor } from './surroundings.ts'
import { isFreeOfCars } from './traffic.ts'
import { CLEAR_PX, isOnTrack, isTrainComing, isTrainNear } from './trains.ts'

const SHORTEST_STREET = 80
/** The share of the way across a street that a walker does in a second. */
const CROSSING_PACE = 0.72
const CROSSES_PER_FRAME = 0.0016
/** Walkers turn back at least this many px before the street's end. */
const END_MARGIN = 10

/** The least distance to the next walker for newcomers, so that they don't crowd on lonely country roads. */
const APART_PX = 60

const streets = streetsAround(({ cls, len }) => cls !== 'bridge' && len >= SHORTEST_STREET)

export const walkAlong = (road: TileRoad, s: number, side: number, baseOff: number): StreetWalk => ({
  ...{ road, s, side, baseOff, off: side * baseOff },
  ...{ crossing: false, crossPhase: 0, shutIn: false, waits: false, onStreet: false },
})

export function spawnPedestrian(): Pedestrian | undefined {
  const road = anyOf(streets())
  if (!road) return
  const s = anyPlaceOn(road)
  if (pedestrians.some(({ moves, where }) => moves === 'walk' && where.road === road && Math.abs(where.s - s) < APART_PX)) return
  const baseOff = road.w / 2 + Math.max(4, world.ACERA_PX / 2)
  const first = eitherWay()
  for (const side of [first, -first]) {
    const { x, y, ang } = besideStreet(road, s, side * baseOff)
    const place = { x, y }
    if (world.surfaceAt(x, y) !== Surface.ACERA || isOnTrack(x, y)) continue
    if (toAnchor(place) > streetSpawnRadius) return
    return newPerson('walk', walkAlong(road, s, side, baseOff), { ...place, ang, v: eitherWay() * npcSpeed('walker') })
  }
}

/** Walkers only enter this ground to cross it. */
const carriageways: readonly Surface[] = [Surface.ROAD, Surface.BRIDGE, Surface.BARRO, Surface.GRAVEL, Surface.WATER]

function isSidewalk(road: TileRoad, s: number, off: number) {
  const { x, y } = besideStreet(road, s, off)
  return !carriageways.includes(world.surfaceAt(x, y)) && !isOnTrack(x, y)
}

/** Walkers let vehicles pass that are nearer than this. */
const SAFE_PX = 120

/** Starts to cross the street, if there is a sidewalk on the other side. */
export function crossStreet(walker: Pedestrian<'walk'>) {
  const { where: walk } = walker
  const { road, s, baseOff } = walk
  if (walk.crossing || isTrainNear(walker) || !isSidewalk(road, s, baseOff) || !isSidewalk(road, s, -baseOff)) return
  walk.crossing = walk.onStreet = true
  walk.crossPhase = 0
  walk.shutIn = false
}

const LOOK_AHEAD = 6
const LOOK_PX = 8
const WIDEST_MOUTH = 120
/** The longest way across a track, which may be crossed at a slant. Longer ones would lead along the track. */
const WIDEST_TRACK = 40

/** Whether the sidewalk goes on, at once or beyond the mouth of a side street. */
function sidewalkLeadsOn({ v, where }: Pedestrian<'walk'>, from = LOOK_AHEAD): boolean {
  const { road, s, off } = where
  let track = 0
  for (let far = from; far < from + WIDEST_MOUTH; far += LOOK_PX) {
    const at = v < 0 ? s - far : s + far
    if (at < END_MARGIN || at > road.len - END_MARGIN) return false
    if (isSidewalk(road, at, off)) {
      where.onStreet = far > from
      return true
    }
    const { x, y } = besideStreet(road, at, off)
    if (isOnTrack(x, y)) track += LOOK_PX
    if (track > WIDEST_TRACK) return false
  }
  return false
}

/** On shorter pieces of sidewalk walkers don't walk to and fro. */
const SHORTEST_WALK = 20

const RUNS = 3

const CAR_SECONDS = 2
const CAR_BERTH = 5
/** No car that is farther away matters. */
const CAR_SIGHT = 140

function isInWayOf({ x: carX, y: carY, ang, v, w, h }: TrafficCar, x: number, y: number): boolean {
  const cos = Math.cos(ang)
  const sin = Math.sin(ang)
  const along = (x - carX) * cos + (y - carY) * sin
  const across = (y - carY) * cos - (x - carX) * sin
  const reach = w / 2 + CAR_BERTH
  return Math.abs(across) < h / 2 + CAR_BERTH && along > -reach && along < reach + v * CAR_SECONDS
}

/** Whether the walker's next steps lead into a car, or before one that is about to come by. */
function meetsCar({ x, y, ang, where }: Pedestrian<'walk'>): boolean {
  for (let i = 0; i < traffic.length; i++) {
    const car = traffic[i]
    if (Math.abs(car.x - x) > CAR_SIGHT || Math.abs(car.y - y) > CAR_SIGHT) continue
    // On the street a walker squeezes past a car that stands: its driver may be waiting for the walker.
    if (where.onStreet && car.v < 1) continue
    // A walker who is in the way already goes on, and the driver brakes.
    if (isInWayOf(car, x + Math.cos(ang) * LOOK_AHEAD, y + Math.sin(ang) * LOOK_AHEAD) && !isInWayOf(car, x, y)) return true
  }
  return false
}

/** The share of steps in which walkers on a sidewalk look ahead, for its end and for cars. A look reaches many steps far. */
const LOOKS_ON_SIDEWALK = 0.5

/** The chance that a walker whom a car keeps waiting turns back, per sixtieth of a second. */
const TURNS_BACK_PER_FRAME = 0.005

/** The factor on a walker's speed: 0 before a track while a train is coming, and more than 1 on the track. */
function haste({ x, y, v, where: { road, s, off } }: Pedestrian<'walk'>): number {
  if (isOnTrack(x, y)) return RUNS
  const next = besideStreet(road, s + Math.sign(v) * LOOK_AHEAD, off)
  return isTrainComing(next.x, next.y, CLEAR_PX) ? 0 : 1
}

/** Moves a walker along the sidewalk, which on the outside of a bend is longer than the street. */
function walkOn(walker: Pedestrian<'walk'>, step: number) {
  const { where: walk } = walker
  const { x, y, ang } = besideStreet(walk.road, walk.s + step, walk.off)
  const dx = x - walker.x
  const dy = y - walker.y
  const share = Math.min(1, Math.abs(step) / (Math.hypot(dx, dy) || 1))
  walk.s += step * share
  walker.x += dx * share
  walker.y += dy * share
  walker.ang = step < 0 ? ang + Math.PI : ang
}

/** Moves a walker straight over the street. */
function cross(walker: Pedestrian<'walk'>, dt: number) {
  const { where: walk } = walker
  walk.crossPhase += CROSSING_PACE * dt
  const share = Math.min(1, walk.crossPhase)
  walk.off = walk.side * walk.baseOff * (1 - 2 * share)
  const { x, y, ang } = besideStreet(walk.road, walk.s, walk.off)
  walker.x = x
  walker.y = y
  walker.ang = ang - (walk.side * Math.PI) / 2
  if (share < 1) return
  walk.crossing = false
  walk.side = -walk.side
}

function turnBack(walker: Pedestrian<'walk'>) {
  walker.v = -walker.v
  walker.ang += Math.PI
}

export function stepPedestrian(walker: Pedestrian<'walk'>, dt: number) {
  const { where: walk } = walker
  if (!walk.crossing && chance(CROSSES_PER_FRAME, dt) && isFreeOfCars(walker, SAFE_PX)) crossStreet(walker)
  const pace = !walk.crossing && isTrainNear(walker) ? haste(walker) : 1
  const looks = walk.onStreet || walk.waits || Math.random() <= LOOKS_ON_SIDEWALK
  walk.waits = !pace || (looks && meetsCar(walker))
  if (walk.shutIn || walk.waits) {
    walker.ph += 2 * dt
    if (!walk.crossing && pace && chance(TURNS_BACK_PER_FRAME, dt)) turnBack(walker)
    return
  }
  walker.ph += 6 * dt
  if (walk.crossing) cross(walker, dt)
  else if (!looks || sidewalkLeadsOn(walker)) walkOn(walker, walker.v * pace * dt)
  else {
    turnBack(walker)
    walk.shutIn = !sidewalkLeadsOn(walker, SHORTEST_WALK)
  }
}
