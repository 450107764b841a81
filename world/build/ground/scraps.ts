// Scraps: the few cells of sidewalk or land that are left between two carriageways that join at a narrow angle. They can
// hardly be seen, but stop vehicles.
import { WALLS } from '../../../src/world/surfaces.ts'
import { COLS, type Ground, ROWS } from './raster.ts'

const AROUND = [-COLS - 1, -COLS, -COLS + 1, -1, 1, COLS - 1, COLS, COLS + 1]

/** The cells that are connected with this one. The search stops after `most` cells. */
export function pieceAround(at: number, belongs: (cell: number) => unknown, most = Infinity): number[] {
  const piece = new Set([at])
  for (const cell of piece) {
    if (piece.size > most) break
    for (const step of AROUND) if (belongs(cell + step)) piece.add(cell + step)
  }
  return [...piece]
}

/** Larger pieces are islands, which players see and drive round. */
const LARGEST_CELLS = 10

/** The scraps that begin in these rows. Each is a list of cells, the northernmost first. */
export function* scrapsOf(ground: Ground, firstRow = 1, endRow = ROWS - 1): Generator<number[]> {
  const isWall = Uint8Array.from({ length: 256 }, (_, surface) => Number(WALLS.includes(surface)))
  for (let at = firstRow * COLS + 1; at < endRow * COLS - 1; at++) {
    if (!isWall[ground[at]] || isWall[ground[at - 1]] || isWall[ground[at - COLS]]) continue
    const scrap = pieceAround(at, (cell) => isWall[ground[cell]], LARGEST_CELLS)
    if (scrap.length <= LARGEST_CELLS && Math.min(...scrap) === at) yield scrap
  }
}

/** Gives every scrap the ground that lies west of it. */
export function clearScraps(ground: Ground, firstRow?: number, endRow?: number) {
  for (const scrap of scrapsOf(ground, firstRow, endRow)) for (const cell of scrap) ground[cell] = ground[scrap[0] - 1]
}
