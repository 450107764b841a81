// Writes the built files, if they have changed, and reads them with the game's own decoder.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { decodeManifest } from '../../src/world/manifestFormat.ts'
import type { Manifest } from '../../src/world/manifestTypes.ts'
import { decodeTile } from '../../src/world/tileFormat.ts'
import type { TileFile, TileRecord } from '../../src/world/tileTypes.ts'
import type { TileNumbers } from './atlas/numbers.ts'
import { type Atlas, readAtlas } from './atlas/read.ts'
import { CELL, TILE_COLS } from './frame.ts'
import { COLS, type Ground, makeGround } from './ground/raster.ts'

export const out = join(process.cwd(), 'src/world/tiles')

export function writeBuilt(name: string, document: unknown) {
  mkdirSync(out, { recursive: true })
  const path = join(out, name)
  const text = JSON.stringify(document)
  try {
    if (readFileSync(path, 'utf8') === text) return
  } catch {
    // The file doesn't exist yet.
  }
  writeFileSync(path, text)
}

export const readBuiltManifest = (): Manifest => decodeManifest(JSON.parse(readFileSync(join(out, 'manifest.json'), 'utf8')))
const readBuiltFile = (tc: number, tr: number): TileFile => JSON.parse(readFileSync(join(out, `${tc}_${tr}.json`), 'utf8'))
export const readBuiltTile = (tc: number, tr: number): TileRecord => decodeTile(tc, tr, readBuiltFile(tc, tr))

export interface BuiltWorld {
  atlas: Atlas
  manifest: Manifest
  /** This list and the two below are in the order of the tiles' numbers. */
  numbers: TileNumbers[]
  files: TileFile[]
  tiles: TileRecord[]
}

export function readBuiltWorld(): BuiltWorld {
  const manifest = readBuiltManifest()
  const atlas = readAtlas()
  const { numbers } = atlas
  const files = numbers.map((_, tile) => readBuiltFile(tile % TILE_COLS, Math.floor(tile / TILE_COLS)))
  const tiles = files.map((file) => decodeTile(file.tc, file.tr, file, manifest.meta.elevSamplesPerTile))
  return { atlas, manifest, numbers, files, tiles }
}

/** The ground of the whole world, put together from the tiles' grids. */
export function worldGround(tiles: TileRecord[]): Ground {
  const ground = makeGround()
  tiles.forEach(({ x, y, cols, rows, grid }) => {
    for (let row = 0; row < rows; row++) ground.set(grid.subarray(row * cols, (row + 1) * cols), (y / CELL + row) * COLS + x / CELL)
  })
  return ground
}
