// Finds places for lamps and signs beside a street. If a railway runs there too, they are moved off the track, mostly behind it.
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { AtlasRail } from '../atlas/read.ts'
import { tileOfPoint } from '../cut.ts'
import { CELL } from '../frame.ts'
import { beside, type Step } from '../ground/lines.ts'
import { cellAt, eachCellNear, type Ground } from '../ground/raster.ts'
import { FIRM_GROUND } from './lattice.ts'

/** The least distance from the middle of a track to a post. */
const CLEAR_PX = 8
const FARTHEST_BACK_PX = 30
/** A post that would only have to move this many px toward the kerb stays on that side of the track. */
const TOWARDS_KERB_PX = 3
const FARTHEST_PX = 100
const DIRECTIONS = 24

/**
 * Other places for a post: first straight back from the street, then all around, for tracks that cross the street or leave no
 * room beside them.
 */
function* retreat(step: Step, aside: number): Generator<[number, number]> {
  for (let back = 1; back < FARTHEST_BACK_PX; back++) {
    yield beside(step, aside + Math.sign(aside) * back)
    if (back <= TOWARDS_KERB_PX) yield beside(step, aside - Math.sign(aside) * back)
  }
  const [x, y] = beside(step, aside)
  for (let far = 1; far < FARTHEST_PX; far++) {
    for (let k = 0; k < DIRECTIONS; k++) {
      const angle = (k / DIRECTIONS) * 2 * Math.PI
      yield [x + far * Math.cos(angle), y + far * Math.sin(angle)]
    }
  }
}

/** Returns the place of a post that should stand `aside` px from the middle of the street. */
export type PlacePost = (step: Step, aside: number) => [x: number, y: number]

/** Makes a `PlacePost` that keeps posts off the tracks. Their drawings reach `foot` px below their point. */
export function postsBesideTracks(rails: AtlasRail[], ground: Ground, foot = 0): PlacePost {
  // These cells tell quickly that a post has no track near, as most haven't.
  const nearTrack = new Set<number>()
  for (const { pts } of rails) eachCellNear(pts, CLEAR_PX + CELL, (cell) => nearTrack.add(cell))
  const clearsTrack = (x: number, y: number) =>
    !nearTrack.has(cellAt(x, y)) || rails.every(({ pts }) => nearestOnPolyline(pts, x, y).d >= CLEAR_PX)
  const isClear = (x: number, y: number) => clearsTrack(x, y) && clearsTrack(x, y + foot)
  return (step, aside) => {
    const [x0, y0] = beside(step, aside).map(Math.round)
    if (isClear(x0, y0)) return [x0, y0]
    for (const place of retreat(step, aside)) {
      const [x, y] = place.map(Math.round)
      if (isClear(x, y) && FIRM_GROUND.includes(ground[cellAt(x, y)]) && tileOfPoint(x, y) === tileOfPoint(x0, y0)) return [x, y]
    }
    return [x0, y0]
  }
}
