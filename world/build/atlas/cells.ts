// Reads the cells of the atlas's tables: numbers, words, counts and places. Errors name the file and the line.
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { seedOf } from '../dice.ts'
import { WORLD_H, WORLD_W } from '../frame.ts'
import { drawBend, type Stop } from './curves.ts'
import { AtlasError, type Row } from './tables.ts'

export function number(row: Row, column: string, missing?: number): number {
  const text = row.cells[column]
  if (text === '' && missing !== undefined) return missing
  const value = Number(text)
  if (text === '' || !Number.isFinite(value)) throw new AtlasError(row.at, `${column} is "${text}", not a number`)
  return value
}

export function numbers(row: Row, column: string): number[] {
  const values = row.cells[column].split(' ').map(Number)
  if (row.cells[column] === '' || !values.every(Number.isFinite))
    throw new AtlasError(row.at, `${column} is "${row.cells[column]}", not numbers`)
  return values
}

/** Reads counts such as "16x36:4 56x56": four of the first and, without a number, one of the second. */
export function readCounts(row: Row, column: string): Map<string, number> {
  const counts = new Map<string, number>()
  for (const part of row.cells[column].split(' ').filter(Boolean)) {
    const [, name, n = '1'] = /^([a-z\d_]+?)(?::(\d+))?$/.exec(part) ?? []
    if (!name) throw new AtlasError(row.at, `"${part}" is not of the form 16x36:4`)
    counts.set(name, (counts.get(name) ?? 0) + Number(n))
  }
  return counts
}

/** Each name as many times as its count says. */
export const listed = (counts: ReadonlyMap<string, number>) => [...counts].flatMap(([name, n]) => Array<string>(n).fill(name))

export function oneOf<T extends string>(row: Row, column: string, words: readonly T[]): T {
  const text = row.cells[column] as T
  if (!words.includes(text)) throw new AtlasError(row.at, `${column} is "${text}", not one of ${words.filter(Boolean).join(', ')}`)
  return text
}

export function flagsOf<T extends string>(row: Row, words: readonly T[]): Set<T> {
  const flags = row.cells.flags ? row.cells.flags.split(',').map((flag) => flag.trim() as T) : []
  const strange = flags.find((flag) => !words.includes(flag))
  if (strange !== undefined) throw new AtlasError(row.at, `the flag "${strange}" is not one of ${words.join(', ')}`)
  return new Set(flags)
}

// Rings may reach a little over the world's edge, so that their strokes and corners stay out of sight.
const OUTSIDE_PX = 400

/** The turn from one point of a bend to the next, in radians. Shores lie on a lattice, so finer bends would be lost. */
const ROAD_TURN = 0.12
const SHORE_TURN = 0.2
/** The distance from one bend of a road to the next: for highways, and for lanes in villages and hills. */
export const HIGHWAY_SWING_PX = 1000
export const LANE_SWING_PX = 430

/** Reads a place "x,y", or "x,y@length" with its distance along the line. */
function readStop(row: Row, place: string, lattice: number, curved: boolean): Stop {
  const [, x, y, , at] = (/^(-?\d+),(-?\d+)(@(\d+))?$/.exec(place) ?? []).map(Number)
  if (x === undefined) throw new AtlasError(row.at, `the place "${place}" is not two whole numbers "x,y"`)
  if (x < -OUTSIDE_PX || x > WORLD_W + OUTSIDE_PX || y < -OUTSIDE_PX || y > WORLD_H + OUTSIDE_PX) {
    throw new AtlasError(row.at, `the place "${place}" lies outside the world (${WORLD_W} × ${WORLD_H} px)`)
  }
  if (x % lattice || y % lattice) throw new AtlasError(row.at, `the place "${place}" is not on the ${lattice}-px lattice`)
  return { x, y, curved, ...(at >= 0 && { at }) }
}

/** Reads a row's places as a line. The line is curved from a "~" to the next "|", and straight elsewhere. */
export function points(row: Row, least: number, lattice = 1, closed = false, swingPx = LANE_SWING_PX): FlatPoints {
  const stops: Stop[] = []
  let curved = false
  let count: number | undefined
  for (const word of row.cells.pts.split(' ').filter(Boolean)) {
    if (/^~\d*$/.test(word)) {
      curved = true
      if (word.length > 1) count = Number(word.slice(1))
    } else if (word === '|') curved = false
    else {
      const stop = readStop(row, word, lattice, curved)
      const before = stops[stops.length - 1]
      if (before && stop.x === before.x && stop.y === before.y) throw new AtlasError(row.at, `the place "${word}" stands twice in a row`)
      stops.push(stop)
    }
  }
  if (stops.length < least) throw new AtlasError(row.at, `it has ${stops.length} of at least ${least} places`)
  if (!stops.some((stop) => stop.curved)) return stops.flatMap(({ x, y }) => [x, y])
  if (closed) stops[0].curved = curved && stops[0].curved
  try {
    const bend = { closed, count, swingPx, seed: seedOf(row.cells.id ?? ''), turn: lattice > 1 ? SHORE_TURN : ROAD_TURN }
    return onLattice(drawBend(stops, bend), lattice)
  } catch (error) {
    throw new AtlasError(row.at, (error as Error).message)
  }
}

/** Rounds a line to the lattice, and drops points that then equal the one before. */
function onLattice(line: FlatPoints, lattice: number): FlatPoints {
  const pts: FlatPoints = []
  for (let i = 0; i < line.length; i += 2) {
    const [x, y] = [line[i], line[i + 1]].map((value) => Math.round(value / lattice) * lattice)
    if (x !== pts.at(-2) || y !== pts.at(-1)) pts.push(x, y)
  }
  return pts
}
