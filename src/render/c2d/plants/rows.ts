// Plants that are drawn in every frame, in the order in which they stand on the screen.
import type { Point } from '../../../basics/route.ts'
import type { TileRecord } from '../../../world/tileTypes.ts'
import { cameraRotation, fromBackToFront } from '../view.ts'

/** Collects and sorts once for each set of tiles, and again when the map has been turned. */
export function plantsOf<Plant extends Point>(collect: (tiles: readonly TileRecord[]) => Plant[]) {
  const known = new WeakMap<readonly TileRecord[], { plants: readonly Plant[]; rotation: number }>()
  return (tiles: readonly TileRecord[]): readonly Plant[] => {
    const rotation = cameraRotation()
    let rows = known.get(tiles)
    if (rows?.rotation !== rotation) known.set(tiles, (rows = { plants: fromBackToFront(collect(tiles)), rotation }))
    return rows.plants
  }
}
