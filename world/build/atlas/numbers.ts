// The numbers by which houses and plants are dealt: what every tile has at least, and of which sizes and species.

import { TILE_COLS, TILE_ROWS } from '../frame.ts'
import { number, oneOf, readCounts } from './cells.ts'
import { readTiles } from './regions.ts'
import { AtlasError, type Row, readRows, readTable } from './tables.ts'

export interface TileNumbers {
  tile: string
  /** What the whole tile is, but for what is built on it. */
  ground?: 'land' | 'water'
  heights: boolean
  houses: number
  trees: number
  palms: number
  mangroves: number
  /** Its lowest and its highest ground, dm. */
  zMin?: number
  zMax?: number
}

const nameOf = (tile: number) => `${tile % TILE_COLS}_${Math.floor(tile / TILE_COLS)}`

/** By tile number, column + row × 40. */
export function readNumbers(faults: string[]): TileNumbers[] {
  const tiles: TileNumbers[] = []
  const rows = readTable('tiles.tsv', ['tiles', 'ground', 'heights', 'houses', 'trees', 'palms', 'mangroves', 'zMin', 'zMax'])
  readRows(rows, faults, (row) => {
    const { heights, zMin, zMax } = row.cells
    const numbers = {
      ground: oneOf(row, 'ground', ['', 'land', 'water']) || undefined,
      heights: heights === '1',
      houses: number(row, 'houses'),
      trees: number(row, 'trees'),
      palms: number(row, 'palms'),
      mangroves: number(row, 'mangroves'),
      zMin: zMin ? number(row, 'zMin') : undefined,
      zMax: zMax ? number(row, 'zMax') : undefined,
    }
    for (const tile of readTiles(row)) tiles[tile] = { tile: nameOf(tile), ...numbers }
  })
  const missing = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => i).find((i) => !tiles[i])
  // A row with a slip has left its tiles out.
  if (missing !== undefined && !faults.length) throw new AtlasError('tiles.tsv', `tile ${nameOf(missing)} is missing`)
  return tiles
}

/** The sizes of the houses in some tiles, or the species of their trees, and how many are of each. */
export interface Mix {
  tiles: number[]
  what: 'houses' | 'trees'
  kinds: Map<string, number>
}

export const readMix = (row: Row): Mix => ({
  tiles: readTiles(row),
  what: oneOf(row, 'what', ['houses', 'trees']),
  kinds: readCounts(row, 'kinds'),
})
