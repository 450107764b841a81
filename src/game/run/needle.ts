// Where the needle points: along the street, and into the next one in time for the turn.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import type { Point } from '../../basics/route.ts'
import { type PlayerBody, state } from '../state.ts'
import { nextStop } from './nextStop.ts'
import { bearingFrom, distance, freeAlong, headingOf, keepToWay, placeToward } from './streetWay.ts'
import { isInSight, isSearching, type Place, SQUARE, stepWayField } from './wayField.ts'

const needle = {
  /** The run's own vehicle, and where it is sent. */
  of: null as PlayerBody | null,
  goal: { x: 0, y: 0 },
  way: [] as Place[],
  /** Whether a way may still be found. */
  searches: false,
  known: false,
  bearing: 0,
  /** The vehicle's speed, but for the brakes: who slows down for a turn is still told of it. */
  pace: 0,
}
const PACE_LOST_PER_SECOND = 150

/** The way goes from square to square, so its direction shows over a few of them. */
const CHORD = 3
const courseAt = (place: number, from: Point = needle.way[place]) =>
  bearingFrom(from, needle.way[Math.min(place + CHORD, needle.way.length - 1)])
/** More than a bend in the street. */
const TURN = 0.8
const turnsFrom = (course: number, place: number) => Math.abs(shortestTurn(courseAt(place) - course)) > TURN

/** So many places are looked at, and each second one only: looks take time. */
const SIGHT = 10

/** The last place in sight from here, at most to the next turn or past it. */
function lastInSight(from: Point, first: number, pastTurns: boolean) {
  const { way } = needle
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

/** Drivers read the needle, brake and turn: what they do belongs to a place that they reach after that time. */
const FORESIGHT_SECONDS = 0.4
const LEAST_FORESIGHT = 20

/** The place where the vehicle will be when the driver acts, but no farther than round the next turn. */
function placeAhead() {
  const { way, pace } = needle
  const end = way.length - 1
  const course = courseAt(Math.min(1, end), state.p)
  const foresight = LEAST_FORESIGHT + pace * FORESIGHT_SECONDS - Math.max(0, distance(state.p, way[0]) - SQUARE)
  const last = clamp(1 + Math.round(foresight / SQUARE), 0, end)
  for (let place = 1; place < last; place++) if (turnsFrom(course, place)) return Math.min(last, place + CHORD)
  return last
}

/** Traffic keeps to the right, so there the player meets nobody head-on. */
const LANE = 10

function toward(far: Place) {
  const { p } = state
  const bearing = bearingFrom(p, far)
  const lane = placeToward(far, bearing + Math.PI / 2, LANE)
  return far !== needle.way.at(-1) && isInSight(p, lane) ? bearingFrom(p, lane) : bearing
}

/** A needle that points farther back than this tells a driver to turn round. */
const SHARPEST = 1.9
const SLOW = 40

function findBearing() {
  const { p } = state
  const { way, pace } = needle
  const last = way.length - 1
  // A vehicle that stands, or has passed the turn, is shown how to get there.
  if (pace < SLOW || Math.cos(headingOf(p) - bearingFrom(p, way[Math.min(2, last)])) < 0)
    return toward(lastInSight(p, Math.min(1, last), true))
  const ahead = placeAhead()
  const far = lastInSight(way[ahead], Math.min(ahead + 1, last), false)
  if (far === way[ahead] || isInSight(p, far)) return toward(far)
  // Round the end of a median two turns follow close upon each other, and the first one comes first.
  const course = courseAt(Math.min(1, last), p)
  const turn = shortestTurn(bearingFrom(way[ahead], far) - course)
  return course + clamp(turn, -SHARPEST, SHARPEST)
}

/** It turns rather than jump: by this share of what is left in a second, and by so many radians at most. */
const SHARE_PER_SECOND = 9
const FASTEST = 10

export function stepNeedle(dt: number) {
  const { p, veh, crossing } = state
  const { goal } = needle
  const stop = veh.medium === 'land' && !crossing.active ? nextStop() : null
  if (needle.of !== p || !stop) needle.known = false
  if (needle.of !== p || stop?.x !== goal.x || stop.y !== goal.y) needle.way = []
  needle.of = p
  needle.pace = Math.max(p.speed, needle.pace - PACE_LOST_PER_SECOND * dt)
  needle.searches = stop !== null
  if (!stop) return
  goal.x = stop.x
  goal.y = stop.y
  stepWayField(goal, p, dt)
  needle.searches = isSearching(goal)
  needle.way = keepToWay(goal, needle.way)
  // While the way to a new goal is looked for, the needle waits.
  if (!needle.way.length) needle.known &&= needle.searches
  else {
    const turn = shortestTurn(findBearing() - needle.bearing)
    needle.bearing += needle.known ? clamp(turn * Math.min(1, SHARE_PER_SECOND * dt), -FASTEST * dt, FASTEST * dt) : turn
    needle.known = true
  }
}

/** Along the way, or straight to the goal if none is known. */
export const bearingTo = (goal: Point) => (needle.known ? needle.bearing : bearingFrom(state.p, goal))

const LOOKS_AROUND = 24

/** Where a vehicle can set off that stands: along the way, or without one to where it gets farthest. Null while that isn't known. */
export function streetAhead() {
  const { p } = state
  const { way, searches } = needle
  if (way.length) return bearingFrom(p, lastInSight(p, Math.min(1, way.length - 1), true))
  if (searches) return null
  const free = Array.from({ length: LOOKS_AROUND }, (_, n) => freeAlong(p, (n / LOOKS_AROUND) * 2 * Math.PI))
  return (free.indexOf(Math.max(...free)) / LOOKS_AROUND) * 2 * Math.PI
}
