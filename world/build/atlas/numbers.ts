// Reads the numbers by which houses and plants are dealt: how many each tile has at least, and their sizes and species.

import { TILE_COLS, TILE_ROWS } from '../frame.ts'
import { number, oneOf, readCounts } from './cells.ts'
import { readTiles } from './regions.ts'
import { AtlasError, type Row, readRows, readTable } from './tables.ts'

export interface TileNumbers {
  tile: string
  /** Set if the whole tile is land or water, apart from the things built on it. */
  ground?: 'land' | 'water'
  heights: boolean
  houses: number
  trees: number
  palms: number
  mangroves: number
  /** The height of the tile's lowest and highest ground, in decimetres. */
  zMin?: number
  zMax?: number
}

const nameOf = (tile: number) => `${tile % TILE_COLS}_${Math.floor(tile / TILE_COLS)}`

/** The numbers of all tiles. A tile's index is column + row × 40. */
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
  // Tiles may also be missing because their row is faulty, which has been reported already.
  if (missing !== undefined && !faults.length) throw new AtlasError('tiles.tsv', `tile ${nameOf(missing)} is missing`)
  return tiles
}

/** The sizes of the houses in some tiles, or the species of their trees, with the number of each. */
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
