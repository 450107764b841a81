// Drivers look along their course, and slow down for cars, people and trains on it.
import { type Driver, type TrafficCar, traffic } from '../figures.ts'
import { type Body, beginCourse, courseAt, isNear, meets, NOBODY, SIGHT, STEP_PX } from './course.ts'
import { oncomingIn, takesOtherLane } from './otherLane.ts'
import { type Person, peopleNear } from './peopleOnStreet.ts'
import { isTrainComing, isTrainNear, WAGON } from './trains.ts'

/** Px per second, each second. */
export const BRAKES = 130

/** Drivers brake for cars and trains up to this many steps ahead. They see people from farther away, and pull out early. */
const STEPS = 14
/** The px that a waiting car keeps free before a track. */
const TRACK_GAP = 6
/** The room that a driver leaves before somebody who stays there, in lengths of the car. It's enough to pull out later. */
const ROOM_LENGTHS = 1.6
/** The px that a driver keeps free after a long wait, enough to go round by the other side of the street. */
const MORE_ROOM = 74
/** Cars keep the distance that they drive in this time. */
const HEADWAY_SECONDS = 0.3
/** A car that came too near drives at this share of the other's speed. */
const FALLS_BACK = 0.7
/** The share of a vehicle's length that lies before its front axle. */
const NOSE = 0.2
/** The time that it takes to cross another car's way. A car that goes first and comes by within it is let through. */
const CROSSING_SECONDS = 1.6
/** The px kept free before the way of a car that goes first. A car whose nose is already in that way drives on. */
const CROSSING_GAP = 10
/** Cars that have to wait are heeded only if they will be in the way within this time. */
const COMMITTED_SECONDS = 0.3
/** Drivers brake for people who will be in their way within this time, and stop PERSON_GAP px before them. */
const PERSON_SECONDS = 1
const PERSON_GAP = 12
/** Vehicles slower than this count as obstacles. */
export const STANDS_BELOW = 12
/** A track that a course meets in more steps than this runs along the street. */
const ACROSS_TRACK = 7

/** The speed at which the car can still stop before that step of its course. `away` is the speed of somebody there who drives on. */
function speedWithin(car: TrafficCar, step: number, away = 0, gap = 0): number {
  const free = step * STEP_PX - gap - NOSE * car.w - HEADWAY_SECONDS * car.v
  return free > 0 ? Math.sqrt(away * away + 2 * BRAKES * free) : away * FALLS_BACK
}

const isBeside = ({ x, y }: Body, { x: carX, y: carY, ang, w }: TrafficCar) =>
  (x - carX) * Math.cos(ang) + (y - carY) * Math.sin(ang) < w / 2

/** Whether the car already stands in the way of somebody who crosses, and who waits for it or leans on its side. */
const isInWayOf = (one: Body, car: TrafficCar) =>
  Math.abs(Math.sin(one.ang - car.ang)) > 0.5 && (isBeside(one, car) || meets(one, 0, 2) === NOBODY)

/** The speed at which the car can still stop before somebody whom it meets at that step. */
function speedBehind(car: TrafficCar, one: Body, step: number, gap = 0): number {
  if (step === NOBODY || (step < 2 && isInWayOf(one, car))) return Number.POSITIVE_INFINITY
  return speedWithin(car, step, Math.max(0, Math.cos(one.ang - car.ang) * one.v), gap)
}

const isRaised = ({ road }: TrafficCar) => !!road && (road.elev || road.bridge) > 0

/** Whether one of two crossing cars is on a bridge over the other. */
export const passesUnder = (one: TrafficCar, car: TrafficCar) =>
  isRaised(one) !== isRaised(car) && Math.abs(Math.sin(one.ang - car.ang)) > 0.5

export const goesSameWay = (ang: number, car: TrafficCar) => Math.cos(ang - car.ang) > 0.7

/** Oncoming cars keep to the other lane, unless one of the two is turning or drives round something. */
const passesBy = (one: TrafficCar, car: TrafficCar) =>
  !one.bend && !car.bend && !one.detour && !car.detour && !one.aside && !car.aside && Math.cos(one.ang - car.ang) < -0.9

/** Whether somebody comes up from behind. Drivers don't brake for them, or two cars side by side would both crawl. */
export const follows = ({ x, y, ang }: Body, car: TrafficCar) =>
  goesSameWay(ang, car) && (x - car.x) * (Math.cos(ang) + Math.cos(car.ang)) + (y - car.y) * (Math.sin(ang) + Math.sin(car.ang)) < 0

/**
 * Whether the other car goes first. The one on the wider street does. Of two that come towards each other, it's the one that is
 * already in the other lane or drives straight on. Otherwise it's the one from the right.
 */
function goesFirst(one: TrafficCar, car: TrafficCar) {
  const turn = one.ang - car.ang
  const wider = (one.road?.w ?? 0) - (car.road?.w ?? 0)
  if (wider) return wider > 0
  return Math.cos(turn) < -0.7 ? !car.aside && (!!one.aside || !one.bend) : Math.sin(turn) < 0
}

const PATIENCE_SECONDS = 3

/** After a long wait drivers take the sidewalk, another way, or the place of other cars, so that nothing jams for good. */
export const hasWaited = ({ held }: Driver) => held > PATIENCE_SECONDS

/** Time in a queue counts only this much, so that the first driver loses patience first. */
const QUEUE_PATIENCE = 0.1

/** What a driver finds ahead. */
export interface Outlook {
  /** The speeds that other cars, people and trains allow. */
  cars: number
  people: number
  train: number
  /** How fast the driver loses patience with the cars. */
  wear: number
  /** Whether somebody stays in the way. */
  blocked: boolean
  /** Whether a train is about to come along the lane. */
  onTrack: boolean
}

/** Oncoming cars leave this many px to a driver who goes round something, so that there is room to get back. */
const DETOUR_PX = 140

function speedAmong(car: Driver, one: TrafficCar): number {
  if (one.aside && !takesOtherLane(car, car.aside) && takesOtherLane(one, one.aside)) {
    const between = oncomingIn(one, car)
    if (between < SIGHT) return Math.sqrt(2 * BRAKES * Math.max(0, between - DETOUR_PX))
  }
  if (goesSameWay(one.ang, car)) return speedBehind(car, one, meets(one, 0, STEPS))
  if (goesFirst(one, car)) return speedBehind(car, one, meets(one, one.v * CROSSING_SECONDS, STEPS), CROSSING_GAP)
  // A car that stands and waits for this one doesn't stop it, or both would wait for each other.
  const step = meets(one, one.v * COMMITTED_SECONDS, STEPS)
  return step < 2 && one.v < STANDS_BELOW ? Number.POSITIVE_INFINITY : speedBehind(car, one, step)
}

/** Lowers the speed in the outlook to what another car allows. */
function heedCar(outlook: Outlook, car: Driver, one: TrafficCar) {
  const speed = speedAmong(car, one)
  if (speed >= outlook.cars) return
  outlook.cars = speed
  outlook.wear = goesSameWay(one.ang, car) ? QUEUE_PATIENCE : 1
}

const comesToward = (one: Body, car: TrafficCar) => Math.cos(one.ang - car.ang) < -0.7

function heedPerson(outlook: Outlook, car: Driver, one: Person) {
  // Drivers go round a player who comes towards them in their lane, or both would stand nose to nose.
  const stays = !one.walks && (one.v < STANDS_BELOW || comesToward(one, car))
  const speed = speedBehind(
    car,
    one,
    meets(one, one.v * PERSON_SECONDS),
    stays ? (hasWaited(car) ? MORE_ROOM : ROOM_LENGTHS * car.w) : PERSON_GAP,
  )
  if (speed >= outlook.people) return
  outlook.people = speed
  outlook.blocked = stays
}

/** Makes drivers wait before a track, but not on it. */
function heedTrains(outlook: Outlook, car: Driver) {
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
  outlook.onTrack = first === 0 || last - first > ACROSS_TRACK
  if (first > 0) outlook.train = speedWithin(car, first, 0, TRACK_GAP)
}

export function lookAhead(car: Driver, withPlayer: boolean): Outlook {
  const free = Number.POSITIVE_INFINITY
  const outlook = { cars: free, people: free, train: free, wear: 1, blocked: false, onTrack: false }
  beginCourse(car)
  for (let i = 0; i < traffic.length; i++) {
    const one = traffic[i]
    if (one === car || !isNear(one, car) || passesUnder(one, car) || passesBy(one, car) || follows(one, car)) continue
    heedCar(outlook, car, one)
  }
  for (const one of peopleNear(car, car.aside, withPlayer)) if (!follows(one, car)) heedPerson(outlook, car, one)
  if (isTrainNear(car)) heedTrains(outlook, car)
  return outlook
}
