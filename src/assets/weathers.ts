/**
 * The game's skies. Their names stand in the texts ("weather.", "sky." and "sky.pick."), their swell in
 * `water.ts` and their colours in `materials.json`; a table that lacks one of them doesn't compile.
 */
export const skies = {
  /** `hour` is the time of day, as a fraction, at which the sun stands when no day is running; `heat` makes dishes spoil faster. */
  sunny: { hour: 0.36, heat: 1 },
  sunset: { hour: 0.54, heat: 0.9 },
  night: { hour: 0.74, heat: 0.7 },
  storm: { hour: 0.36, heat: 1.05 },
} as const
export type Weather = keyof typeof skies
export const weathers = Object.keys(skies) as Weather[]
