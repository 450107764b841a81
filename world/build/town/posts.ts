// Where a lamp or a sign stands beside its street: off the track, if a railway runs there too, and mostly behind it.
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { AtlasRail } from '../atlas/read.ts'
import { tileOfPoint } from '../cut.ts'
import { CELL } from '../frame.ts'
import { beside, type Step } from '../ground/lines.ts'
import { COLS, eachCellNear, type Ground } from '../ground/raster.ts'
import { FIRM_GROUND } from './lattice.ts'

/** From the middle of the track to a post beside it. */
const CLEAR_PX = 8
const FARTHEST_BACK_PX = 30
/** A post that is all but clear of the track stays on its side. */
const TOWARDS_KERB_PX = 3
const FARTHEST_PX = 100
const DIRECTIONS = 24

/** Straight back from the street, and then all around: where a track crosses the street, or has no room beside it. */
function* retreat(step: Step, off: number): Generator<[number, number]> {
  for (let back = 1; back < FARTHEST_BACK_PX; back++) {
    yield beside(step, off + Math.sign(off) * back)
    if (back <= TOWARDS_KERB_PX) yield beside(step, off - Math.sign(off) * back)
  }
  const [x, y] = beside(step, off)
  for (let far = 1; far < FARTHEST_PX; far++) {
    for (let k = 0; k < DIRECTIONS; k++) {
      const angle = (k / DIRECTIONS) * 2 * Math.PI
      yield [x + far * Math.cos(angle), y + far * Math.sin(angle)]
    }
  }
}

export type PlacePost = (step: Step, off: number) => [x: number, y: number]

/** A post is drawn down to `foot` px below its point. */
export function postsOff(rails: AtlasRail[], ground: Ground, foot = 0): PlacePost {
  // Of most posts this tells at once that no track is near.
  const around = new Set<number>()
  for (const { pts } of rails) eachCellNear(pts, CLEAR_PX + CELL, (cell) => around.add(cell))
  const cellAt = (x: number, y: number) => Math.floor(y / CELL) * COLS + Math.floor(x / CELL)
  const isOff = (x: number, y: number) => !around.has(cellAt(x, y)) || rails.every(({ pts }) => nearestOnPolyline(pts, x, y).d >= CLEAR_PX)
  const isClear = (x: number, y: number) => isOff(x, y) && isOff(x, y + foot)
  return (step, off) => {
    const [x0, y0] = beside(step, off).map(Math.round)
    if (isClear(x0, y0)) return [x0, y0]
    for (const place of retreat(step, off)) {
      const [x, y] = place.map(Math.round)
      if (isClear(x, y) && FIRM_GROUND.includes(ground[cellAt(x, y)]) && tileOfPoint(x, y) === tileOfPoint(x0, y0)) return [x, y]
    }
    return [x0, y0]
  }
}
