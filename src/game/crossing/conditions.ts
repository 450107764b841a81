// Tide and sky of the story's crossing. Every start takes the next entry of the list.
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

/** The condition after `runs` earlier starts. The count comes from storage; `at` finds an entry even for a negative one. */
export const crossingCondition = (runs: number) => crossingConditions.at(runs % crossingConditions.length) as CrossingCondition
