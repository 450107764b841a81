// The tide and the sky of the story's crossing. They take turns over its starts.
import type { Weather } from '../../assets/weathers.ts'

interface CrossingCondition {
  id: 'bajamar' | 'atardecer' | 'pleamar' | 'aguacero'
  weather: Weather
  tide: number
}

const crossingConditions: CrossingCondition[] = [
  { id: 'bajamar', weather: 'sunny', tide: 0.08 },
  { id: 'atardecer', weather: 'sunset', tide: 0.45 },
  { id: 'pleamar', weather: 'night', tide: 0.9 },
  { id: 'aguacero', weather: 'storm', tide: 0.7 },
]

/** Of the start before which there were `runs` others. The count comes from storage, and `at` finds an entry for any number. */
export const crossingCondition = (runs: number) => crossingConditions.at(runs % crossingConditions.length) as CrossingCondition
