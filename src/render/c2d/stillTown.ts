// Draws the part of the town that doesn't move and only changes with the light. It's painted once, square by square, and then
// scrolls with the camera.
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
  /** `roads` has no copies, and is in drawing order. */
  paint: (view: ViewRect, tiles: readonly TileRecord[], roads: readonly TileRoad[]) => void
}

/** Layers by section. `__prof` counts the time of each section under its name. */
type StillSections = Record<string, StillLayer[]>

interface StillTown {
  flat: StillSections
  /** Layers of things that rise from the ground. These, and their shadows, reach into the next squares. */
  standing: StillSections
}

/** The px that flat things reach from their point at most, such as a zebra crossing over an avenue. */
const WIDEST_MARK = 24

/** The length of a great tree's evening shadow, in world px. Things farther from a square can't reach into it. */
const LONGEST_SHADOW = 52

/** Makes one painter of all these layers. */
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
