// Cuts the world into tiles. Points are stored in the tile that holds them. Lines, polygons and mangroves are stored whole, with the
// same numbers, in every tile that their box touches.
import { flatBounds, type TileLayers } from '../../src/world/tileFormat.ts'
import type { Box, Mangrove, TileFile } from '../../src/world/tileTypes.ts'
import { CELL, TILE_COLS, TILE_PX, TILE_ROWS } from './frame.ts'
import { COLS, type Ground } from './ground/raster.ts'

/** All things in the world, by layer. */
export type Features = Required<TileLayers>
export const nothing: Features = { roads: [], rails: [], medians: [], buildings: [], trees: [], palms: [], mangroves: [], lamps: [] }

const lastTile = (px: number, tiles: number) => Math.min(tiles - 1, Math.floor(px / TILE_PX))
// A line that ends exactly on the edge of a tile is stored on both sides of it.
const firstTile = (px: number) => Math.max(0, Math.ceil(px / TILE_PX) - 1)

/** The numbers of the tiles that a closed box touches. */
function tilesOfBox({ x0, y0, x1, y1 }: Box): number[] {
  const found: number[] = []
  for (let tr = firstTile(y0); tr <= lastTile(y1, TILE_ROWS); tr++) {
    for (let tc = firstTile(x0); tc <= lastTile(x1, TILE_COLS); tc++) found.push(tr * TILE_COLS + tc)
  }
  return found
}

export const tileOfPoint = (x: number, y: number) => Math.floor(y / TILE_PX) * TILE_COLS + Math.floor(x / TILE_PX)

const ofLine = ({ pts }: { pts: number[] }) => tilesOfBox(flatBounds(pts))
const ofPoint = ({ x, y }: { x: number; y: number }) => [tileOfPoint(x, y)]
const ofDisc = ({ x, y, r }: Mangrove) => tilesOfBox({ x0: x - r, y0: y - r, x1: x + r, y1: y + r })

export function cutLayers(features: Features): TileLayers[] {
  const tiles: TileLayers[] = Array.from({ length: TILE_COLS * TILE_ROWS }, () => ({}))
  function deal<K extends keyof Features>(layer: K, tilesOf: (record: Features[K][number]) => number[]) {
    for (const record of features[layer]) {
      for (const tile of tilesOf(record)) {
        const list = (tiles[tile][layer] ??= []) as Features[K][number][]
        list.push(record)
      }
    }
  }
  deal('roads', ofLine)
  deal('rails', ofLine)
  deal('medians', ofLine)
  deal('buildings', ofLine)
  deal('trees', ofPoint)
  deal('palms', ofPoint)
  deal('mangroves', ofDisc)
  deal('lamps', ofPoint)
  return tiles
}

export function cutGrid(ground: Ground, { x, y, cols, rows }: Pick<TileFile, 'x' | 'y' | 'cols' | 'rows'>): Uint8Array {
  const grid = new Uint8Array(cols * rows)
  for (let row = 0; row < rows; row++) {
    const start = (y / CELL + row) * COLS + x / CELL
    grid.set(ground.subarray(start, start + cols), row * cols)
  }
  return grid
}
