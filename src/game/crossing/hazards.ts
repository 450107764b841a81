// The obstacles in the channel. Each crossing lays them out anew, always in the same places in the same weather.
import { clamp01 } from '../../basics/clamp.ts'
import type { Point, Pose } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { tideLevel } from '../sky/tide.ts'
import { state } from '../state.ts'
import { type CrossingChannel, laneAt } from './channel.ts'

/** The heading `a` is the direction of the lane. */
interface Hazard extends Pose {
  /** The hazard's distance along the route, and its px to the right of the lane's middle. */
  s: number
  off: number
  /** Half the lane's width at that place. */
  hw: number
  r: number
  /** The phase of its motion, in radians. */
  ph: number
  /** The boat has touched it, which counts only once. */
  taken: boolean
  /** How near the boat has come while passing it. */
  pass: 'far' | 'close' | 'touched'
}

/** Pangas, shoals of fish and flocks of gulls drift across the lane. */
export interface Drifter extends Hazard {
  kind: 'panga' | 'fish' | 'gulls'
  drift: number
}

/** A fisherman's net reaches across the lane, from his boat to (fx, fy). */
export interface Fisherman extends Hazard {
  kind: 'pescador'
  fx: number
  fy: number
  /** The player's boat hangs in the net. */
  fouled: boolean
}

export interface Yacht extends Hazard {
  kind: 'yate'
  /** The speed along the route in px per second; negative on the way back. */
  run: number
  /** The jump over its wake has been counted, until the boat leaves the wake. */
  wakeT: boolean
}

export interface Whirlpool extends Hazard {
  kind: 'remolino'
  /** How strongly the whirlpool pulls to the right of the route; negative to the left. */
  pull: number
}

export interface Roots extends Hazard {
  kind: 'roots'
}

export interface Shoal extends Hazard {
  kind: 'banco'
  /** The lowest tide level that covers it. */
  depth: number
  /** The player's boat sits on it. */
  aground: boolean
}

export type CrossingThing = Drifter | Fisherman | Yacht | Whirlpool | Roots | Shoal

export const crossingThings: CrossingThing[] = []

const CROSSING_SEED = 1727562

/**
 * The layout of the shipped channel depends on exactly these numbers. The products are too large to be exact, and their
 * rounding errors are part of the sequence, so Math.imul or BigInt would change it.
 */
export function seededRandom(seed: number) {
  let current = seed
  return () => {
    current = (current * 1103515245 + 12345) & 0x7fffffff
    return current / 0x7fffffff
  }
}

/** The point `off` px to the right of a pose. */
export const beside = ({ x, y, a }: Pose, off: number): Point => ({ x: x - Math.sin(a) * off, y: y + Math.cos(a) * off })

/** Yachts sail only where half the lane's width is at least this. */
export const YACHT_ROOM = 130

/** The nets at these places have half their length, since roots reach into the lane beside them and boats must get past. */
const HALVED_NETS = [5100, 7200, 13500]

/** Lays out all hazards. One draw more or less would move everything that is placed after it. */
export function placeCrossingThings(channel: CrossingChannel) {
  const random = seededRandom(CROSSING_SEED)
  const { total } = channel
  const storm = state.weather === 'storm'
  const phase = () => random() * 2 * Math.PI
  const side = () => (random() < 0.5 ? -1 : 1)
  const place = (s: number, offIn: (hw: number) => number) => {
    const lane = laneAt(channel, s)
    const off = offIn(lane.hw)
    return { s, off, ...lane, ...beside(lane, off), taken: false, pass: 'far' as const }
  }
  crossingThings.length = 0

  for (let s = 500; s < total - 400; s += 420 * (s < 2000 ? 4 : s < 3500 ? 2 : 1)) {
    const luck = random()
    const bank = side()
    const at = place(s, (hw) => (0.25 + random() * 0.75) * hw * bank)
    const ph = phase()
    if (luck < 0.42) crossingThings.push({ ...at, kind: 'panga', r: 26, ph, drift: side() * (0.7 + random() * 0.8) })
    else
      crossingThings.push({
        ...at,
        ...(luck < 0.78 ? { kind: 'fish', r: 34 } : { kind: 'gulls', r: 40 }),
        ph,
        drift: (random() - 0.5) * 0.4,
      })
  }
  for (let s = 900; s < total - 600; s += 700) {
    const bank = side()
    const at = place(s, (hw) => (0.55 + random() * 0.4) * hw * bank)
    const net = (0.35 + random() * 0.25) * at.hw * (HALVED_NETS.includes(s) ? 1 : 2)
    const end = beside(laneAt(channel, s), at.off - net * bank)
    crossingThings.push({ ...at, kind: 'pescador', r: 24, ph: phase(), fx: end.x, fy: end.y, fouled: false })
  }
  for (let s = 1600; s < total - 900; s += 1100) {
    if (laneAt(channel, s).hw < YACHT_ROOM) continue
    const bank = side()
    const at = place(s, (hw) => (0.2 + random() * 0.35) * hw * bank)
    crossingThings.push({ ...at, kind: 'yate', r: 52, ph: phase(), run: side() * (120 + random() * 60), wakeT: false })
  }
  for (let s = 700; s < total - 500; s += storm ? 520 : 900) {
    const at = place(s, (hw) => (random() - 0.5) * hw * 1.1)
    crossingThings.push({ ...at, kind: 'remolino', r: 52, ph: phase(), pull: side() * (16 + random() * 14) * (storm ? 1.4 : 1) })
  }
  for (let s = 380; s < total - 300; s += 190) {
    for (const bank of [-1, 1]) {
      const at = place(s, (hw) => (hw + 10 + random() * 20) * bank)
      crossingThings.push({ ...at, kind: 'roots', r: 22, ph: phase() })
    }
  }
  for (let s = 620; s < total - 420; s += 330) {
    const bank = side()
    const at = place(s, (hw) => (0.15 + random() * 0.45) * hw * bank)
    const ph = phase()
    const depth = 0.28 + random() * 0.5
    const shoal: Shoal = { ...at, kind: 'banco', ph, depth, r: 34 + random() * 30, aground: false }
    if (!crossingThings.some((thing) => liesOn(thing, shoal))) crossingThings.push(shoal)
  }
}

/** The kinds that can't lie on a sandbank. Gulls and roots may, and yachts soon sail on. */
const NEED_WATER = ['panga', 'fish', 'pescador', 'remolino']

/**
 * Whether the thing would lie on the bank, which is longer than wide. Only whirlpools stay at their side of the lane: the others
 * drift or reach across.
 */
function liesOn(thing: CrossingThing, bank: Shoal): boolean {
  const across = thing.kind === 'remolino' ? (thing.off - bank.off) / SHOAL_FORM.across : 0
  return NEED_WATER.includes(thing.kind) && Math.hypot(thing.s - bank.s, across) < bank.r + thing.r / 3
}

/** A sandbank's half length along the lane and half width across it, in multiples of its radius. */
export const SHOAL_FORM = { along: 1.04, across: 0.74 }
/** The whole bank is seen when the tide's level is this far below its top. */
const WHOLE_BELOW = 0.26

/** How much of a sandbank the tide has bared, from 0 to 1. */
export const shoalExposure = ({ depth }: Pick<Shoal, 'depth'>) => clamp01((depth - tideLevel()) / WHOLE_BELOW)

/** The radius of the part of a sandbank that can be seen. */
export const shoalRadius = (bank: Pick<Shoal, 'depth' | 'r'>) => bank.r * (0.5 + 0.5 * shoalExposure(bank))

const onWater = ({ x, y }: Point) => world.surfaceAt(x, y) === Surface.WATER

/** Whether the thing is a sandbank that the tide has left dry. */
export const shoalExposed = (thing: CrossingThing, tide = tideLevel()) => thing.kind === 'banco' && thing.depth > tide && onWater(thing)
