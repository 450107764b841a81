import type { FlatPoints } from './tileTypes.ts'

export interface LineEnd {
  x: number
  y: number
  /** The unit vector that points out of the line's end. */
  ux: number
  uy: number
}

/** The first and the last point of a street or a rail. */
export function lineEnds(pts: FlatPoints): LineEnd[] {
  const last = pts.length - 2
  return [
    [0, 2],
    [last, last - 2],
  ].map(([at, before]) => {
    const dx = pts[at] - pts[before]
    const dy = pts[at + 1] - pts[before + 1]
    const length = Math.hypot(dx, dy) || 1
    return { x: pts[at], y: pts[at + 1], ux: dx / length, uy: dy / length }
  })
}
