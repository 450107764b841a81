// The regions that the atlas is divided into, and their tiles.
import type { Box } from '../../../src/world/tileTypes.ts'
import { TILE_COLS, TILE_PX, TILE_ROWS, tileFrame } from '../frame.ts'
import { AtlasError, type Row, readTable } from './tables.ts'

/** The tile numbers of a text such as "26_2 27_4-28_6", which names single tiles and rectangles of tiles. */
export function readTiles(row: Row): number[] {
  return row.cells.tiles.split(' ').flatMap((text) => {
    const [, c0, r0, , c1 = c0, r1 = r0] = (/^(\d+)_(\d+)(-(\d+)_(\d+))?$/.exec(text) ?? []).map((part) =>
      part ? Number(part) : undefined,
    )
    if (c0 === undefined || r0 === undefined || c1! >= TILE_COLS || r1! >= TILE_ROWS)
      throw new AtlasError(row.at, `"${text}" is not a tile such as 26_2, or a rectangle such as 26_2-27_3`)
    const found: number[] = []
    for (let tr = r0; tr <= r1!; tr++) for (let tc = c0; tc <= c1!; tc++) found.push(tr * TILE_COLS + tc)
    return found
  })
}

/** The box of a region, which is given by its name or by tiles such as 31_10 or 31_10-32_11. */
export function boxOfRegion(name: string): Box {
  const rows = readTable('regions.tsv', ['region', 'tiles'])
  const row = /^\d/.test(name) ? { at: '--region', cells: { tiles: name } } : rows.find(({ cells }) => cells.region === name)
  if (!row) throw new Error(`"${name}" is not a region: there are ${rows.map(({ cells }) => cells.region).join(', ')}`)
  const frames = readTiles(row).map(tileFrame)
  return {
    x0: Math.min(...frames.map(({ x }) => x)),
    y0: Math.min(...frames.map(({ y }) => y)),
    x1: Math.max(...frames.map(({ x }) => x)) + TILE_PX,
    y1: Math.max(...frames.map(({ y }) => y)) + TILE_PX,
  }
}
