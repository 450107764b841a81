// Cars, trucks and buses. They drive on the right, keep their distance, turn off at the end of a street, and turn round at dead
// ends.
import { anyOf, eitherWay, randomIn } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { busFloor, populationTargets } from '../data/npcTypes.ts'
import { type Driver, traffic, type Way } from '../figures.ts'
import { state } from '../state.ts'
import { bendInto, placeAhead, turnRound } from './bends.ts'
import { leadsToStop, stopsInUse } from './busStops.ts'
import { BRAKES, hasWaited, lookAhead, type Outlook } from './caution.ts'
import { chooseCourse, PASSING_SPEED } from './detours.ts'
import { changeoverSpeed, driveAside, noSidestep } from './sidestep.ts'
import { headingAt, isDrivable, isMain, isWrongWay, waysOn } from './streets.ts'
import { anyPlaceOn, streetSpawnRadius, streetsAround, toAnchor } from './surroundings.ts'
import { isTrainNear } from './trains.ts'

const TRAFFIC_COLORS = ['#9bc4d4', '#f4d77a', '#e85d75', '#6fbf99', '#caa089', '#fff', '#9aa3bb', '#f08a5d']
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
const STOPLESS_SHARE = 0.2

const SHORTEST_STREET = 140

const streets = streetsAround((road) => isDrivable(road) && road.len >= SHORTEST_STREET)
const mainStreets = streetsAround((road) => isMain(road) && road.len >= SHORTEST_STREET)

function busesMissing() {
  let missing = busFloor
  for (const { kind } of traffic) if (kind === 'bus') missing--
  return Math.max(0, missing)
}

/**
 * Makes a vehicle if one is missing. Near a bus stop, some places are kept for the buses that are missing. Cars set out before
 * them all the same: the buses' street may have no room for long.
 */
export function spawnTraffic(): Driver | undefined {
  const missing = stopsInUse().length ? busesMissing() : 0
  if (missing && Math.random() < 0.5) return setOut(anyOf(mainStreets()), true)
  return traffic.length + missing < populationTargets.traffic ? setOut(anyOf(streets())) : undefined
}

function setOut(road: TileRoad | undefined, asBus = false): Driver | undefined {
  if (!road) return
  const main = isMain(road)
  const cruise = randomIn(main ? mainSpeed : streetSpeed)
  const s = anyPlaceOn(road)
  const car: Driver = {
    ...{ road, s, dir: anyDirection(road, s), cruise, v: cruise, color: anyOf(TRAFFIC_COLORS)!, kind: 'car' },
    ...(main ? bodies.mainCar : bodies.car),
    ...{ x: 0, y: 0, ang: 0, bend: undefined, held: 0, looksIn: 0, ...noSidestep },
  }
  if (asBus) Object.assign(car, bodies.bus, { kind: 'bus', color: BUS_COLOR, cruise: cruise * BUS_PACE })
  else if (main && Math.random() < TRUCK_SHARE) Object.assign(car, bodies.truck, { kind: 'truck' })
  placeInLane(car)
  if (toAnchor(car) > streetSpawnRadius || !world.groundKnown(car.x, car.y) || !isFreeOfCars(car, START_GAP)) return
  if (isTrainNear(car) || isNearPerson(car)) return
  if (asBus && !headsForStop(car)) return
  // Cars between two dead ends would only go to and fro, so half of them are left out.
  if (leadsOn(car) || leadsOn({ ...car, dir: car.dir > 0 ? -1 : 1 }) || Math.random() < 0.5) return car
}

const leadsOn = (way: Way) => waysOn(way).length > 0

function anyDirection(road: TileRoad, s: number): 1 | -1 {
  const dir = eitherWay()
  return isWrongWay({ road, s, dir }) ? (-dir as 1 | -1) : dir
}

/** Turns a bus towards a stop, and returns whether it sets out. Without a stop ahead, few buses do. */
function headsForStop(bus: Driver): boolean {
  if (leadsToStop(bus)) return true
  const { road, s } = bus
  const back: Way = { road, s, dir: bus.dir > 0 ? -1 : 1 }
  if (isWrongWay(back) || !leadsToStop(back)) return Math.random() < STOPLESS_SHARE
  bus.dir = back.dir
  placeInLane(bus)
  return true
}

/** The least px between cars that set out. Where few streets are near, the cars would form one long queue otherwise. */
const START_GAP = 200

/** The least px from a car that sets out to the player, and to the customer who waits for them. */
const PERSON_GAP = 60

const isNearPerson = (car: Point) =>
  [state.p, state.carrying?.customer].some((one) => one && Math.hypot(one.x - car.x, one.y - car.y) < PERSON_GAP)

/** Whether no car is within `gap` px of a place. */
export const isFreeOfCars = (place: Point, gap: number) => !traffic.some(({ x, y }) => Math.hypot(x - place.x, y - place.y) < gap)

/** The share of a vehicle's length that lies between its middle and an axle. */
const AXLE = 0.3

/** Turns a car, and places its front axle on its way. */
function turnTo(car: Driver, ang: number) {
  const axle = AXLE * car.w
  const { x, y } = placeAhead(car, 0)
  car.ang = ang
  car.x = x - Math.cos(ang) * axle
  car.y = y - Math.sin(ang) * axle
}

export const placeInLane = (car: Driver) => turnTo(car, headingAt(car))

/** Moves a car so that its front axle pulls the rear one along. */
function followLane(car: Driver) {
  const axle = AXLE * car.w
  const { x, y } = placeAhead(car, 0)
  const rearX = car.x - Math.cos(car.ang) * axle
  const rearY = car.y - Math.sin(car.ang) * axle
  turnTo(car, Math.atan2(y - rearY, x - rearX))
}

/** The next street is chosen this many px before the end of the road. */
const LOOK_AHEAD = 170
const ACCELERATION = 70
/** Drivers brake this hard if somebody pulls out close by. For corners they brake more softly. */
const HARDEST_BRAKES = 400

const HELD_UP_BELOW = 10
/** The speed at which drivers push through other cars after a long wait. */
const PUSHING_SPEED = 18

/** The speed in a bend of one radian. Sharper bends are taken more slowly. */
const BEND_SPEED = 60
const SLOWEST_BEND = 32

function bendSpeed({ bend, s, dir }: Driver) {
  if (!bend) return Number.POSITIVE_INFINITY
  const angle = Math.abs(bend.angle)
  const pace = angle < 0.3 ? Number.POSITIVE_INFINITY : Math.max(SLOWEST_BEND, BEND_SPEED / angle)
  return Math.sqrt(pace * pace + 2 * BRAKES * Math.max(0, (bend.from - s) * dir))
}

/** Drivers who are too close to an obstacle to get round it back up at this speed. */
const REVERSING_SPEED = 20

function isFreeBehind(car: Driver): boolean {
  if ((car.dir > 0 ? car.s : car.road.len - car.s) < car.w) return false
  const x = car.x - Math.cos(car.ang) * car.w
  const y = car.y - Math.sin(car.ang) * car.w
  return !traffic.some((one) => one !== car && Math.abs(one.x - x) + Math.abs(one.y - y) < one.w)
}

/** After this time drivers without a way past turn round, except on main streets, where there always is one. */
const HOPE_SECONDS = 8

/** Lets a driver choose the next street anew, or turn round. */
function lookElsewhere(car: Driver) {
  const { road, s, dir, bend, held } = car
  if (bend && (bend.from - s) * dir < 0) return
  car.bend = held > HOPE_SECONDS && !isMain(road) && Math.random() < 0.5 ? turnRound(car, s) : undefined
}

/** Counts for how long a driver has been held up. Time spent backing up counts too, since there is no way past yet. */
function countWait(car: Driver, { cars, people, train, wear, blocked }: Outlook, dt: number) {
  const firm = blocked && hasWaited(car) ? 0 : Math.min(people, train)
  if (Math.min(cars, firm) > 3 * HELD_UP_BELOW) car.held = 0
  else if (firm < HELD_UP_BELOW) car.held += dt
  else if (cars < HELD_UP_BELOW) car.held += dt * wear
}

/**
 * Drives on, no faster than `limit`. The driver looks along the course (`caution.ts`), goes round obstacles (`detours.ts`), looks
 * for another way after a long wait, and is as fast as all of that allows.
 */
export function stepTraffic(car: Driver, dt: number, withPlayer: boolean, limit = Number.POSITIVE_INFINITY) {
  const outlook = lookAhead(car, withPlayer)
  countWait(car, outlook, dt)
  const waited = hasWaited(car)
  if (!chooseCourse(car, outlook, dt, withPlayer) && waited) lookElsewhere(car)

  const { cars, people, train, blocked } = outlook
  const others = Math.min(people, train, waited ? Math.max(cars, PUSHING_SPEED) : cars)
  const own = Math.min(car.cruise, limit, bendSpeed(car), changeoverSpeed(car), car.detour ? PASSING_SPEED : car.cruise)
  const stuck = waited && blocked
  const wanted = stuck ? 0 : Math.min(own, others)
  car.v = wanted > car.v ? Math.min(wanted, car.v + ACCELERATION * dt) : Math.max(wanted, car.v - HARDEST_BRAKES * dt)

  const px = (stuck && !people && isFreeBehind(car) ? -REVERSING_SPEED : car.v) * dt
  driveAside(car, px)
  car.s += px * car.dir
  if (!car.bend && (car.dir > 0 ? car.road.len - car.s : car.s) < LOOK_AHEAD) car.bend = bendInto(car, nextWay(car))
  if (car.bend) leaveBend(car)
  followLane(car)
}

/** Chooses the next street. Buses stay on main streets, where their stops are, and all drivers avoid dead ends. */
function nextWay(car: Driver) {
  const ways = waysOn(car)
  const main = car.kind === 'bus' ? ways.filter(({ road }) => isMain(road)) : []
  return anyLongWay(main.filter((way) => leadsToStop(way))) ?? anyLongWay(main) ?? anyLongWay(ways.filter(leadsOn)) ?? anyLongWay(ways)
}

/** Longer streets count as if they had this length. */
const LONG_STREET = 500

const streetAhead = ({ road, s, dir }: Way) => Math.min(LONG_STREET, dir > 0 ? road.len - s : s)

/** Chooses a way, long ones more often. A large junction consists of short streets, and cars would go round and round in it. */
function anyLongWay(ways: readonly Way[]): Way | undefined {
  let left = Math.random() * ways.reduce((sum, way) => sum + streetAhead(way), 0)
  return ways.find((way) => {
    left -= streetAhead(way)
    return left <= 0
  })
}

function leaveBend(car: Driver) {
  const { way, from, len } = car.bend!
  const beyond = (car.s - from) * car.dir - len
  if (beyond < 0) return
  car.road = way.road
  car.dir = way.dir
  car.s = way.s + beyond * way.dir
  car.bend = undefined
  if (car.kind !== 'bus' && !isMain(way.road) && car.cruise > streetSpeed[1]) car.cruise = randomIn(streetSpeed)
}
