import type { XY } from './manifestTypes.ts'
import type { FlatPoints } from './tileTypes.ts'

/** Counts by the even-odd rule. The ring closes from its last point to its first. */
export function pointInFlatRing(x: number, y: number, pts: FlatPoints): boolean {
  let inside = false
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
    const yi = pts[i + 1]
    const yj = pts[j + 1]
    if (yi > y !== yj > y && x < ((pts[j] - pts[i]) * (y - yi)) / (yj - yi) + pts[i]) inside = !inside
  }
  return inside
}

/** The mean of a polygon's corners, in whole px. */
export function centreOf(pts: FlatPoints): [x: number, y: number] {
  let [x, y] = [0, 0]
  for (let i = 0; i < pts.length; i += 2) {
    x += pts[i]
    y += pts[i + 1]
  }
  const corners = pts.length / 2
  return [Math.round(x / corners), Math.round(y / corners)]
}

/** Whether a point lies in a polygon of the map editor, whose points are pairs. */
export const insidePolygon = (points: XY[], x: number, y: number) => pointInFlatRing(x, y, points.flat())
