// The place of the sun. It decides every shadow in the town, and how fast some dishes spoil.
import { skies } from '../../assets/weathers.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { state } from '../state.ts'
import { dayFraction, skyBlend, stormLevel } from './sky.ts'

export interface Sun {
  /** The direction in which shadows fall. Its length is 1 by day and less by night, or shadows would be longest at midnight. */
  x: number
  y: number
  /** The sun's height: 1 at noon, 0 at the horizon and by night. */
  alt: number
  /** The number of the sun's position. Pictures with shadows carry it in their key. */
  step: number
}

// Both are fractions of the day. The day's first phase begins after sunrise, hence the negative number.
const SUNRISE = -0.12
const SUNSET = 0.6
/** The number of the sun's positions in a day. Each has the whole town painted anew; with fewer, evening shadows would jump. */
const STEPS = 90
/** The length of (x, y) at midnight. */
const MIDNIGHT = 0.2

const sun: Sun = { x: 0, y: 1, alt: 1, step: -1 }

function moveSun(step: number) {
  const hour = step / STEPS > 1 + SUNRISE ? step / STEPS - 1 : step / STEPS
  const daytime = (hour - SUNRISE) / (SUNSET - SUNRISE)
  // By night the shadows swing back from east to west, so that they don't jump at dawn.
  const across = daytime <= 1 ? daytime : 1 - (hour - SUNSET) / (1 + SUNRISE - SUNSET)
  const length = daytime <= 1 ? 1 : 1 - (1 - MIDNIGHT) * Math.sin(Math.PI * across)
  // Shadows turn from west over south to east, but never point exactly west or east: they would be flat lines.
  const angle = Math.PI * (0.9 - 0.8 * across)
  sun.x = Math.cos(angle) * length
  sun.y = Math.sin(angle) * length
  sun.alt = daytime <= 1 ? Math.sin(Math.PI * daytime) : 0
  sun.step = step
}

/** The sun's position now. All callers share one record, which the next call may change. */
export function sunPosition(): Readonly<Sun> {
  const step = Math.floor((dayFraction() ?? skies[state.weather].hour) * STEPS)
  if (step !== sun.step) moveSun(step)
  return sun
}

const STORM_STEPS = 3

/** The storm's part of `skyInSteps`, as a whole number. The sun's part is `sunPosition().step`. */
export const stormStep = () => Math.round(stormLevel() * STORM_STEPS)

/** The sky for pictures that are kept for a while: it only changes with the steps of the sun and of a storm. */
export const skyInSteps = () => ({
  ...skyBlend((sunPosition().step / STEPS) * worldTuning.day.seconds),
  storm: stormStep() / STORM_STEPS,
})
