// The sea rises and falls twice a day, higher at new and full moon, and higher still in a storm.
import { clamp01 } from '../../basics/clamp.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { state } from '../state.ts'
import { dayCycle, dayFraction } from './sky.ts'

const { day, tide } = worldTuning
const PERIOD = day.seconds * tide.periodFraction

export const tideModel = {
  /** The time in seconds since the tide was set. */
  t: 0,
  /** The tide's phase at `t` 0, in turns. */
  phase: 0,
  surge: 0,
  level: 0.5,
  rising: true,
}

/** 0 is new moon, 0.5 full moon. */
export const moonPhase = () => (dayCycle.days / tide.moonDays) % 1
export const moonFullness = () => 1 - Math.abs(0.5 - moonPhase()) * 2

export const tideRange = () => tide.neapRange + (tide.springRange - tide.neapRange) * Math.abs(Math.cos(2 * Math.PI * moonPhase()))

/** The level without a storm's surge. While a day is running, the tide follows the day's clock instead of `t`. */
export function tideAt(t: number): number {
  const fraction = dayFraction()
  const turns = (fraction === null ? t : fraction * day.seconds) / PERIOD + tideModel.phase
  return 0.5 - 0.5 * Math.cos(2 * Math.PI * turns) * tideRange()
}

export function stepTide(dt: number) {
  const before = tideModel.level
  tideModel.t += dt
  const surge = state.weather === 'storm' ? tide.stormSurge : 0
  tideModel.surge += (surge - tideModel.surge) * Math.min(1, tide.surgeRate * dt)
  tideModel.level = clamp01(tideAt(tideModel.t) + tideModel.surge)
  if (Math.abs(tideModel.level - before) > 1e-5) tideModel.rising = tideModel.level > before
  state.tide = tideModel.level
  state.tideRising = tideModel.rising
}

/** Sets the tide to a level, from which it rises. */
export function setTide(level = 0.5) {
  const start = clamp01(level)
  Object.assign(tideModel, { t: 0, phase: Math.acos(1 - 2 * start) / (2 * Math.PI), surge: 0, level: start, rising: true })
}

export const tideLevel = () => tideModel.level

export function tideState(level = tideModel.level): 'baja' | 'alta' | 'subiendo' | 'bajando' {
  if (level < 0.22) return 'baja'
  if (level > 0.78) return 'alta'
  return tideModel.rising ? 'subiendo' : 'bajando'
}
