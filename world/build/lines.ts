// Walking along polylines, and measuring them.
import type { FlatPoints } from '../../src/world/tileTypes.ts'

export interface Step {
  x: number
  y: number
  /** Unit direction of the segment. */
  dx: number
  dy: number
}

export function lineLength(pts: FlatPoints): number {
  let length = 0
  for (let i = 2; i < pts.length; i += 2) length += Math.hypot(pts[i] - pts[i - 2], pts[i + 1] - pts[i - 1])
  return length
}

/** The places at the given arc lengths, which have to rise; those past the end are left out. */
export function walk(pts: FlatPoints, lengths: Iterable<number>): Step[] {
  const steps: Step[] = []
  let i = 2
  let before = 0
  for (const s of lengths) {
    for (; i < pts.length; i += 2) {
      const length = Math.hypot(pts[i] - pts[i - 2], pts[i + 1] - pts[i - 1])
      if (s <= before + length) {
        const dx = (pts[i] - pts[i - 2]) / length
        const dy = (pts[i + 1] - pts[i - 1]) / length
        steps.push({ x: pts[i - 2] + dx * (s - before), y: pts[i - 1] + dy * (s - before), dx, dy })
        break
      }
      before += length
    }
    if (i >= pts.length) break
  }
  return steps
}

export function* every(step: number, length: number, first = 0) {
  for (let s = first; s <= length; s += step) yield s
}

/** The place moved off the line, to the right of its direction. */
export const beside = ({ x, y, dx, dy }: Step, off: number): [number, number] => [x - dy * off, y + dx * off]

interface Nearest extends Step {
  distance: number
}

/** The place on a line that is nearest to another, with the direction of the line there; `closed` makes the line a ring. */
export function nearestOnLine(pts: FlatPoints, x: number, y: number, closed = false): Nearest {
  const best = { x: pts[0], y: pts[1], dx: 1, dy: 0, distance: Infinity }
  if (pts.length === 2) return { ...best, distance: Math.hypot(x - pts[0], y - pts[1]) }
  let before = closed ? pts.length - 2 : 0
  for (let i = closed ? 0 : 2; i < pts.length; before = i, i += 2) {
    const dx = pts[i] - pts[before]
    const dy = pts[i + 1] - pts[before + 1]
    const length = Math.hypot(dx, dy)
    const t = Math.min(1, Math.max(0, ((x - pts[before]) * dx + (y - pts[before + 1]) * dy) / length ** 2))
    const px = pts[before] + t * dx
    const py = pts[before + 1] + t * dy
    const distance = Math.hypot(x - px, y - py)
    if (distance < best.distance) Object.assign(best, { x: px, y: py, dx: dx / length, dy: dy / length, distance })
  }
  return best
}
