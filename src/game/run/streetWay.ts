// Chooses the way to the player's goal as a local driver would: straight on if that is about as short, and on to the next corner
// after a missed one. The way is kept, even if another is as short.
import { distance, type Point } from '../../basics/route.ts'
import { type PlayerBody, state } from '../state.ts'
import { isInSight, isOpen } from './openGround.ts'
import { costAlong, costFrom, type Place, SQUARE, wayFrom } from './wayField.ts'

export const bearingFrom = (a: Point, b: Point) => Math.atan2(b.y - a.y, b.x - a.x)
export const placeToward = ({ x, y }: Point, bearing: number, away: number) => ({
  x: x + Math.cos(bearing) * away,
  y: y + Math.sin(bearing) * away,
})
export const headingOf = ({ speed, vx, vy, a }: PlayerBody) => (speed > 20 ? Math.atan2(vy, vx) : a)

const FARTHEST = 400

/** The px that a vehicle can drive straight in a direction. */
export function freeAlong(from: Point, bearing: number) {
  let away = 0
  while (away < FARTHEST && isOpen(from.x + Math.cos(bearing) * away, from.y + Math.sin(bearing) * away)) away += 4
  return away
}

/** Changes of direction, in radians, that are tried to follow a street. */
const BENDS = [0, 0.08, -0.08, 0.16, -0.16, 0.24, -0.24, 0.32, -0.32]
const SHORTEST = 64
/** A way with one turn less may be this many px longer, since turns take time and can be missed. */
const TURN_WORTH = 40

/** The places straight on along the street, up to the point where the way turns off. Empty if it turns off at once. */
function straightOn(goal: Point, from: Point, course: number, most: number): Place[] {
  const sights = BENDS.map((bend) => freeAlong(from, course + bend))
  const free = Math.max(...sights)
  const street = course + BENDS[sights.indexOf(free)]
  const places: Place[] = []
  let least = most
  let length = 0
  let best = 0
  for (let away = SQUARE; away < free - SQUARE; away += SQUARE) {
    const there = placeToward(from, street, away)
    const cost = SQUARE * costAlong(there, street)
    places.push({ ...there, cost })
    length += cost
    if (away < SHORTEST || away % (2 * SQUARE)) continue
    const whole = length + costFrom(goal, there)
    if (whole > least + TURN_WORTH) continue
    const onward = wayFrom(goal, there, 5)
    if (onward.length < 5 || Math.cos(bearingFrom(there, onward[4]) - street) < -0.2) continue
    least = Math.min(least, whole)
    best = places.length
  }
  return places.slice(0, best)
}

const PLACES = 64
const endsAt = (goal: Point, places: Place[]) => distance(places[places.length - 1], goal) === 0

function lengthen(goal: Point, places: Place[]) {
  while (places.length && places.length < PLACES && !endsAt(goal, places)) {
    const end = places[places.length - 1]
    const before = places[places.length - 5]
    const straight = before ? straightOn(goal, end, bearingFrom(before, end), costFrom(goal, end)) : []
    const onward = wayFrom(goal, end, 6)
    const next = straight.length ? straight : onward.slice(onward.length > 1 ? 1 : 0)
    if (!next.length || distance(next[0], end) === 0) break
    places.push(...next)
  }
  return places
}

/** The time that a fast vehicle needs to turn round. */
const ROUND_SECONDS = 1.8

/** The length of the way from the vehicle to the goal by these places, in px of street. */
function lengthOf(goal: Point, places: Place[]) {
  const { p } = state
  if (!places.length || !isInSight(p, places[0])) return Number.POSITIVE_INFINITY
  const isBehind = Math.cos(headingOf(p) - bearingFrom(p, places[Math.min(2, places.length - 1)])) < 0
  const start = distance(p, places[0]) + (isBehind ? p.speed * ROUND_SECONDS : 0)
  return places.reduce((sum, { cost }) => sum + cost, start + (endsAt(goal, places) ? 0 : costFrom(goal, places[places.length - 1])))
}

/** The player is sent another way only if it's this many px shorter. */
const WORTH_CHANGING = 60

/** The places on the straight line between two others. */
function placesBetween(from: Point, to: Point): Place[] {
  const count = Math.max(0, Math.ceil(distance(from, to) / SQUARE) - 1)
  return Array.from({ length: count }, (_, n) => ({ ...placeToward(from, bearingFrom(from, to), (n + 1) * SQUARE), cost: SQUARE }))
}

function chooseWay(goal: Point, way: Place[]) {
  const { p } = state
  let chosen: Place[] = []
  let least = lengthOf(goal, way) - WORTH_CHANGING
  if (least < Number.POSITIVE_INFINITY) chosen = [...placesBetween(p, way[0]), ...way]
  for (const start of [straightOn(goal, p, headingOf(p), Number.POSITIVE_INFINITY), wayFrom(goal, p, 5)]) {
    const places = lengthen(goal, start)
    const length = lengthOf(goal, places)
    if (length >= least) continue
    least = length
    chosen = places
  }
  return chosen
}

/** A vehicle that is more px away from the way may have left it. */
const ASTRAY = 40
/** A way that is this many px longer than the best one is dropped. This happens when new ground has been loaded. */
const TOO_LONG = 350

/** The next places on the way, beginning with the one that the vehicle has reached. Empty if no way is known. */
export function keepToWay(goal: Point, way: Place[]): Place[] {
  const { p } = state
  // Places are dropped one by one, since the way may come back close to itself, as round the end of a median.
  while (way.length > 1 && distance(p, way[1]) < distance(p, way[0])) way.shift()
  if (!way.length || distance(p, way[0]) > ASTRAY || lengthOf(goal, way) > costFrom(goal, p) + TOO_LONG) return chooseWay(goal, way)
  return way.length < PLACES / 2 ? lengthen(goal, way) : way
}
