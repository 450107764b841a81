// Finds streets near a place.
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'

interface Spot<T> {
  road: T
  x: number
  y: number
  /** The px from the given place to the road's centre line. */
  distance: number
  /** The direction of the road there, in radians. */
  ang: number
}

/** The spot on the road whose kerb is nearest to the place. */
export function nearestStreet<T extends { pts: FlatPoints; w: number }>(roads: T[], x: number, y: number): Spot<T> | undefined {
  let best: Spot<T> | undefined
  for (const road of roads) {
    const { d, i, ...place } = nearestOnPolyline(road.pts, x, y)
    if (!best || d - road.w / 2 < best.distance - best.road.w / 2) {
      const ang = Math.atan2(road.pts[i + 3] - road.pts[i + 1], road.pts[i + 2] - road.pts[i])
      best = { road, x: place.x, y: place.y, distance: d, ang }
    }
  }
  return best
}
