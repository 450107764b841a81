// Reads the atlas's lots: their names, their uses and the things that stand on them.
import type { Parcel } from '../../../src/world/manifestTypes.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { oneOf, points } from './cells.ts'
import { documents } from './documents.ts'
import { AtlasError, type Row } from './tables.ts'

const uses = [
  'plaza',
  'stadium',
  'garden',
  'park',
  'church',
  'cathedral',
  'boulevard',
  'civic',
  'lot',
  'school',
  'kinder',
  'campus',
  'market',
  'fuel',
  'patio',
] as const

type Decor = Pick<Parcel, 'sport' | 'lm' | 'groundColor' | 'kerbColor' | 'river' | 'statue' | 'bus' | 'kiosco'>

export interface AtlasLot {
  id: string
  name: string
  use: (typeof uses)[number]
  decor: Decor
  /** The id of a stadium whose whole pitch the lot is. Such a lot has no points of its own. */
  whole?: string
  pts: FlatPoints
  at: string
}

export function readLot(row: Row): AtlasLot {
  const { id, name, sport } = row.cells
  const words = new Map<string, string>()
  for (const word of row.cells.decor.split(' ').filter(Boolean)) {
    const [key, value = ''] = word.split('=')
    words.set(key, value)
  }
  const take = (word: string) => {
    const value = words.get(word)
    words.delete(word)
    return value
  }
  const has = (word: string) => words.delete(word)

  const [whole, lm, groundColor, kerbColor, statue, bus] = ['whole', 'lm', 'ground', 'kerb', 'statue', 'bus'].map(take)
  if (lm && !documents.landmarks.some((landmark) => landmark.id === lm)) throw new AtlasError(row.at, `there is no landmark "${lm}"`)
  const shelter = bus?.split(',').map(Number)
  if (shelter && !(shelter.length === 4 && shelter.every(Number.isFinite)))
    throw new AtlasError(row.at, `bus is "${bus}", not the shelter's box x,y,w,h`)
  const lot: AtlasLot = {
    id,
    name,
    use: oneOf(row, 'use', uses),
    decor: {
      ...(sport && { sport }),
      ...(lm && { lm }),
      ...(groundColor && { groundColor }),
      ...(kerbColor && { kerbColor }),
      ...(has('river') && { river: true }),
      ...(statue && { statue }),
      ...(shelter && { bus: shelter as Parcel['bus'] }),
      ...(has('kiosco') && { kiosco: true }),
    },
    whole,
    pts: whole ? [] : points(row, 4),
    at: row.at,
  }
  for (const word of words.keys()) throw new AtlasError(row.at, `the decor "${word}" is unknown`)
  return lot
}
