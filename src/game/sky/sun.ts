// Where the sun stands: every shadow in the town follows it, and so does a dish that the sun spoils.
import { skies } from '../../assets/weathers.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { state } from '../state.ts'
import { dayFraction, skyBlend, stormLevel } from './sky.ts'

export interface Sun {
  /** The direction in which shadows fall. Of length 1 by day; by night it shrinks, or midnight had the longest shadows. */
  x: number
  y: number
  /** 1 at noon, 0 at the horizon and by night. */
  alt: number
  /** Changes whenever the rest does; pictures that hold shadows carry it in their key. */
  step: number
}

// Fractions of the day: the first phase begins with the sun already up, and the last ends with the dawn.
const SUNRISE = -0.12
const SUNSET = 0.6
/** Each repaints the whole town; fewer would make evening shadows jump. */
const STEPS = 90
/** The length of (x, y) at midnight. */
const MIDNIGHT = 0.2

const sun: Sun = { x: 0, y: 1, alt: 1, step: -1 }

function moveSun(step: number) {
  const hour = step / STEPS > 1 + SUNRISE ? step / STEPS - 1 : step / STEPS
  const daytime = (hour - SUNRISE) / (SUNSET - SUNRISE)
  // By night the shadows swing back from east to west, and nothing jumps at dawn.
  const across = daytime <= 1 ? daytime : 1 - (hour - SUNSET) / (1 + SUNRISE - SUNSET)
  const length = daytime <= 1 ? 1 : 1 - (1 - MIDNIGHT) * Math.sin(Math.PI * across)
  // From west over south to east, never quite level: low suns would draw shadows without any height.
  const angle = Math.PI * (0.9 - 0.8 * across)
  sun.x = Math.cos(angle) * length
  sun.y = Math.sin(angle) * length
  sun.alt = daytime <= 1 ? Math.sin(Math.PI * daytime) : 0
  sun.step = step
}

/** Asked many times per frame: one record, good until the next call. */
export function sunPosition(): Readonly<Sun> {
  const step = Math.floor((dayFraction() ?? skies[state.weather].hour) * STEPS)
  if (step !== sun.step) moveSun(step)
  return sun
}

const STORM_STEPS = 3

/** Of what lightens up or darkens the town's ground; changes whenever `skyInSteps` does for another reason than the sun. */
export const stormStep = () => Math.round(stormLevel() * STORM_STEPS)

/** The sky for pictures that are painted once for a while: it only turns with the sun's steps, and with a storm's. */
export const skyInSteps = () => ({
  ...skyBlend((sunPosition().step / STEPS) * worldTuning.day.seconds),
  storm: stormStep() / STORM_STEPS,
})
