// Turns the controls into the vehicle's velocity. The order in which a step calls these functions is part of how a vehicle feels.
import { randomIn } from '../../basics/chance.ts'
import { clamp } from '../../basics/clamp.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { playerSettings } from '../data/playerSettings.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { activeEditorBoost } from '../garage/boosts.ts'
import { wallet } from '../garage/wallet.ts'
import { gripFactor } from '../sky/sky.ts'
import { tornadoForce } from '../sky/tornado.ts'
import { state } from '../state.ts'
import { crossingBoostUsable, drainCrossingBoost } from './boostGauge.ts'
import { controls } from './controls.ts'
import { footing } from './footing.ts'
import { freeTurn } from './hull.ts'
import { pushOffBanks } from './walls.ts'

const slope = worldTuning.grade

/** The player's wishes in this step. */
const turning = { pace: 0, speed: 0, throttle: 0, boosting: false, braking: false, snapping: false }

export function readDriver(dt: number) {
  const { p, veh, headstartT } = state
  const free = headstartT > 0 || activeEditorBoost('turbo') !== null
  turning.pace = Math.min(1, Math.abs(p.speed) / (veh.top * playerSettings.speed))
  turning.speed = p.speed
  turning.throttle = controls.up - 0.6 * controls.down
  turning.boosting = (controls.boost > 0 && crossingBoostUsable()) || free
  if (turning.boosting && controls.boost > 0) drainCrossingBoost(dt)
  turning.braking = controls.brake > 0
  turning.snapping = controls.snapT > 0
}

const throttling = () => controls.up > 0 || controls.down > 0

function scaleSpeed(factor: number) {
  state.p.vx *= factor
  state.p.vy *= factor
}

export function steer(dt: number) {
  const { p, veh } = state
  const before = p.a
  p.a += (controls.right - controls.left) * veh.turn * footing.handling.turn(turning) * dt
  p.av = dt > 0 ? (p.a - before) / dt : 0
  freeTurn(p, before)
}

export function pushForward(dt: number) {
  const { p, veh } = state
  p.wallT = Math.max(0, (p.wallT ?? 0) - dt)
  let ux = Math.cos(p.a)
  let uy = Math.sin(p.a)
  const { wallNX = 0, wallNY = 0 } = p
  const into = p.wallT > 0 ? ux * wallNX + uy * wallNY : 0
  if (into < 0) {
    ux -= into * wallNX
    uy -= into * wallNY
  }
  const uphill = clamp(1 + slope.accelPerGrade * state.grade, slope.accelMin, slope.accelMax)
  const thrust = veh.accel * playerSettings.speed * turning.throttle * uphill * dt
  p.vx += ux * thrust
  p.vy += uy * thrust
  if (turning.boosting) scaleSpeed(1 + 0.7 * dt)
}

/** Grip turns the velocity toward the heading. The rest is drift. */
export function grip(dt: number) {
  const { p, veh } = state
  const { handling, surface } = footing
  const cos = Math.cos(p.a)
  const sin = Math.sin(p.a)
  const forward = p.vx * cos + p.vy * sin
  const lateral = p.vy * cos - p.vx * sin
  let hold = veh.grip * (activeEditorBoost('grip-multiplier')?.value ?? 1) * gripFactor()
  if (turning.braking) hold *= handling.brakingGrip
  if ((p.wallT ?? 0) > 0) hold *= handling.wallGrip
  if (surface === Surface.BEACH) hold *= 0.62
  const kept = lateral * (1 - Math.min(1, hold * dt * 6))
  p.vx = forward * cos - kept * sin
  p.vy = forward * sin + kept * cos
  const tornado = tornadoForce(p)
  if (tornado) {
    p.vx += tornado.ax * dt
    p.vy += tornado.ay * dt
    p.a += tornado.spin * dt
  }
  p.drift = Math.abs(lateral) > 60 ? Math.min(1, p.drift + 3 * dt) : Math.max(0, p.drift - 2 * dt)
}

export function slowDown(dt: number) {
  const { p, veh } = state
  const { handling } = footing
  const speed = Math.hypot(p.vx, p.vy)
  if (speed > 0.1) {
    const lost = (handling.drag(throttling(), turning.pace) * (veh.drag ?? 1) * dt * 60) / footing.speed
    scaleSpeed(Math.max(0, speed - lost) / speed)
  }
  if (!turning.braking) return
  scaleSpeed(Math.max(0, 1 - handling.brakes * dt))
  if (Math.hypot(p.vx, p.vy) < 12) scaleSpeed(0)
}

export function limitSpeed() {
  const { p, veh, grade } = state
  const { handling } = footing
  const uphill = handling.hilly ? clamp(1 + slope.topPerGrade * grade, slope.topMin, slope.topMax) : 1
  const boost = (activeEditorBoost('speed-multiplier')?.value ?? 1) * (turning.boosting ? wallet.upgradeEffect('turbotank') : 1)
  const top = veh.top * playerSettings.speed * footing.speed * uphill * boost * gripFactor() * handling.top(turning.pace)
  const speed = Math.hypot(p.vx, p.vy)
  if (speed > top) scaleSpeed(top / speed)
}

/** Updates the slope along the heading (`grade`), and `elev`, which is 1 on a raised road. Both change softly. */
export function feelSlope(dt: number) {
  const { p } = state
  state.elev += ((world.onElevated(p.x, p.y) ? 1 : 0) - state.elev) * Math.min(1, 5 * dt)
  const { dzdx, dzdy } = world.groundGradeAt(p.x, p.y)
  const along = dzdx * Math.cos(p.a) + dzdy * Math.sin(p.a)
  state.grade += (along - state.grade) * Math.min(1, slope.smoothing * dt)
}

/** A hard drift leaves dust behind, and a boat's leaves spray. */
export function raiseDust(dt: number) {
  const { p, particles } = state
  // On average there is at most one speck per sixtieth of a second, at any frame rate.
  if (p.drift <= 0.4 || p.speed <= 80 || Math.random() >= 60 * dt) return
  const spray = footing.handling.feelsBanks
  particles.push({
    x: p.x - 10 * Math.cos(p.a) + randomIn([-3, 3]),
    y: p.y - 10 * Math.sin(p.a) + randomIn([-3, 3]),
    vx: randomIn([-15, 15]),
    vy: randomIn([-15, 15]),
    life: spray ? 0.55 : 0.9,
    r: spray ? randomIn([3, 7]) : randomIn([5, 9]),
    c: spray ? 'rgba(226,244,252,0.62)' : 'rgba(240,220,180,0.55)',
  })
}

const isWater = (x: number, y: number) => world.surfaceAt(x, y) === Surface.WATER

export function feelBanks(dt: number) {
  if (footing.handling.feelsBanks) pushOffBanks(state.p, state.veh, dt, isWater)
}
