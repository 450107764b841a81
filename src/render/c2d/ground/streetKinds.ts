// What a street is made of, as far as its edges and ends depend on it.
import type { TileRoad } from '../../../world/tileTypes.ts'
import { isDrawnAsLand } from './waterBodies.ts'

export const isDirt = ({ barro, gravel }: TileRoad) => !!(barro || gravel)

/** Most bridges cross a ditch that nobody sees: there the sidewalks run on. */
export const isBridge = (road: TileRoad & { _bridge?: boolean }) =>
  (road._bridge ??= road.cls === 'bridge' || (!!road.bridge && isOverWater(road)))

function isOverWater({ pts, w }: TileRoad) {
  for (let i = 2; i < pts.length; i += 2) {
    const dx = pts[i] - pts[i - 2]
    const dy = pts[i + 1] - pts[i - 1]
    const beside = (w / 2 + 10) / (Math.hypot(dx, dy) || 1)
    for (const along of [0.25, 0.5, 0.75]) {
      for (const side of [-beside, beside]) {
        if (!isDrawnAsLand(pts[i - 2] + dx * along - dy * side, pts[i - 1] + dy * along + dx * side)) return true
      }
    }
  }
  return false
}
