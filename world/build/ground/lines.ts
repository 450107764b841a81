// Places along a line.
import { lengthsAlong, pointAlong } from '../../../src/basics/route.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'

export interface Step {
  x: number
  y: number
  /** The line's direction at this place, as a unit vector. */
  dx: number
  dy: number
}

export const lineLength = (pts: FlatPoints): number => lengthsAlong(pts).at(-1)!

/** The places at the given distances along the line. Distances past its end are left out. */
export function walk(pts: FlatPoints, lengths: Iterable<number>): Step[] {
  const line = { pts, cum: lengthsAlong(pts) }
  return [...lengths]
    .filter((s) => s <= line.cum[line.cum.length - 1])
    .map((s) => {
      const { x, y, a } = pointAlong(line, s)
      return { x, y, dx: Math.cos(a), dy: Math.sin(a) }
    })
}

export function* every(step: number, length: number, first = 0) {
  for (let s = first; s <= length; s += step) yield s
}

/** The point `off` px to the right of the line. */
export const beside = ({ x, y, dx, dy }: Step, off: number): [number, number] => [x - dy * off, y + dx * off]

/** Turns a line round, so that it begins at its end. */
export const backwards = (pts: FlatPoints): FlatPoints => pts.map((_, at) => pts[pts.length - 2 - at + 2 * (at % 2)])
