// Questions about the street net.
import type { FlatPoints } from '../../src/world/tileTypes.ts'

export interface Spot<T> {
  road: T
  x: number
  y: number
  /** From the asked place to the road's centre line. */
  distance: number
  /** Direction of the road there, radians. */
  ang: number
}

/** The place on a road's centre line from which it is the least way across the kerb. */
export function nearestStreet<T extends { pts: FlatPoints; w: number }>(roads: T[], x: number, y: number): Spot<T> | undefined {
  let best: Spot<T> | undefined
  for (const road of roads) {
    const { pts, w } = road
    for (let i = 2; i < pts.length; i += 2) {
      const dx = pts[i] - pts[i - 2]
      const dy = pts[i + 1] - pts[i - 1]
      const t = Math.min(1, Math.max(0, ((x - pts[i - 2]) * dx + (y - pts[i - 1]) * dy) / (dx * dx + dy * dy)))
      const px = pts[i - 2] + t * dx
      const py = pts[i - 1] + t * dy
      const distance = Math.hypot(x - px, y - py)
      if (!best || distance - w / 2 < best.distance - best.road.w / 2) best = { road, x: px, y: py, distance, ang: Math.atan2(dy, dx) }
    }
  }
  return best
}
