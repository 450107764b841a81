// The part of the town that doesn't move, and changes only with the light. It's painted once, square by square, and
// scrolls with the camera from then on.
import { countSince, stopwatch } from '../../basics/profile.ts'
import type { TileRecord, TileRoad } from '../../world/tileTypes.ts'
import { townLines } from '../../world/townLines.ts'
import type { CameraView, ViewRect } from './drawing.ts'
import { drawMosaic, lightKey, newMosaic } from './mosaic.ts'
import { boxesOverlap, grownBox } from './shapes.ts'
import { tilesIn } from './tilesIn.ts'
import { streetsInSight } from './worldEdge.ts'

interface StillLayer {
  name: string
  /** Roads come without copies, in drawing order. */
  paint: (view: ViewRect, tiles: readonly TileRecord[], roads: readonly TileRoad[]) => void
}

/** Their time adds up in `__prof` under their names. */
type StillSections = Record<string, StillLayer[]>

interface StillTown {
  flat: StillSections
  /** What rises from the ground leans and throws its shadow into the next squares. */
  standing: StillSections
}

/** From its point to its edge: a crossing over an avenue, a kerb with its gutter. */
const WIDEST_MARK = 24

/** How far a great tree's evening shadow falls, in world px. Whatever reaches into a view has to lie this near. */
const LONGEST_SHADOW = 52

/** One painter for all of these layers. */
export function paintedOnce({ flat, standing }: StillTown) {
  const squares = newMosaic((square) => {
    const around = grownBox(square, LONGEST_SHADOW)
    const tiles = tilesIn(around)
    paintSections(flat, grownBox(square, WIDEST_MARK), tiles)
    paintSections(standing, around, tiles)
  }, LONGEST_SHADOW)
  return (_view: ViewRect, _t: number, camera: CameraView) => drawMosaic(squares, camera, lightKey())
}

function paintSections(sections: StillSections, view: ViewRect, tiles: readonly TileRecord[]) {
  const roads = streetsInSight(townLines(tiles).roads).filter((road) => boxesOverlap(road.aabb, view, road.w + 6))
  for (const section in sections) {
    const start = stopwatch()
    for (const { paint } of sections[section]) paint(view, tiles, roads)
    countSince(start, section)
  }
}
