// Kinds of streets whose edges and ends look different.
import type { TileRoad } from '../../../world/tileTypes.ts'
import { isDrawnAsLand } from './waterBodies.ts'

export const isDirt = ({ barro, gravel }: TileRoad) => !!(barro || gravel)

/** Only bridges over visible water count: most cross a mere ditch, and keep their sidewalks. */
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
