// The sky's clock: the phases of the day, and storms with rain, wet roads and lightning. A run can also start in a storm
// while no day is running.
import type { Weather } from '../../assets/weathers.ts'
import { randomIn } from '../../basics/chance.ts'
import { translate } from '../../i18n/text.ts'
import { dayPhases, worldTuning } from '../data/worldTuning.ts'
import { floatOverPlayer, state } from '../state.ts'

const { day } = worldTuning

export const dayCycle = {
  on: false,
  /** The time in seconds since the first morning. */
  t: 0,
  phase: -1,
  stormIn: 0,
  /** The seconds until the storm ends; infinite for a storm that lasts the whole run. */
  stormLeft: 0,
  /** How strong the storm is, and how wet the roads are, from 0 to 1. */
  storm: 0,
  wet: 0,
  boltIn: 0,
  /** The seconds until the flash is over. */
  bolt: 0,
  days: 0,
  severity: 0,
  /** The severity of the storm that made the roads wet. */
  wetSeverity: 0,
}

const BOLT_SECONDS = 0.18

const fractionOf = (t: number) => (t % day.seconds) / day.seconds

export const dayCycleOn = () => dayCycle.on
export const dayFraction = () => (dayCycle.on ? fractionOf(dayCycle.t) : null)

export function phaseAt(t: number): number {
  const fraction = fractionOf(t)
  let end = 0
  const phase = dayPhases.findIndex(({ share }) => (end += share) > fraction)
  return phase < 0 ? dayPhases.length - 1 : phase
}

const stormRuns = () => dayCycle.stormLeft > 0

/** The weather that the running day has by itself. */
export const dayWeather = (): Weather => (stormRuns() ? 'storm' : dayPhases[dayCycle.phase].weather)

/** Whether the sky is the running day's. It isn't after something else has set the weather, such as a zone of the map editor. */
export const isDaySky = () => dayCycle.on && state.weather === dayWeather()

function applyPhase(silent = false) {
  const phase = phaseAt(dayCycle.t)
  if (phase === dayCycle.phase) return
  dayCycle.phase = phase
  if (stormRuns()) return
  const wasNight = state.weather === 'night'
  state.weather = dayPhases[phase].weather
  // Dawn has the weather "sunset", so nothing is shown after a night: the player would read of a sunset in the morning.
  if (!silent && !wasNight) floatOverPlayer(translate(`sky.${state.weather}`), '#f4d77a')
}

/** Starts or stops the day's clock. `at` is a fraction of the day. A storm from an earlier run ends, and fades as usual. */
export function setDayCycle(on: boolean, at = 0) {
  Object.assign(dayCycle, { on, t: at * day.seconds, phase: -1, stormLeft: 0, stormIn: randomIn(day.stormEverySeconds) })
  if (on) applyPhase(true)
}

function beginStorm(seconds: number) {
  dayCycle.stormLeft = seconds
  dayCycle.severity = randomIn(day.stormSeverity)
  dayCycle.boltIn = randomIn(day.lightningEverySeconds)
  state.weather = 'storm'
}

/** Begins a storm at full strength. While no day is running, it never ends. */
export function forceStorm() {
  beginStorm(dayCycle.on ? randomIn(day.stormLastsSeconds) : Number.POSITIVE_INFINITY)
  dayCycle.storm = dayCycle.wet = 1
  dayCycle.wetSeverity = dayCycle.severity
}

function stepLightning(dt: number) {
  dayCycle.bolt = Math.max(0, dayCycle.bolt - dt)
  dayCycle.boltIn -= dt
  if (dayCycle.boltIn > 0) return
  dayCycle.bolt = BOLT_SECONDS
  dayCycle.boltIn = randomIn(day.lightningEverySeconds)
}

function clearUp() {
  state.weather = dayPhases[phaseAt(dayCycle.t)].weather
  dayCycle.stormIn = randomIn(day.stormEverySeconds)
  floatOverPlayer(translate('sky.clearing'), '#9fd7ef')
}

function stepStorm(dt: number) {
  if (!stormRuns()) {
    dayCycle.storm = Math.max(0, dayCycle.storm - dt / day.stormEaseSeconds)
    dayCycle.bolt = Math.max(0, dayCycle.bolt - dt)
    dayCycle.wet = Math.max(0, dayCycle.wet - dt / day.stormDryingSeconds)
    return
  }
  dayCycle.stormLeft -= dt
  dayCycle.storm = Math.min(1, dayCycle.storm + dt / day.stormBuildSeconds)
  dayCycle.wet = 1
  dayCycle.wetSeverity = dayCycle.severity
  if (dayCycle.storm > 0.55) stepLightning(dt)
  if (!stormRuns()) clearUp()
}

export function stepDayCycle(dt: number) {
  stepStorm(dt)
  if (!dayCycle.on) return
  dayCycle.t += dt
  dayCycle.days = dayCycle.t / day.seconds
  applyPhase()
  if (stormRuns() || dayCycle.storm > 0) return
  dayCycle.stormIn -= dt
  if (dayCycle.stormIn > 0) return
  beginStorm(randomIn(day.stormLastsSeconds))
  floatOverPlayer(translate('sky.storm'), '#9fd7ef')
}

export const stormLevel = () => dayCycle.storm
export const stormSeverity = () => (dayCycle.storm > 0 ? dayCycle.severity : 0)
export const rainIntensity = () => dayCycle.storm * dayCycle.severity
export const wetness = () => dayCycle.wet
export const lightningFlash = () => Math.max(0, dayCycle.bolt) / BOLT_SECONDS
export const isDark = () => state.weather === 'night' || dayCycle.storm > 0.45
export const tornadoWeather = () => dayCycle.storm > 0.6 && dayCycle.severity >= day.tornadoAbove

/** The share of grip and top speed that is left on wet roads. */
export const gripFactor = () => 1 - (1 - day.stormWetGrip) * dayCycle.wet * (0.55 + 0.45 * dayCycle.wetSeverity)

/** After this share of a phase the sky begins to change into that of the next phase. */
const BLEND_FROM = 0.66

export interface SkyBlend {
  /** The sky changes from `from` to `to`, and `k` is the share of the change that is done. */
  from: Weather
  to: Weather
  k: number
  /** How far a storm covers the sky, from 0 to 1. */
  storm: number
}

/** The day's sky at the time `t`, or else the weather's. */
export function skyBlend(t = dayCycle.t): SkyBlend {
  const { storm } = dayCycle
  if (!isDaySky()) return { from: state.weather, to: state.weather, k: 0, storm }
  const phase = phaseAt(t)
  const before = dayPhases.slice(0, phase).reduce((sum, { share }) => sum + share, 0)
  const through = (fractionOf(t) - before) / dayPhases[phase].share
  const k = Math.max(0, (through - BLEND_FROM) / (1 - BLEND_FROM))
  return { from: dayPhases[phase].weather, to: dayPhases[(phase + 1) % dayPhases.length].weather, k, storm }
}
