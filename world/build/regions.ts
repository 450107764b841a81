// The regions in which the atlas is drawn: which tiles they hold, and what of the atlas lies in reach of one.
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { Box, FlatPoints } from '../../src/world/tileTypes.ts'
import { AtlasError, type Row, readTable } from './atlas.ts'
import { TILE_COLS, TILE_PX, TILE_ROWS, tileFrame } from './frame.ts'
import type { Atlas } from './read.ts'

export interface Region {
  name: string
  tiles: Set<number>
  box: Box
}

/** A region without tiles, for those who only need the manifest. */
export const NOWHERE: Region = { name: '', tiles: new Set(), box: { x0: 0, y0: 0, x1: 0, y1: 0 } }

/** Tile numbers of "26_2 27_4-28_6": single tiles, and the rectangle between two. */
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

/** A region by its name, or tiles such as 31_10 or 31_10-32_11. */
export function readRegion(name: string): Region {
  const rows = readTable('regions.tsv', ['region', 'tiles'])
  const row = /^\d/.test(name) ? { at: '--region', cells: { tiles: name } } : rows.find(({ cells }) => cells.region === name)
  if (!row) throw new Error(`"${name}" is not a region; known: ${rows.map(({ cells }) => cells.region).join(', ')}`)
  const tiles = readTiles(row)
  const frames = tiles.map(tileFrame)
  const box = {
    x0: Math.min(...frames.map(({ x }) => x)),
    y0: Math.min(...frames.map(({ y }) => y)),
    x1: Math.max(...frames.map(({ x }) => x)) + TILE_PX,
    y1: Math.max(...frames.map(({ y }) => y)) + TILE_PX,
  }
  return { name, tiles: new Set(tiles), box }
}

/** Nothing that lies farther off has a say in what a tile holds. */
const REACH_PX = 600
/** But a slope that is eased comes from farther. */
const SLOPE_PX = 4000

const grown = ({ x0, y0, x1, y1 }: Box, px: number): Box => ({
  x0: Math.max(0, x0 - px),
  y0: Math.max(0, y0 - px),
  x1: Math.min(TILE_COLS * TILE_PX, x1 + px),
  y1: Math.min(TILE_ROWS * TILE_PX, y1 + px),
})
export const reachOf = ({ box }: Region): Box => grown(box, REACH_PX)
export const slopesOf = ({ box }: Region): Box => grown(box, SLOPE_PX)

export function meets(pts: FlatPoints, box: Box): boolean {
  const { x0, y0, x1, y1 } = flatBounds(pts)
  return x0 < box.x1 && x1 > box.x0 && y0 < box.y1 && y1 > box.y0
}

/** Streets, houses and rows that lie in reach of the region; its shores and heights stay whole. */
export function atlasNear(atlas: Atlas, region: Region): Atlas {
  const reach = reachOf(region)
  const near = ({ pts }: { pts: FlatPoints }) => meets(pts, reach)
  return {
    ...atlas,
    roads: atlas.roads.filter(near),
    rails: atlas.rails.filter(near),
    areas: atlas.areas.filter(near),
    medians: atlas.medians.filter(near),
    places: atlas.places.filter(near),
    plants: atlas.plants.filter(near),
    groups: atlas.groups.filter(near),
  }
}
