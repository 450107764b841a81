// Moves the things in the channel, and lets the boat meet them. Each thing looks for the boat anew, since a knock by the one before
// may have put it back to a gate.
import type { Point, Pose } from '../../basics/route.ts'
import { translate } from '../../i18n/text.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { shakeCamera } from '../camera.ts'
import { gainCrossingBoost } from '../drive/boostGauge.ts'
import { floatOverPlayer, state } from '../state.ts'
import { type CrossingChannel, channelOf, laneAt } from './channel.ts'
import { catchFish, crossingInk, knockHull } from './crossing.ts'
import {
  beside,
  type CrossingThing,
  crossingThings,
  type Drifter,
  type Fisherman,
  SHOAL_FORM,
  type Shoal,
  shoalExposed,
  shoalRadius,
  YACHT_ROOM,
  type Yacht,
} from './hazards.ts'

/** Things more px away than this can be skipped. Nets are the longest, and a boat must also be seen to leave them. */
const REACH = 400
/** Drifters turn back at this share of the lane's half width. */
const DRIFT_EDGE = 0.95
/** Yachts turn back this many px before either end of the route. */
const YACHT_END = 600
/** The wake's crest runs `out` px outside a yacht's hull. A boat within `reach` px is on it, and beyond `over` px has left it. */
const WAKE = { out: 46, reach: 18, over: 40 }
const JUMP_SPEED = 200
const AGROUND_KNOCK_SPEED = 220
/** A boat in a net loses this multiple of its present speed per second. Getting over a net takes one to two seconds. */
const NET_DRAG = 10
const NEAR_MISS_CLEARANCE = 30
const NEAR_MISS_OVER = 60
const STREAK_SECONDS = 4

/** The pace of each thing's motion, in radians per second. */
const phaseRate: Record<CrossingThing['kind'], number> = {
  panga: 1.4,
  fish: 1.4,
  gulls: 3.2,
  pescador: 1.4,
  yate: 1.4,
  remolino: 1.9,
  roots: 0,
  banco: 1.4,
}

export function stepCrossingThings(dt: number) {
  const { crossing, veh, p } = state
  const channel = crossing.active && channelOf(crossing.ferry)
  if (!channel) return
  const half = Math.max(veh.w || 30, veh.h || 12) / 2
  for (const thing of crossingThings) {
    thing.ph += phaseRate[thing.kind] * dt
    if ('drift' in thing) drift(thing, dt)
    else if (thing.kind === 'yate') sail(thing, channel, dt)
    const dx = p.x - thing.x
    const dy = p.y - thing.y
    if (dx > REACH || dx < -REACH || dy > REACH || dy < -REACH) continue
    const away = thing.kind === 'pescador' ? distanceToNet(thing, p) : Math.hypot(dx, dy)
    const meet = meetings[thing.kind] as (thing: CrossingThing, away: number, half: number, dt: number) => void
    meet(thing, away, half, dt)
  }
}

function drift(thing: Drifter, dt: number) {
  // Some things start beyond the edge. They must drift inward: turning back at every step would make them tremble.
  if (Math.abs(thing.off) > DRIFT_EDGE * thing.hw) thing.drift = -Math.sign(thing.off) * Math.abs(thing.drift)
  const step = thing.drift * dt * 12
  thing.off += step
  thing.x -= Math.sin(thing.a) * step
  thing.y += Math.cos(thing.a) * step
}

function sail(yacht: Yacht, channel: CrossingChannel, dt: number) {
  const s = yacht.s + yacht.run * dt
  const lane = laneAt(channel, s)
  // A yacht turns back where the route ends and where it would run ashore.
  if (s < YACHT_END || s > channel.total - YACHT_END || lane.hw < YACHT_ROOM) {
    yacht.run = -yacht.run
    return
  }
  yacht.s = s
  Object.assign(yacht, beside(lane, yacht.off))
  yacht.a = lane.a + (yacht.run < 0 ? Math.PI : 0)
}

/**
 * How far a boat is from the middle of a sandbank, as a share of the distance at which its hull touches the sand. The bank is met as
 * it's seen: longer than wide, and smaller while the tide is high.
 */
function offShoal(shoal: Shoal, { x, y }: Point, halfLength: number, halfWidth: number) {
  const [dx, dy] = [x - shoal.x, y - shoal.y]
  const [cos, sin] = [Math.cos(shoal.a), Math.sin(shoal.a)]
  const radius = shoalRadius(shoal)
  const along = (dx * cos + dy * sin) / (SHOAL_FORM.along * radius + halfLength)
  const across = (dy * cos - dx * sin) / (SHOAL_FORM.across * radius + halfWidth)
  return Math.hypot(along, across)
}

const distanceToNet = ({ x, y, fx, fy }: Fisherman, boat: Pose) => nearestOnPolyline([x, y, fx, fy], boat.x, boat.y).d

/** One function for each kind of thing that the boat meets. `away` is their distance, `half` half the boat's length. */
const meetings: {
  [Kind in CrossingThing['kind']]: (thing: CrossingThing & { kind: Kind }, away: number, half: number, dt: number) => void
} = {
  panga(panga, away, half) {
    runInto(panga, away, half, 90)
    countNearMiss(panga, away, half, panga.taken)
  },

  roots(roots, away, half) {
    runInto(roots, away, half, 90)
  },

  fish(fish, away, half) {
    if (fish.taken || away > fish.r + half) return
    fish.taken = true
    catchFish(3)
  },

  gulls(gulls, away, half) {
    if (gulls.taken || away > gulls.r + half) return
    gulls.taken = true
    state.gullBlind = 0.7
  },

  yate(yacht, away, half, dt) {
    rideWake(yacht, away, dt)
    runInto(yacht, away, half, 120)
    if (away > yacht.r + half + 30) yacht.taken = false
    countNearMiss(yacht, away, half, yacht.taken)
  },

  pescador(fisherman, away, half, dt) {
    if (away < half + 8) {
      scaleSpeed(Math.exp(-NET_DRAG * dt))
      if (!fisherman.fouled) {
        fisherman.fouled = true
        floatOverPlayer(translate('crossing.hit.red'), crossingInk.caught)
        shakeCamera(1.5)
      }
    } else if (away > half + 40) fisherman.fouled = false
    countNearMiss(fisherman, away, half, fisherman.fouled)
  },

  remolino({ r, a, pull }, away, half, dt) {
    const { p } = state
    const hold = 1 - away / (r + half)
    if (hold <= 0) return
    p.vx -= Math.sin(a) * pull * hold * dt * 6
    p.vy += Math.cos(a) * pull * hold * dt * 6
    p.a += Math.sign(pull) * hold * dt * 1.1
  },

  banco(shoal, _away, half, dt) {
    const { crossing, p, veh } = state
    const off = offShoal(shoal, p, half, Math.min(veh.w || 30, veh.h || 12) / 2)
    if (off > 1.15) shoal.aground = false
    if (off >= 1) return
    if (!shoalExposed(shoal)) {
      shoal.aground = false
      return
    }
    const speed = Math.hypot(p.vx, p.vy)
    scaleSpeed(1 - Math.min(0.92, (1 - off) * 3.2 * dt))
    if (shoal.aground) return
    shoal.aground = true
    if (crossing.level && speed > AGROUND_KNOCK_SPEED) return knockHull('banco')
    floatOverPlayer(translate('crossing.aground'), crossingInk.caught)
    shakeCamera(2)
  },
}

function scaleSpeed(factor: number) {
  state.p.vx *= factor
  state.p.vy *= factor
}

function runInto(thing: CrossingThing & { kind: 'panga' | 'roots' | 'yate' }, away: number, half: number, push: number) {
  const { p } = state
  if (thing.taken || away > thing.r + half) return
  thing.taken = true
  if (away > 0.001) {
    p.vx += ((p.x - thing.x) / away) * push
    p.vy += ((p.y - thing.y) / away) * push
  }
  knockHull(thing.kind)
}

/** A fast boat jumps over the wake, a slow one is turned by it. */
function rideWake(yacht: Yacht, away: number, dt: number) {
  const { crossing, p } = state
  const fromCrest = Math.abs(away - yacht.r - WAKE.out)
  if (fromCrest > WAKE.over) yacht.wakeT = false
  if (fromCrest >= WAKE.reach) return
  if (Math.hypot(p.vx, p.vy) <= JUMP_SPEED) {
    p.a += Math.sign(yacht.run) * 0.8 * dt
    return
  }
  if (yacht.wakeT) return
  yacht.wakeT = true
  gainCrossingBoost(0.25)
  crossing.jumps++
  state.score += 60
  floatOverPlayer(translate('crossing.jump'), crossingInk.good)
}

/** A boat that rams something comes close to it first, so a near miss counts only once the boat is past. */
function countNearMiss(thing: CrossingThing, away: number, half: number, touched: boolean) {
  const { crossing } = state
  const clearance = away - thing.r - half
  if (touched) thing.pass = 'touched'
  else if (clearance < NEAR_MISS_CLEARANCE && thing.pass === 'far') thing.pass = 'close'
  if (clearance <= NEAR_MISS_OVER) return
  const missed = thing.pass === 'close'
  thing.pass = 'far'
  if (!missed) return
  crossing.near++
  crossing.streak++
  crossing.streakT = STREAK_SECONDS
  crossing.bestStreak = Math.max(crossing.bestStreak, crossing.streak)
  gainCrossingBoost(0.16)
  state.score += 15 * crossing.streak
  floatOverPlayer(translate('crossing.nearMiss') + (crossing.streak > 1 ? ` x${crossing.streak}` : ''), crossingInk.good)
}
