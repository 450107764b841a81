// Works out the needle's direction: along the street, and into the next one early enough for the turn.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import { distance, type Point } from '../../basics/route.ts'
import { laneToward } from '../crossing/channel.ts'
import { footing } from '../drive/footing.ts'
import { type PlayerBody, state } from '../state.ts'
import { nextStop } from './nextStop.ts'
import { isInSight, isOpen } from './openGround.ts'
import { rightLaneAt } from './rightLane.ts'
import { bearingFrom, freeAlong, headingOf, keepToWay, placeToward } from './streetWay.ts'
import { costFrom, isBesideMedian, isSearching, type Place, SQUARE, stepWayField } from './wayField.ts'

const needle = {
  /** The body of the run's vehicle, which is new in every run, and its goal. */
  of: null as PlayerBody | null,
  goal: { x: 0, y: 0 },
  way: [] as Place[],
  /** Whether a way may still be found. */
  searches: false,
  known: false,
  /** Whether the needle still points to the last goal. It turns to a new one at once, not softly. */
  lags: false,
  bearing: 0,
  /** The vehicle's speed, which falls more slowly here. So a driver who brakes for a turn is still told of it. */
  pace: 0,
}
const PACE_LOST_PER_SECOND = 150

/** The way's direction is measured over this many places, since it leads from square to square. */
const CHORD = 3
const courseAt = (place: number, from: Point = needle.way[place]) =>
  bearingFrom(from, needle.way[Math.min(place + CHORD, needle.way.length - 1)])
/** The least change of direction that counts as a turn, in radians. Less is only a bend in the street. */
const TURN = 0.8
const turnsFrom = (course: number, place: number) => Math.abs(shortestTurn(courseAt(place) - course)) > TURN

/** The number of places ahead that are tested. Only every second one is, since tests take time. */
const SIGHT = 10

/** The last place on the way that can be seen from `from`. Unless `pastTurns` is set, the search ends at the next turn. */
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

/** The time that drivers need to read the needle and to react. The needle shows the way from the place that they reach then. */
const FORESIGHT_SECONDS = 0.4
const LEAST_FORESIGHT = 20

/** The place on the way where the vehicle will be when the driver reacts, but at most just round the next turn. */
function placeAhead() {
  const { way, pace } = needle
  const end = way.length - 1
  const course = courseAt(Math.min(1, end), state.p)
  const foresight = LEAST_FORESIGHT + pace * FORESIGHT_SECONDS - Math.max(0, distance(state.p, way[0]) - SQUARE)
  const last = clamp(1 + Math.round(foresight / SQUARE), 0, end)
  for (let place = 1; place < last; place++) if (turnsFrom(course, place)) return Math.min(last, place + CHORD)
  return last
}

/** A turn that leads back is shown only from this many places before. */
const AT_TURN = 2
/** This many places after a turn it's clear whether the way leads back. */
const PAST_TURN = 8

/** Whether the way leads back at the next turn, as round the end of a median. */
function leadsBack() {
  const end = needle.way.length - 1
  const course = courseAt(Math.min(1, end), state.p)
  let place = 1
  while (place < Math.min(SIGHT, end) && !turnsFrom(course, place)) place++
  return place > AT_TURN && Math.cos(courseAt(Math.min(place + PAST_TURN, end)) - course) < -0.3
}

/** The right lane is sought at most this many places ahead. Farther away it would hardly turn the needle. */
const LANE_SIGHT = 7
/** Where no street has lanes, the needle leads this many px to the right of the way. */
const ASIDE = 10

/** The number of places ahead at which the right lane also has to lead to the goal. Behind a median it may not. */
const LANE_CHECK = 16
const LANE_DETOUR = 40

function rightLaneLeadsAstray() {
  const { way, goal } = needle
  const place = Math.min(LANE_CHECK, way.length - 2)
  const lane = place > 0 && rightLaneAt(way[place], courseAt(place))
  return !!lane && costFrom(goal, lane) > costFrom(goal, way[place]) + LANE_DETOUR
}

/** The direction to a place on the way, or to the right lane on the way there. */
function toward(far: Place) {
  const { p } = state
  const { way } = needle
  const straight = bearingFrom(p, far)
  if (far === way[way.length - 1] || rightLaneLeadsAstray()) return straight
  for (let place = Math.min(LANE_SIGHT, way.indexOf(far)); place > 1; place -= 2) {
    const course = courseAt(place - 1)
    const lane = rightLaneAt(way[place], course) ?? placeToward(way[place], course + Math.PI / 2, ASIDE)
    if (isInSight(p, lane)) return bearingFrom(p, lane)
  }
  return straight
}

/** The greatest turn that the needle shows ahead of time, in radians. More would tell the driver to turn round. */
const SHARPEST = 1.9
const SLOW = 40

function findBearing() {
  const { p } = state
  const { way, pace } = needle
  const last = way.length - 1
  // If the vehicle stands or has passed the turn, the needle shows the way from here.
  if (pace < SLOW || Math.cos(headingOf(p) - bearingFrom(p, way[Math.min(2, last)])) < 0)
    return toward(lastInSight(p, Math.min(1, last), true))
  // Drivers who are told early of the way back round a median's end turn into the median.
  if (isBesideMedian(p) && leadsBack()) return toward(lastInSight(p, Math.min(1, last), false))
  const ahead = placeAhead()
  const far = lastInSight(way[ahead], Math.min(ahead + 1, last), false)
  if (far === way[ahead] || isInSight(p, far)) return toward(far)
  // Two turns may follow each other closely, as round the end of a median. Then the needle shows the first one.
  const course = courseAt(Math.min(1, last), p)
  const turn = shortestTurn(bearingFrom(way[ahead], far) - course)
  return course + clamp(turn, -SHARPEST, SHARPEST)
}

/** The needle turns softly: each second by this multiple of the remaining turn, and at most by FASTEST radians. */
const SHARE_PER_SECOND = 9
const FASTEST = 10

export function stepNeedle(dt: number) {
  const { p, veh, crossing } = state
  const { goal } = needle
  const stop = veh.medium === 'land' && !crossing.active ? nextStop() : null
  if (needle.of !== p || !stop) needle.known = false
  if (needle.of !== p || stop?.x !== goal.x || stop.y !== goal.y) {
    needle.way = []
    needle.lags = true
  }
  needle.of = p
  needle.pace = Math.max(p.speed, needle.pace - PACE_LOST_PER_SECOND * dt)
  needle.searches = stop !== null
  if (!stop) return
  goal.x = stop.x
  goal.y = stop.y
  stepWayField(goal, p, dt)
  needle.searches = isSearching(goal)
  needle.way = keepToWay(goal, needle.way)
  // The needle stays where it is while the way to a new goal is searched.
  if (!needle.way.length) needle.known &&= needle.searches
  else {
    const turn = shortestTurn(findBearing() - needle.bearing)
    const isSoft = needle.known && !needle.lags
    needle.bearing += isSoft ? clamp(turn * Math.min(1, SHARE_PER_SECOND * dt), -FASTEST * dt, FASTEST * dt) : turn
    needle.known = true
    needle.lags = false
  }
}

/** The place where the player drives off a docked ferry, unless it's the goal. The search knows no way from its deck. */
function gangway(goal: Point) {
  const { ferry, handling } = footing
  if (ferry?.phase !== 'docked' || handling.feelsBanks || distance(ferry, goal) === 0) return
  const ends = [ferry.a, ferry.a + Math.PI].map((end) => placeToward(ferry, end, ferry.dl / 2 + SQUARE))
  return ends.find(({ x, y }) => isOpen(x, y))
}

/** The needle's direction: along the way or the crossing's lane, or straight to the goal if no way is known. */
export const bearingTo = (goal: Point) => (needle.known ? needle.bearing : bearingFrom(state.p, laneToward(goal) ?? gangway(goal) ?? goal))

const LOOKS_AROUND = 24

/** The best direction for setting off: along the way, or else the one that is free the farthest. Null while the way is searched. */
export function streetAhead() {
  const { p } = state
  const { way, searches } = needle
  if (way.length) return bearingFrom(p, lastInSight(p, Math.min(1, way.length - 1), true))
  if (searches) return null
  const free = Array.from({ length: LOOKS_AROUND }, (_, n) => freeAlong(p, (n / LOOKS_AROUND) * 2 * Math.PI))
  return (free.indexOf(Math.max(...free)) / LOOKS_AROUND) * 2 * Math.PI
}
