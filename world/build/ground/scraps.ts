// Where streets join at a narrow angle, a few cells of sidewalk or land stay between their carriageways: hardly anybody
// sees them, and they stop a vehicle.
import { WALLS } from '../../../src/world/surfaces.ts'
import { COLS, type Ground, ROWS } from './raster.ts'

const AROUND = [-COLS - 1, -COLS, -COLS + 1, -1, 1, COLS - 1, COLS, COLS + 1]

/** The cells that hang together with this one; once they are more than `most`, not all of them. */
export function pieceAround(at: number, belongs: (cell: number) => unknown, most = Infinity): number[] {
  const piece = new Set([at])
  for (const cell of piece) {
    if (piece.size > most) break
    for (const step of AROUND) if (belongs(cell + step)) piece.add(cell + step)
  }
  return [...piece]
}

/** Anything larger is an island that players see and drive round. */
const LARGEST_CELLS = 10

/** The cells of every scrap that begins in these rows, its most northern one first. */
export function* scrapsOf(ground: Ground, firstRow = 1, endRow = ROWS - 1): Generator<number[]> {
  const isWall = Uint8Array.from({ length: 256 }, (_, surface) => Number(WALLS.includes(surface)))
  for (let at = firstRow * COLS + 1; at < endRow * COLS - 1; at++) {
    if (!isWall[ground[at]] || isWall[ground[at - 1]] || isWall[ground[at - COLS]]) continue
    const scrap = pieceAround(at, (cell) => isWall[ground[cell]], LARGEST_CELLS)
    if (scrap.length <= LARGEST_CELLS && Math.min(...scrap) === at) yield scrap
  }
}

/** Each becomes what lies west of it. */
export function clearScraps(ground: Ground, firstRow?: number, endRow?: number) {
  for (const scrap of scrapsOf(ground, firstRow, endRow)) for (const cell of scrap) ground[cell] = ground[scrap[0] - 1]
}
