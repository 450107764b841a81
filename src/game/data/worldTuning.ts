// The numbers of the living town: population, buses, day, weather, tide, and what a slope does to a vehicle.
import document from '../../assets/worldTuning.json' with { type: 'json' }

/** A list of numbers in the document is a range: lowest and highest. */
type Tuned<T> = { [K in keyof T]: T[K] extends number[] ? [number, number] : T[K] extends unknown[] ? T[K] : Tuned<T[K]> }

export const worldTuning = document as Tuned<typeof document>
