// What is known of the tiles beyond their counts: which streets they store, and how large their houses, of which species
// their trees, of which kind their signs are. The builder deals by it, and the check holds whole tiles to it.
import type { FileRoad } from '../../src/world/tileTypes.ts'
import { AtlasError, readTable } from './atlas.ts'
import { TILE_COLS } from './frame.ts'
import { type HouseSizes, houseSizes } from './houses.ts'
import { readTiles } from './regions.ts'

const kinds = ['houses', 'trees', 'signs', 'points', 'woods', 'rings'] as const
export type KnownKind = (typeof kinds)[number]

export interface Known {
  /** Empty where the whole world is meant. */
  tiles: number[]
  kind: KnownKind
  /** How many of each; empty where they are free. */
  counts: Map<string, number>
  what: string
}

export function readKnown(): Known[] {
  return readTable('known/contents.tsv', ['tiles', 'kind', 'what']).map((row) => {
    const { tiles, kind, what } = row.cells
    if (!kinds.includes(kind as KnownKind)) throw new AtlasError(row.at, `kind is "${kind}"; known: ${kinds.join(', ')}`)
    const counts = new Map<string, number>()
    if (kind !== 'woods' && what !== '?') {
      for (const part of what.split(' ')) {
        const [name, n] = part.includes(':') ? part.split(/:(?=\d+$)/) : ['', part]
        if (!Number.isInteger(Number(n))) throw new AtlasError(row.at, `"${part}" is not of the form 16x36:4`)
        counts.set(name, Number(n))
      }
    }
    return { tiles: tiles === '*' || !tiles ? [] : readTiles(row), kind: kind as KnownKind, counts, what }
  })
}

const flagNames = ['barro', 'bridge', 'elev', 'gravel'] as const

/** A street as the check tells it apart: its class, its flags and its name. */
export const streetKey = ({ cls, name = '', ...flags }: Omit<FileRoad, 'pts' | 'w'>) =>
  [cls, ...flagNames.filter((flag) => flags[flag]), name && `"${name}"`].filter(Boolean).join(' ')

/** A street that has a name, but nobody knows which. */
export const SOME_NAME = '"?"'

/** How many streets of each class and name every tile stores, by tile number. */
export function readKnownStreets(): Map<number, Map<string, number>> {
  const found = new Map<number, Map<string, number>>()
  for (const { at, cells } of readTable('known/streets.tsv', ['cls', 'flags', 'name', 'tiles'])) {
    const flags = Object.fromEntries(cells.flags.split(',').map((flag) => [flag, 1]))
    const key = streetKey({ cls: cells.cls, name: cells.name, ...flags })
    for (const text of cells.tiles.split(' ')) {
      const [, tc, tr, , n = 1] = (/^(\d+)_(\d+)(\*(\d+))?$/.exec(text) ?? []).map((part) => (part ? Number(part) : undefined))
      if (tc === undefined || tr === undefined) throw new AtlasError(at, `"${text}" is not a tile such as 26_2 or 26_2*3`)
      const tile = tr * TILE_COLS + tc
      const streets = found.get(tile) ?? new Map<string, number>()
      found.set(tile, streets.set(key, n as number))
    }
  }
  return found
}

/** How large the houses of a tile are, where that is known. */
export function knownSizes(known: Known[]): Map<number, HouseSizes> {
  const found = new Map<number, HouseSizes>()
  for (const { tiles, counts } of known.filter(({ kind }) => kind === 'houses')) {
    for (const tile of tiles) found.set(tile, houseSizes(counts))
  }
  return found
}

/** The species that are still to be planted in a tile, where they are known; tiles that are told together share one list. */
export function knownSpecies(known: Known[]): Map<number, string[]> {
  const found = new Map<number, string[]>()
  for (const { tiles, counts } of known.filter(({ kind }) => kind === 'trees')) {
    const species = [...counts].flatMap(([name, n]) => Array<string>(n).fill(name))
    for (const tile of tiles) found.set(tile, species)
  }
  return found
}
