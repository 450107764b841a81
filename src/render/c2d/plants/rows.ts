// Sorts plants that are drawn in every frame from back to front.
import { oncePer } from '../../../basics/oncePer.ts'
import type { Point } from '../../../basics/route.ts'
import type { TileRecord } from '../../../world/tileTypes.ts'
import { cameraRotation, fromBackToFront } from '../view.ts'

export const plantsOf = <Plant extends Point>(collect: (tiles: readonly TileRecord[]) => Plant[]) =>
  oncePer((tiles: readonly TileRecord[]): readonly Plant[] => fromBackToFront(collect(tiles)), cameraRotation)
