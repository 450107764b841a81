// Lines that bend: the atlas gives a few places of a road or a shore, and the builder draws the curve through them.
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { roll } from '../dice.ts'
import { lineLength } from '../ground/lines.ts'

export interface Stop {
  x: number
  y: number
  /** Whether the line is curved between the stop before and this one. */
  curved: boolean
  /** The stop's distance along the line in px, if the atlas gives it. */
  at?: number
}

interface Bend {
  /** A closed line is a ring, which leads from its last stop to the first and keeps a corner where a curve ends. */
  closed: boolean
  /** The number of points that the line should have. Without it, the bends decide. */
  count?: number
  /** The length in px over which the line bends to one side before it bends to the other. */
  swingPx: number
  /** Seeds the dice for the bends that make the line as long as the atlas wants. */
  seed: number
  /** The turn from one point of a curve to the next, in radians. */
  turn: number
}

const STRIDE_PX = 16
/** The greatest distance between two points, however straight the way. */
const LONGEST_PX = 500
/** Shorter legs have no room for bends of their own. */
const NARROWEST_PX = 130
/** The widest swing in radians: with more, the road would meet itself. */
const WIDEST_SWING = 1.9
/** The share by which a length may be missed: the atlas gives lengths in whole px, and places are only good to a few px. */
const SLACK = 0.012

interface Leg {
  a: Stop
  b: Stop
  /** The directions, as unit vectors, in which the curve leaves a (`out`) and arrives at b (`into`). */
  out: [number, number]
  into: [number, number]
}

const span = (a: Stop, b: Stop) => Math.hypot(b.x - a.x, b.y - a.y)

function heading(a: Stop, b: Stop): [number, number] {
  const length = span(a, b)
  return [(b.x - a.x) / length, (b.y - a.y) / length]
}

/** The line's direction at a stop. The nearer neighbour counts more, so that a long leg doesn't spoil a short one. */
function through(before: Stop, stop: Stop, after: Stop): [number, number] {
  const [near, far] = [span(before, stop), span(stop, after)]
  const [a, b] = [heading(before, stop), heading(stop, after)]
  return [(a[0] * far + b[0] * near) / (near + far), (a[1] * far + b[1] * near) / (near + far)]
}

function legsOf(stops: Stop[], closed: boolean): Leg[] {
  const at = (i: number): Stop | undefined => (closed ? stops[(i + stops.length) % stops.length] : stops[i])
  const direction = (i: number, own: [number, number]) => {
    const [before, stop, after] = [at(i - 1), at(i)!, at(i + 1)]
    if (!before || !after) return own
    return closed && stop.curved !== after.curved ? own : through(before, stop, after)
  }
  return stops.slice(closed ? 0 : 1).map((_, k) => {
    const i = closed ? k : k + 1
    const [a, b] = [at(i - 1)!, at(i)!]
    const own = heading(a, b)
    return { a, b, out: direction(i - 1, own), into: direction(i, own) }
  })
}

/**
 * Meanders as a river or a country road does: the direction swings evenly from side to side, by `swing` radians at most.
 * Each step of the result is a place along the straight way and beside it, both as shares of that way's length.
 */
function meander({ a, b }: Leg, seed: number, swing: number, swings: number, steps: number): [along: number, beside: number][] {
  const chance = (what: number) => roll(seed, a.x + b.x, a.y + b.y + what)
  const widths = Array.from({ length: swings + 1 }, (_, i) => 0.7 + 0.6 * chance(i + 1))
  const all = widths.reduce((sum, width) => sum + width, 0) - (widths[0] + widths[swings]) / 2
  const side = chance(0) < 0.5 ? -1 : 1
  const places: [number, number][] = [[0, 0]]
  let [along, beside, k, start] = [0, 0, 0, -widths[0] / 2]
  for (let i = 0; i < steps; i++) {
    const t = (i + 0.5) / steps
    while (k < swings && t * all > start + widths[k]) start += widths[k++]
    // Toward both ends the swing fades, so that the road keeps the curve's direction there.
    const end = Math.min(1, (Math.min(t, 1 - t) * all) / 0.4)
    const angle = swing * end * Math.sin((Math.PI * (t * all - start)) / widths[k]) * (k % 2 ? -side : side)
    along += Math.cos(angle)
    beside += Math.sin(angle)
    places.push([along, beside])
  }
  return places.map(([x, y]) => [x / along, (y - (x / along) * beside) / along])
}

/** Draws a leg in many small steps. More `swing` makes it longer, an `ease` below 1 makes it straighter. */
function trace(leg: Leg, seed: number, swing: number, swings: number, ease: number): FlatPoints {
  const { a, b, out, into } = leg
  const length = span(a, b)
  const steps = Math.max(4, Math.ceil((length * (1 + swing)) / STRIDE_PX))
  const [dx, dy] = heading(a, b)
  return meander(leg, seed, length > NARROWEST_PX ? swing : 0, swings, steps).flatMap(([t, off]) => {
    const [t2, t3] = [t * t, t * t * t]
    const [h0, h1, h2, h3] = [2 * t3 - 3 * t2 + 1, t3 - 2 * t2 + t, 3 * t2 - 2 * t3, t3 - t2]
    const pull = length * ease
    const x = h0 * a.x + h1 * pull * out[0] + h2 * b.x + h3 * pull * into[0]
    const y = h0 * a.y + h1 * pull * out[1] + h2 * b.y + h3 * pull * into[1]
    return [x - dy * off * length, y + dx * off * length]
  })
}

/** For each step the number of points that the line needs from its start to there. */
function needs(pts: FlatPoints, turn: number): number[] {
  const sums = [0]
  let last: number | undefined
  for (let i = 2; i < pts.length; i += 2) {
    const [dx, dy] = [pts[i] - pts[i - 2], pts[i + 1] - pts[i - 1]]
    const angle = Math.atan2(dy, dx)
    const turned = last === undefined ? 0 : Math.abs(((angle - last + 3 * Math.PI) % (2 * Math.PI)) - Math.PI)
    last = angle
    sums.push(sums[sums.length - 1] + Math.hypot(dx, dy) / LONGEST_PX + turned / turn)
  }
  return sums
}

/** Picks `count` points between the line's ends, closer together where it bends. */
function pick(pts: FlatPoints, sums: number[], count: number): FlatPoints {
  const picked: FlatPoints = []
  const all = sums[sums.length - 1]
  for (let k = 1, i = 1; k <= count; k++) {
    const wanted = (k * all) / (count + 1)
    while (sums[i] < wanted) i++
    const t = (wanted - sums[i - 1]) / (sums[i] - sums[i - 1])
    picked.push(pts[i * 2 - 2] + t * (pts[i * 2] - pts[i * 2 - 2]), pts[i * 2 - 1] + t * (pts[i * 2 + 1] - pts[i * 2 - 1]))
  }
  return picked
}

/** Looks for the value between `low` and `high` at which the rising function `tried` returns `wanted`. */
function solve(low: number, high: number, wanted: number, tried: (x: number) => number) {
  let [under, over] = [tried(low) - wanted, tried(high) - wanted]
  for (let i = 0; i < 9; i++) {
    // The next guess lies where a straight line through both ends would meet the wanted value, but not too near to an end.
    const part = Math.min(0.9, Math.max(0.1, under / (under - over || -1)))
    const middle = low + part * (high - low)
    const off = tried(middle) - wanted
    if (Math.abs(off) < 0.5) return
    if (off < 0) [low, under] = [middle, off]
    else [high, over] = [middle, off]
  }
}

/** Draws the line through the stops. Throws the reason if it can't have the length that the atlas wants. */
export function drawBend(stops: Stop[], { closed, count, swingPx, seed, turn }: Bend): FlatPoints {
  const legs = legsOf(stops, closed)
  const wants: number[] = []
  let shares: number[] = []
  const between: FlatPoints[] = []
  /** Draws the legs from `first` to `last`, and returns their length. */
  const draw = (first: number, last: number, swing: number, stretched: number, ease = 1): number => {
    let length = 0
    for (let i = first; i <= last; i++) {
      const { a, b } = legs[i]
      between[i] = []
      if (b.curved) {
        const steps = trace(legs[i], seed, swing, Math.max(1, Math.round((span(a, b) * stretched) / swingPx)), ease)
        const sums = needs(steps, turn)
        wants[i] = sums[sums.length - 1]
        between[i] = pick(steps, sums, shares[i] ?? Math.max(0, Math.ceil(wants[i]) - 1))
      }
      length += lineLength([a.x, a.y, ...between[i], b.x, b.y])
    }
    return length
  }
  const drawAll = () => {
    for (let first = 0, last = 0; last < legs.length; last++) {
      const { b } = legs[last]
      if (b.at === undefined && last < legs.length - 1) continue
      const smooth = draw(first, last, 0, 1)
      if (b.at !== undefined) {
        const asked = b.at - (legs[first].a.at ?? 0)
        const straight = draw(first, last, 0, 1, 0)
        const stretched = asked / straight
        if (straight > asked * (1 + SLACK) + 4)
          throw new Error(`the way to ${b.x},${b.y} is ${Math.round(straight)} px long at least, not ${asked}`)
        if (smooth > asked) solve(0, 1, asked, (ease) => draw(first, last, 0, 1, ease))
        else if (draw(first, last, WIDEST_SWING, stretched) < asked * (1 - SLACK))
          throw new Error(`the way to ${b.x},${b.y} is ${Math.round(smooth)} px long, not ${asked}: give more places on it`)
        else solve(0, WIDEST_SWING, asked, (swing) => draw(first, last, swing, stretched))
      }
      first = last + 1
    }
  }
  drawAll()
  if (count !== undefined) {
    // Each leg gets its share of the wanted number of points. The roundings are carried on, so that the sum is right.
    const all = wants.reduce((sum, want) => sum + want, 0)
    let owed = 0
    shares = legs.map((_, i) => {
      owed += ((count - stops.length) * (wants[i] ?? 0)) / all
      const share = Math.max(0, Math.round(owed))
      owed -= share
      return share
    })
    drawAll()
  }
  const line = legs.flatMap(({ b }, i) => [...between[i], b.x, b.y])
  return closed ? line : [stops[0].x, stops[0].y, ...line]
}
