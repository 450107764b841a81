// What every tile is known to hold.
import { LAYERS } from '../../src/world/tileFormat.ts'
import { AtlasError, readTable } from './atlas.ts'
import type { Features } from './cut.ts'
import { TILE_COLS, TILE_ROWS } from './frame.ts'

export interface Count {
  n: number
  /** Whether n is the very number, a rough one (3 % off at most), or the least. */
  sure: 'exact' | 'about' | 'least'
}

export interface TileInventory {
  tile: string
  done: boolean
  /** What the whole tile is, but for what is built on it. */
  ground?: 'land' | 'water'
  heights: boolean
  counts: Record<keyof Features, Count>
  zMin?: number
  zMax?: number
}

function count(at: string, text: string): Count {
  const n = Number(text.replace(/^[~≥>]/, ''))
  if (!text || !Number.isInteger(n)) throw new AtlasError(at, `the count "${text}" is not of the form 17, ~17, ≥17 or >17`)
  if (text[0] === '~') return { n, sure: 'about' }
  if (text[0] === '≥') return { n, sure: 'least' }
  return text[0] === '>' ? { n: n + 1, sure: 'least' } : { n, sure: 'exact' }
}

/** By tile number, column + row × 40. */
export function readInventory(): TileInventory[] {
  const tiles: TileInventory[] = []
  for (const { at, cells } of readTable('tiles.tsv')) {
    const [tc, tr] = cells.tile.split('_').map(Number)
    if (cells.status !== 'coarse' && cells.status !== 'done')
      throw new AtlasError(at, `the status "${cells.status}" is neither coarse nor done`)
    tiles[tr * TILE_COLS + tc] = {
      tile: cells.tile,
      done: cells.status === 'done',
      ground: cells.ground === 'land' || cells.ground === 'water' ? cells.ground : undefined,
      heights: cells.heights === '1',
      counts: Object.fromEntries(LAYERS.map((layer) => [layer, count(at, cells[layer])])) as TileInventory['counts'],
      zMin: cells.zMin ? Number(cells.zMin) : undefined,
      zMax: cells.zMax ? Number(cells.zMax) : undefined,
    }
  }
  const missing = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => i).find((i) => !tiles[i])
  if (missing !== undefined) throw new AtlasError('tiles.tsv', `tile ${missing % TILE_COLS}_${Math.floor(missing / TILE_COLS)} is missing`)
  return tiles
}
