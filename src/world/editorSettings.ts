// Reads the settings of the map editor's features: a number may have come as text, and any setting may be missing.
import { type Weather, weathers } from '../assets/weathers.ts'
import { isTable } from '../basics/own.ts'
import { warnOnce } from '../basics/warnOnce.ts'

export function numberOr(setting: unknown, otherwise: number): number {
  const number = Number(setting)
  return Number.isFinite(number) ? number : otherwise
}

/** 0 counts as not set. */
export const amountOr = (setting: unknown, otherwise: number) => numberOr(setting, 0) || otherwise

export const textOr = (setting: unknown, otherwise: string) => (setting ? String(setting) : otherwise)

/** The map editor's angles are in degrees. */
export const radiansOf = (setting: unknown) => (numberOr(setting, 0) * Math.PI) / 180

export function weatherOr(setting: unknown, otherwise: Weather): Weather {
  const weather = weathers.find((one) => one === setting)
  if (setting && !weather) warnOnce(`[weather] "${setting}" is not one of ${weathers.join(', ')}`)
  return weather ?? otherwise
}

/** The records of one of the editor's lists. Whatever else it holds is left out, also when it is no list at all. */
export function recordsOf<T extends object>(list: T[] | undefined, name: string): T[] {
  const records = Array.isArray(list) ? list.filter(isTable) : []
  if (list && records.length !== list.length) warnOnce(`[editor] ${name} has to be a list of records. What else it holds is left out`)
  return records
}
