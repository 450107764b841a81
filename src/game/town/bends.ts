// The places of vehicles on their lanes, and in the bends that lead into the next street or back at a dead end.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import type { Bend, Driver, Way } from '../figures.ts'
import { besideStreet } from './beside.ts'
import { asideAhead } from './sidestep.ts'
import { headingAt, laneOf } from './streets.ts'

/** The result of the functions below. The next call overwrites it. */
const place = { x: 0, y: 0 }

function inLane({ road, dir }: Pick<Way, 'road' | 'dir'>, s: number, aside = 0) {
  const { x, y } = besideStreet(road, s, (laneOf(road) + aside) * dir)
  place.x = x
  place.y = y
  return place
}

/** The value of a curve through three neighbouring control points. A bend has four. */
function between(points: number[], first: number, share: number): number {
  const rest = 1 - share
  return rest * rest * points[first] + 2 * rest * share * points[first + 1] + share * share * points[first + 2]
}

function inBend({ x, y, heading, angle }: Bend, share: number, aside = 0) {
  const fromX = between(x, 0, share)
  const fromY = between(y, 0, share)
  // The curve may swing out at its ends. There `aside` has to lead as far as in the lanes, or the vehicle would jump.
  const ang = heading + angle * share
  place.x = fromX + (between(x, 1, share) - fromX) * share - Math.sin(ang) * aside
  place.y = fromY + (between(y, 1, share) - fromY) * share + Math.cos(ang) * aside
  return place
}

/** The place of the vehicle's front axle, `ahead` px farther on. */
export function placeAhead(car: Driver, ahead: number): Readonly<typeof place> {
  const { bend } = car
  const aside = asideAhead(car, ahead)
  const s = car.s + ahead * car.dir
  const into = bend ? (s - bend.from) * car.dir : 0
  if (!bend || into <= 0) return inLane(car, s, aside)
  return into < bend.len ? inBend(bend, into / bend.len, aside) : inLane(bend.way, bend.way.s + (into - bend.len) * bend.way.dir, aside)
}

const CURVE_STEPS = 8

/** Makes a bend from a place on the road into the way. `handle` returns the length of the curve's handles. */
function curve({ road, dir }: Driver, from: number, way: Way, angle: number, swing: number, handle: (chord: number) => number): Bend {
  const { x: x0, y: y0 } = inLane({ road, dir }, from)
  const { x: x3, y: y3 } = inLane(way, way.s)
  const heading = headingAt({ road, dir, s: from })
  const out = heading + swing
  const back = headingAt(way) - swing
  const pull = handle(Math.hypot(x3 - x0, y3 - y0))
  const bend: Bend = {
    way,
    from,
    x: [x0, x0 + Math.cos(out) * pull, x3 - Math.cos(back) * pull, x3],
    y: [y0, y0 + Math.sin(out) * pull, y3 - Math.sin(back) * pull, y3],
    len: 0,
    heading,
    angle,
  }
  let { x, y } = { x: x0, y: y0 }
  for (let step = 1; step <= CURVE_STEPS; step++) {
    const to = inBend(bend, step / CURVE_STEPS)
    bend.len += Math.hypot(to.x - x, to.y - y)
    x = to.x
    y = to.y
  }
  return bend
}

/** The px that a vehicle needs to turn round, and the angle by which it first swings out in a narrow street. */
const TURNING_PX = 30
const SWING_OUT = 0.6
const NARROW_LANE = 14

/** A bend that leads back in the other lane. */
export function turnRound(car: Driver, from: number): Bend {
  const lane = laneOf(car.road)
  const way: Way = { road: car.road, dir: car.dir > 0 ? -1 : 1, s: from }
  return curve(car, from, way, -Math.PI, lane > NARROW_LANE ? 0 : SWING_OUT, () => Math.max(TURNING_PX, (4 / 3) * lane))
}

/** The distance from a bend's corner to its ends, as a multiple of the vehicle's length. Shorter bends would look jerky. */
const ROOMY = 0.8

/** The bend into the next way. Its corner is where both lanes meet: before the junction for a right turn, beyond it for a left one. */
export function bendInto(car: Driver, next: Way | undefined): Bend {
  const { road, dir } = car
  const end = dir > 0 ? road.len : 0
  const left = Math.max(0, (end - car.s) * dir)
  if (!next) return turnRound(car, end - Math.min(left, TURNING_PX + car.w / 2) * dir)
  const angle = shortestTurn(headingAt(next) - headingAt({ road, dir, s: end }))
  const sin = Math.sin(angle)
  const cos = Math.cos(angle)
  let before = ROOMY * car.w
  let after = before
  if (Math.abs(sin) > 0.3) {
    const lane = laneOf(road)
    const nextLane = laneOf(next.road)
    before -= (lane * cos - nextLane) / sin
    after += (lane - nextLane * cos) / sin
  }
  const from = end - clamp(before, 0, left) * dir
  const way: Way = { ...next, s: clamp(next.s + Math.max(0, after) * next.dir, 0, next.road.len) }
  return curve(car, from, way, angle, 0, (chord) => chord / (3 * Math.cos(angle / 4) ** 2))
}
