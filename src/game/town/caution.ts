// Drivers look along their own way and slow down for what stands or moves on it.
import type { Point } from '../../basics/route.ts'
import { footing } from '../drive/footing.ts'
import { type Driver, type TrafficCar, traffic } from '../figures.ts'
import { state } from '../state.ts'
import { placeAhead } from './bends.ts'
import { isTrainComing, isTrainNear, WAGON } from './trains.ts'

/** Px per second, each second. */
export const BRAKES = 130

/** Drivers look at their way in steps, from the front axle on; before they leave the lane also beside the car, and farther. */
export const STEP_PX = 7
const STEPS = 14
const MOST_STEPS = 22
const SIGHT = 200
/** Kept between two that wait. */
const GAP = 6
/** A fast car keeps farther away, and one that came too near falls back. */
const HEADWAY_SECONDS = 0.3
const FALLS_BACK = 0.7
/** The share of a vehicle's length before its front axle. */
const NOSE = 0.2
/** Crossing another's way takes so long: whoever goes first and comes by until then is let through. */
const CROSSING_SECONDS = 1.6
/** Of the others, only those that are about to cross already. */
const COMMITTED_SECONDS = 0.4
/** How long before it the player's vehicle is braked for. */
const PLAYER_SECONDS = 1
/** Kept free around the player, and beside a train that passes. */
const PLAYER_BERTH = 4
const TRAIN_BERTH = 5
/** What driving round an obstacle takes: this long, and this much of the other lane. */
const DETOUR_SECONDS = 2
const DETOUR_PX = 110
/** A slower vehicle counts as an obstacle. */
export const STANDS_BELOW = 12

const aheadX = new Float64Array(MOST_STEPS)
const aheadY = new Float64Array(MOST_STEPS)

/** Somebody on wheels: a car, or the player's vehicle. */
const other = { x: 0, y: 0, ang: 0, w: 0, h: 0, v: 0 }

/** The speed at which the car can still stop before the place, or behind somebody there who drives away. */
function speedWithin(car: TrafficCar, step: number, away = 0): number {
  const free = step * STEP_PX - GAP - NOSE * car.w - HEADWAY_SECONDS * car.v
  return free > 0 ? Math.sqrt(away * away + 2 * BRAKES * free) : away * FALLS_BACK
}

/**
 * The speed at which the car can still stop before the other's body, which reaches `lead` px farther forward than it is
 * long. Whoever has the right of way and is there already drives on.
 */
function speedBehind(car: TrafficCar, lead: number, hasRight: boolean): number {
  const cos = Math.cos(other.ang)
  const sin = Math.sin(other.ang)
  const side = (car.h + other.h) / 2
  const turn = other.ang - car.ang
  // Whoever stands crosswise is met by the whole width of the car.
  const reach = (other.w + car.h * Math.abs(Math.sin(turn))) / 2
  for (let step = 0; step < steps; step++) {
    const dx = aheadX[step] - other.x
    const dy = aheadY[step] - other.y
    const along = dx * cos + dy * sin
    if (along < -reach || along > reach + lead || Math.abs(dy * cos - dx * sin) > side) continue
    // A car that stands in another's way already drives on, and is waited for. Should both be there, the one that goes first does.
    if (step < 2 && (hasRight || (along > reach && Math.abs(Math.sin(turn)) > 0.5))) return Number.POSITIVE_INFINITY
    return speedWithin(car, step, Math.max(0, Math.cos(turn) * other.v))
  }
  return Number.POSITIVE_INFINITY
}

const isNear = (car: TrafficCar) => Math.abs(other.x - car.x) < SIGHT && Math.abs(other.y - car.y) < SIGHT

const isRaised = ({ road }: TrafficCar) => !!road && (road.elev || road.bridge) > 0

/** Whether one is on a bridge over the other. */
const passesUnder = (one: TrafficCar, car: TrafficCar) => isRaised(one) !== isRaised(car) && Math.abs(Math.sin(one.ang - car.ang)) > 0.5

/** Oncoming cars keep to the other lane, unless one of the two is turning. */
const passesBy = (one: TrafficCar, car: TrafficCar) =>
  !one.bend && !car.bend && !one.aside && !car.aside && Math.cos(one.ang - car.ang) < -0.9

/** Of two side by side, the one in front goes first: nobody brakes for one that comes up from behind, or both would crawl. */
const follows = ({ x, y }: Point, ang: number, car: TrafficCar) =>
  Math.cos(ang - car.ang) > 0.7 && (x - car.x) * (Math.cos(ang) + Math.cos(car.ang)) + (y - car.y) * (Math.sin(ang) + Math.sin(car.ang)) < 0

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

/** Whose way was looked at last: most have nobody near, and needn't look. */
let looker: Driver | undefined
let steps = STEPS
/** Whether the driver would leave the lane: then everybody else goes first. */
let leaves = false

function lookAhead(car: Driver) {
  if (looker === car) return
  looker = car
  steps = leaves ? MOST_STEPS : STEPS
  for (let step = 0; step < steps; step++) {
    const { x, y } = placeAhead(car, step * STEP_PX - (leaves ? car.w : 0))
    aheadX[step] = x
    aheadY[step] = y
  }
}

/** In a queue the first one should go first. */
const QUEUE_PATIENCE = 0.1

/**
 * What the last look ahead has found: the speed that other cars allow, and how fast waiting for them takes the driver's
 * patience; the speed that the player and trains allow, whom nobody pushes aside; and whether a train is about to come
 * by right here.
 */
export const ahead = { speed: 0, wear: 1, firm: 0, onTrack: false }

/** The slowest of all that are near counts. */
function heed(car: Driver, lead: number, hasRight: boolean, wear: number) {
  lookAhead(car)
  const speed = speedBehind(car, lead, hasRight)
  if (speed >= ahead.speed) return
  ahead.speed = speed
  ahead.wear = wear
}

function heedFirmly(car: Driver, lead: number) {
  lookAhead(car)
  ahead.firm = Math.min(ahead.firm, speedBehind(car, lead, false))
}

/** A driver waits before the track, and needn't wait on it. */
function heedTrains(car: Driver) {
  if (!isTrainNear(car)) return
  lookAhead(car)
  const berth = (car.h + WAGON.h) / 2 + (leaves ? TRAIN_BERTH : 0)
  const far = leaves ? 2 * car.w : steps * STEP_PX
  for (let step = 0; step * STEP_PX < far; step++) {
    if (!isTrainComing(aheadX[step], aheadY[step], berth)) continue
    if (step < 2) ahead.onTrack = true
    else ahead.firm = Math.min(ahead.firm, speedWithin(car, step))
    return
  }
}

function heedPlayer(car: Driver) {
  const { p, veh } = state
  other.x = p.x
  other.y = p.y
  if (!isNear(car) || (!leaves && follows(p, p.a, car))) return
  const berth = leaves ? 2 * PLAYER_BERTH : PLAYER_BERTH
  other.ang = p.a
  other.w = veh.w + berth
  other.h = veh.h + berth
  other.v = p.speed
  heedFirmly(car, p.speed * PLAYER_SECONDS)
}

export function lookOut(car: Driver, withPlayer: boolean, leavesLane = false) {
  ahead.speed = ahead.firm = Number.POSITIVE_INFINITY
  ahead.wear = 1
  ahead.onTrack = false
  looker = undefined
  leaves = leavesLane
  for (let i = 0; i < traffic.length; i++) {
    const one = traffic[i]
    if (one === car) continue
    other.x = one.x
    other.y = one.y
    if (!isNear(car) || passesUnder(one, car) || passesBy(one, car) || follows(one, one.ang, car)) continue
    other.ang = one.ang
    other.w = one.w
    other.h = one.h
    other.v = one.v
    const sameWay = Math.cos(one.ang - car.ang) > 0.7
    if (leaves && !(sameWay && one.v > STANDS_BELOW)) heedFirmly(car, sameWay ? 0 : one.v * DETOUR_SECONDS)
    else if (sameWay) heed(car, 0, false, QUEUE_PATIENCE)
    else if (goesFirst(one, car)) heed(car, one.aside ? DETOUR_PX : one.v * CROSSING_SECONDS, false, 1)
    else heed(car, one.v * COMMITTED_SECONDS, true, 1)
  }
  heedTrains(car)
  // Boats pass under the bridges.
  if (withPlayer && !footing.handling.feelsBanks) heedPlayer(car)
}
