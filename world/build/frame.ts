// The world's size, and the tile grid that it is cut into.
export const CELL = 4
export const TILE_PX = 2000
export const TILE_COLS = 40
export const TILE_ROWS = 25
export const WORLD_W = 79400
export const WORLD_H = 49780

/** The place and size of a tile. Its number is column + row × 40. */
export function tileFrame(tile: number) {
  const tc = tile % TILE_COLS
  const tr = Math.floor(tile / TILE_COLS)
  const x = tc * TILE_PX
  const y = tr * TILE_PX
  return { tc, tr, x, y, cols: Math.min(TILE_PX, WORLD_W - x) / CELL, rows: Math.min(TILE_PX, WORLD_H - y) / CELL }
}
