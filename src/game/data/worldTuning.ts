// The numbers of the living town: population, buses, day, weather, tide, and what a slope does to a vehicle.
import { type Weather, weathers } from '../../assets/weathers.ts'
import document from '../../assets/worldTuning.json' with { type: 'json' }

/** In the document a list of two numbers is a range, from the lowest to the highest. */
type Tuned<T> = { [K in keyof T]: T[K] extends number[] ? [number, number] : T[K] extends unknown[] ? T[K] : Tuned<T[K]> }

export const worldTuning = document as Tuned<typeof document>

export const dayPhases = document.day.phases.map(({ weather: name, share }): { weather: Weather; share: number } => {
  const weather = weathers.find((one) => one === name)
  if (!weather) throw new Error(`worldTuning.json: a phase of the day has the weather "${name}", which is none of ${weathers.join(', ')}`)
  return { weather, share }
})
