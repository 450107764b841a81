// The way that the needle points along: by street to where the player is sent.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import type { Point } from '../../basics/route.ts'
import { state } from '../state.ts'
import { nextStop } from './nextStop.ts'
import { costFrom, isInSight, isOpen, isSearching, type Place, SQUARE, stepWayField, wayFrom } from './wayField.ts'

const distance = (a: Point, b: Point) => Math.hypot(b.x - a.x, b.y - a.y)
const bearingFrom = (a: Point, b: Point) => Math.atan2(b.y - a.y, b.x - a.x)
const placeToward = ({ x, y }: Point, bearing: number, away: number) => ({
  x: x + Math.cos(bearing) * away,
  y: y + Math.sin(bearing) * away,
})

/** The next places on the way, from the one that the vehicle has reached. It is kept to, though another may be as short. */
let way: Place[] = []
const goal = { x: 0, y: 0 }

const PLACES = 64

/** Directions in which a street may go on, as seen from the one that it came in. */
const BENDS = [0, 0.08, -0.08, 0.16, -0.16, 0.24, -0.24, 0.32, -0.32]
const FARTHEST = 400
const SHORTEST = 64

function freeAlong(from: Point, bearing: number) {
  let away = 0
  while (away < FARTHEST && isOpen(from.x + Math.cos(bearing) * away, from.y + Math.sin(bearing) * away)) away += 4
  return away
}

/** Straight on along the street, as far as that makes the way no longer than it is worth. Empty if it doesn't get far. */
function straightOn(from: Point, course: number, worth: number): Place[] {
  const sights = BENDS.map((bend) => freeAlong(from, course + bend))
  const free = Math.max(...sights)
  const best = course + BENDS[sights.indexOf(free)]
  const most = costFrom(goal, from) + worth
  for (let away = free - SQUARE; away >= SHORTEST; away -= 2 * SQUARE) {
    const there = placeToward(from, best, away)
    if (away + costFrom(goal, there) > most) continue
    const onward = wayFrom(goal, there, 5)
    if (onward.length < 5 || Math.cos(bearingFrom(there, onward[4]) - best) < -0.2) continue
    return Array.from({ length: Math.round(away / SQUARE) }, (_, n) => ({ ...placeToward(from, best, (n + 1) * SQUARE), cost: SQUARE }))
  }
  return []
}

/** Turns can be missed and take time, so of two ways that are about as long, the one with fewer is better. */
const TURN_WORTH = 40

const endsAtGoal = () => distance(way[way.length - 1], goal) === 0

function lengthen() {
  while (way.length && way.length < PLACES && !endsAtGoal()) {
    const end = way[way.length - 1]
    const before = way[way.length - 5]
    const straight = before ? straightOn(end, bearingFrom(before, end), TURN_WORTH) : []
    const next = straight.length ? straight : wayFrom(goal, end, 6).slice(1)
    if (!next.length) return
    way.push(...next)
  }
}

/** Whoever rides and has missed a turn takes the next one rather than turn round, if it isn't so much longer. */
const ROUND_WORTH = 250
const RIDING = 60

function setOut() {
  const { p } = state
  way = p.speed > RIDING ? straightOn(p, Math.atan2(p.vy, p.vx), ROUND_WORTH) : []
  if (!way.length) way = wayFrom(goal, p, 5)
  lengthen()
}

/** Farther from the way than this, the vehicle has left it. */
const ASTRAY = 56

function followWay() {
  const { p } = state
  // Step by step, since round the end of a median the way comes back close to where it was.
  while (way.length > 1 && distance(p, way[1]) < distance(p, way[0])) way.shift()
  if (!way.length || distance(p, way[0]) > ASTRAY || !isInSight(p, way[0])) return setOut()
  if (!needle.searches && costFrom(goal, way[0]) === Number.POSITIVE_INFINITY) return setOut()
  // Ground that has arrived may show that it leads nowhere.
  const end = way[way.length - 1]
  const length = way.reduce((sum, { cost }) => sum + cost, endsAtGoal() ? 0 : costFrom(goal, end))
  if (length > costFrom(goal, p) + ROUND_WORTH) setOut()
  else if (way.length < PLACES / 2) lengthen()
}

/** From one place to the next the way jumps from square to square. Its direction shows over a few of them. */
const CHORD = 3
const courseAt = (place: number, from: Point = way[place]) => bearingFrom(from, way[Math.min(place + CHORD, way.length - 1)])
/** More than a bend in the street. */
const TURN = 0.8
const turnsFrom = (course: number, place: number) => Math.abs(shortestTurn(courseAt(place) - course)) > TURN

/** Drivers read the needle, brake and turn: what they do belongs to a place that they reach after that time. */
const FORESIGHT_SECONDS = 0.4
const LEAST_FORESIGHT = 20
/** Who brakes for the turn is still told of it. */
const PACE_LOST_PER_SECOND = 150
const SLOW = 80

const needle = { known: false, searches: false, bearing: 0, pace: 0 }

/** The place where the vehicle will be when the driver acts, but no farther than round the next turn. */
function placeAhead() {
  const end = way.length - 1
  const course = courseAt(Math.min(1, end), state.p)
  const last = Math.min(end, 1 + Math.round((LEAST_FORESIGHT + needle.pace * FORESIGHT_SECONDS) / SQUARE))
  for (let place = 1; place < last; place++) if (turnsFrom(course, place)) return Math.min(last, place + CHORD)
  return last
}

/** So many places are looked at, and each second one only: looks take time. */
const SIGHT = 24

/** The last place in sight from here, at the most to the next turn. */
function lastInSight(from: Point, first: number, pastTurns: boolean) {
  const course = courseAt(first)
  const end = Math.min(way.length - 1, first + SIGHT)
  let seen = first
  while (seen < end) {
    const next = Math.min(seen + 2, end)
    if (!isInSight(from, way[next]) || (!pastTurns && turnsFrom(course, next))) break
    seen = next
  }
  return way[seen]
}

function findBearing() {
  const { p } = state
  const next = way[Math.min(2, way.length - 1)]
  // A vehicle that stands, or has passed the turn, is shown how to get there.
  if (needle.pace < SLOW || Math.cos(Math.atan2(p.vy, p.vx) - bearingFrom(p, next)) < 0) {
    return bearingFrom(p, lastInSight(p, Math.min(1, way.length - 1), true))
  }
  const ahead = placeAhead()
  const far = lastInSight(way[ahead], Math.min(ahead + 1, way.length - 1), false)
  return bearingFrom(far === way[ahead] || isInSight(p, far) ? p : way[ahead], far)
}

/** The needle turns rather than jump: by this share of what is left in a second, and by so many radians at most. */
const SHARE_PER_SECOND = 12
const FASTEST = 10

export function stepStreetWay(dt: number) {
  const { p, veh, crossing } = state
  needle.pace = Math.max(p.speed, needle.pace - PACE_LOST_PER_SECOND * dt)
  const stop = veh.medium === 'land' && !crossing.active ? nextStop() : null
  needle.searches = stop !== null && isSearching(stop)
  needle.known &&= stop !== null && !p.looksAround
  if (!stop) {
    way = []
    return
  }
  if (stop.x !== goal.x || stop.y !== goal.y) way = []
  goal.x = stop.x
  goal.y = stop.y
  stepWayField(goal, p, dt)
  followWay()
  if (!way.length) {
    // While the way to a new goal is looked for, the needle waits.
    needle.known &&= needle.searches
    return
  }
  const turn = shortestTurn(findBearing() - needle.bearing)
  needle.bearing += needle.known ? clamp(turn * Math.min(1, SHARE_PER_SECOND * dt), -FASTEST * dt, FASTEST * dt) : turn
  needle.known = true
}

/** Where the needle points: along the way, or straight to the goal if none is known. */
export const bearingTo = ({ x, y }: Point) => (needle.known ? needle.bearing : Math.atan2(y - state.p.y, x - state.p.x))

const LOOKS_AROUND = 24

/** Where a vehicle that stands can set off: along the way, or without one to where it gets farthest. Null while that isn't known. */
export function streetAhead() {
  const { p } = state
  if (way.length) return bearingFrom(p, lastInSight(p, Math.min(1, way.length - 1), true))
  if (needle.searches) return null
  const free = Array.from({ length: LOOKS_AROUND }, (_, n) => freeAlong(p, (n / LOOKS_AROUND) * 2 * Math.PI))
  return (free.indexOf(Math.max(...free)) / LOOKS_AROUND) * 2 * Math.PI
}
