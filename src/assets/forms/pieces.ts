// Pieces that several forms share.
import type { Channel } from '../actorTypes.ts'
import type { Color, Coord, Point, ShapePart } from '../partLanguage.ts'

/** The sun's shadow. It stays in its place unless the painter moves it aside, by `shadowDx` and `shadowDy`. */
export const sunShadow = (ink: Color, cx: Coord, cy: Coord, rx: number, ry: number): ShapePart => ({
  shape: 'group',
  x: '$shadowDx',
  y: '$shadowDy',
  alpha: '$shadowAlpha',
  parts: [{ shape: 'ellipse', cx, cy, rx, ry, fill: ink }],
})

/** A straight line. */
export const line = (x0: Coord, y0: Coord, x1: Coord, y1: Coord): readonly Point[] => [
  [x0, y0],
  [x1, y1],
]

export const sway = (amplitude: number, rate = 1): Channel => ({ amplitude, rate })
export const limb = { width: 1.2, cap: 'round' } as const
