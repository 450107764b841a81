// Drivers look along their course and slow down for whoever stands or moves on it.
import type { TileRoad } from '../../world/tileTypes.ts'
import { lineKey } from '../../world/townLines.ts'
import { type Driver, type TrafficCar, traffic, type Way } from '../figures.ts'
import { type Body, beginCourse, courseAt, isNear, meets, NOBODY, SIGHT, STEP_PX } from './course.ts'
import { peopleNear } from './peopleOnStreet.ts'
import { laneOf } from './streets.ts'
import { isTrainComing, isTrainNear, WAGON } from './trains.ts'

/** Px per second, each second. */
export const BRAKES = 130

/** So many steps ahead drivers brake for others. People they see from farther away, and pull out early. */
const STEPS = 14
/** Kept free before a track. */
const TRACK_GAP = 6
/** Kept behind somebody who stays there, to pull out later: so many lengths of the car. */
const ROOM_LENGTHS = 1.6
/** What it takes to go round by the other side of the street. */
const MORE_ROOM = 74
/** A fast car keeps farther away, and one that came too near falls back. */
const HEADWAY_SECONDS = 0.3
const FALLS_BACK = 0.7
/** The share of a vehicle's length before its front axle. */
const NOSE = 0.2
/** Crossing another's way takes so long: whoever goes first and comes by until then is let through. */
const CROSSING_SECONDS = 1.6
/** Kept before the other's way: a car whose nose is in it drives on. */
const CROSSING_GAP = 10
/** Of the others, only those that are about to cross already. */
const COMMITTED_SECONDS = 0.3
/** How long before them people are braked for, and how far. */
const PERSON_SECONDS = 1
const PERSON_GAP = 12
/** A slower vehicle counts as an obstacle. */
export const STANDS_BELOW = 12
/** A track that is met in more steps than that runs along the street. */
const ACROSS_TRACK = 7

/** The speed at which the car can still stop before the place, or behind somebody there who drives away. */
function speedWithin(car: TrafficCar, step: number, away = 0, gap = 0): number {
  const free = step * STEP_PX - gap - NOSE * car.w - HEADWAY_SECONDS * car.v
  return free > 0 ? Math.sqrt(away * away + 2 * BRAKES * free) : away * FALLS_BACK
}

/** The car is already there where somebody is about to come by, and is waited for. */
const isInWayOf = (one: Body, car: TrafficCar) => Math.abs(Math.sin(one.ang - car.ang)) > 0.5 && meets(one, 0, 2) === NOBODY

/** The speed at which the car can still stop before the other, whom it meets at that step. */
function speedBehind(car: TrafficCar, one: Body, step: number, gap = 0): number {
  if (step === NOBODY || (step < 2 && isInWayOf(one, car))) return Number.POSITIVE_INFINITY
  return speedWithin(car, step, Math.max(0, Math.cos(one.ang - car.ang) * one.v), gap)
}

const isRaised = ({ road }: TrafficCar) => !!road && (road.elev || road.bridge) > 0

/** Whether one is on a bridge over the other. */
export const passesUnder = (one: TrafficCar, car: TrafficCar) =>
  isRaised(one) !== isRaised(car) && Math.abs(Math.sin(one.ang - car.ang)) > 0.5

export const goesSameWay = (ang: number, car: TrafficCar) => Math.cos(ang - car.ang) > 0.7

/** Oncoming cars keep to the other lane, unless one of the two is turning or drives round something. */
const passesBy = (one: TrafficCar, car: TrafficCar) =>
  !one.bend && !car.bend && !one.detour && !car.detour && !one.aside && !car.aside && Math.cos(one.ang - car.ang) < -0.9

/** Of two side by side, the one in front goes first: nobody brakes for one that comes up from behind, or both would crawl. */
export const follows = ({ x, y, ang }: Body, car: TrafficCar) =>
  goesSameWay(ang, car) && (x - car.x) * (Math.cos(ang) + Math.cos(car.ang)) + (y - car.y) * (Math.sin(ang) + Math.sin(car.ang)) < 0

/**
 * The greater street goes first; of two that come towards each other, the car that is in the other lane already, or
 * drives straight on; else the one from the right.
 */
function goesFirst(one: TrafficCar, car: TrafficCar) {
  const turn = one.ang - car.ang
  const wider = (one.road?.w ?? 0) - (car.road?.w ?? 0)
  if (wider) return wider > 0
  return Math.cos(turn) < -0.7 ? !car.aside && (!!one.aside || !one.bend) : Math.sin(turn) < 0
}

const PATIENCE_SECONDS = 3

/** A driver who has been held up for so long takes the sidewalk, another way, or the place of other cars, so that nothing jams for good. */
export const hasWaited = ({ held }: Driver) => held > PATIENCE_SECONDS

/** In a queue the first one should go first. */
const QUEUE_PATIENCE = 0.1

/**
 * What the last look ahead has found: the speed that other cars allow, and how fast waiting for them takes the driver's
 * patience; the speeds that people and trains allow, whom nobody pushes aside; whether somebody stays in the way; and
 * whether a train is about to come along the lane.
 */
export const ahead = { cars: 0, wear: 1, people: 0, blocked: false, train: 0, onTrack: false }

/** A driver so far to the right of their lane is in that of the others. */
export const takesOtherLane = ({ road, h }: Driver, aside: number) => laneOf(road) + aside < h / 2

const isSameRoad = (a: TileRoad, b: TileRoad) => a === b || (a.len === b.len && lineKey(a) === lineKey(b))

function comesTowards(one: TrafficCar, { road, dir, s }: Way): number {
  const between = one.road && one.dir !== dir ? (one.s - s) * dir : 0
  return between > 0 && isSameRoad(one.road!, road) ? between : Number.POSITIVE_INFINITY
}

/** How far it is to somebody who comes towards the car, round bends and out of the next street, too. */
export function oncomingIn(one: TrafficCar, car: Driver): number {
  const { bend, s, dir } = car
  const here = comesTowards(one, car)
  return bend ? Math.min(here, (bend.from - s) * dir + bend.len + comesTowards(one, bend.way)) : here
}

/** Of a driver who goes round something: the oncoming cars leave them so much room to get back. */
const DETOUR_PX = 140

function speedAmong(car: Driver, one: TrafficCar): number {
  if (one.aside && !takesOtherLane(car, car.aside) && takesOtherLane(one, one.aside)) {
    const between = oncomingIn(one, car)
    if (between < SIGHT) return Math.sqrt(2 * BRAKES * Math.max(0, between - DETOUR_PX))
  }
  if (goesSameWay(one.ang, car)) return speedBehind(car, one, meets(one, 0, STEPS))
  if (goesFirst(one, car)) return speedBehind(car, one, meets(one, one.v * CROSSING_SECONDS, STEPS), CROSSING_GAP)
  // Whoever waits for the car gives it the way that they stand in.
  const step = meets(one, one.v * COMMITTED_SECONDS, STEPS)
  return step < 2 && one.v < STANDS_BELOW ? Number.POSITIVE_INFINITY : speedBehind(car, one, step)
}

/** The slowest of all that are near counts. */
function heedCar(car: Driver, one: TrafficCar) {
  const speed = speedAmong(car, one)
  if (speed >= ahead.cars) return
  ahead.cars = speed
  ahead.wear = goesSameWay(one.ang, car) ? QUEUE_PATIENCE : 1
}

const comesToward = (one: Body, car: TrafficCar) => Math.cos(one.ang - car.ang) < -0.7

function heedPerson(car: Driver, one: Body) {
  // A player who comes up the wrong lane is driven round, or both would stand nose to nose.
  const stays = one.v < STANDS_BELOW || comesToward(one, car)
  const speed = speedBehind(
    car,
    one,
    meets(one, one.v * PERSON_SECONDS),
    stays ? (hasWaited(car) ? MORE_ROOM : ROOM_LENGTHS * car.w) : PERSON_GAP,
  )
  if (speed >= ahead.people) return
  ahead.people = speed
  ahead.blocked = stays
}

/** A driver waits before the track, and needn't wait on it. */
function heedTrains(car: Driver) {
  const berth = (car.h + WAGON.h) / 2
  let first = NOBODY
  let last = NOBODY
  for (let step = 0; step < STEPS; step++) {
    const { x, y } = courseAt(step)
    if (!isTrainComing(x, y, berth)) continue
    if (first === NOBODY) first = step
    last = step
  }
  if (first === NOBODY) return
  ahead.onTrack = first === 0 || last - first > ACROSS_TRACK
  if (first > 0) ahead.train = speedWithin(car, first, 0, TRACK_GAP)
}

export function lookAhead(car: Driver, withPlayer: boolean) {
  ahead.cars = ahead.people = ahead.train = Number.POSITIVE_INFINITY
  ahead.wear = 1
  ahead.blocked = ahead.onTrack = false
  beginCourse(car)
  for (let i = 0; i < traffic.length; i++) {
    const one = traffic[i]
    if (one === car || !isNear(one, car) || passesUnder(one, car) || passesBy(one, car) || follows(one, car)) continue
    heedCar(car, one)
  }
  for (const one of peopleNear(car, car.aside, withPlayer)) if (!follows(one, car)) heedPerson(car, one)
  if (isTrainNear(car)) heedTrains(car)
}
