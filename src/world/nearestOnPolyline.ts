import type { FlatPoints } from './tileTypes.ts'

/** The answer, good until the next search. All share it, since every step beside a house searches and must not make objects. */
const nearest = { x: 0, y: 0, d: 0, i: 0 }

/** The nearest place on a line or closed ring, its distance `d`, and the index `i` in `pts` at which its segment begins. */
export function nearestOnPolyline(pts: FlatPoints, x: number, y: number, closed = false): Readonly<typeof nearest> {
  nearest.x = nearest.y = nearest.i = 0
  nearest.d = Number.POSITIVE_INFINITY
  for (let i = closed ? 0 : 2, j = closed ? pts.length - 2 : 0; i < pts.length; j = i, i += 2) {
    const dx = pts[i] - pts[j]
    const dy = pts[i + 1] - pts[j + 1]
    const share = Math.max(0, Math.min(1, ((x - pts[j]) * dx + (y - pts[j + 1]) * dy) / (dx * dx + dy * dy || 1)))
    const footX = pts[j] + dx * share
    const footY = pts[j + 1] + dy * share
    const d = Math.hypot(x - footX, y - footY)
    if (d >= nearest.d) continue
    nearest.x = footX
    nearest.y = footY
    nearest.d = d
    nearest.i = j
  }
  return nearest
}
