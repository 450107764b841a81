// Pieces that the town's drawings share: colours, and lit walls, roofs and awnings. Everything is seen from above and a
// little from the south, and lit from the north. Measures are in px.
import type { Color, ShapePart } from './partLanguage.ts'

export const ink = {
  white: '#f4f1e8',
  slate: '#6d7c86',
  brick: '#a4573c',
  yellow: '#f3c969',
  orange: '#e07a2c',
  red: '#c0392b',
  pink: '#e7a3b7',
  lilac: '#c084d6',
  green: '#2e7d44',
  mint: '#6fbf99',
  blue: '#2f7fb0',
  wood: '#8a5f33',
  stone: '#cfcfc8',
  dark: '#3a3540',
  /** Windows are glass by day, and lit by night. */
  window: '#ffe6a8',
  outline: 'rgba(0,0,0,0.25)',
  lit: 'rgba(255,255,255,0.38)',
  shaded: 'rgba(0,0,0,0.2)',
}

export interface Area {
  x: number
  y: number
  w: number
  h: number
}

export const rect = (x: number, y: number, w: number, h: number, fill: Color): ShapePart => ({ shape: 'rect', x, y, w, h, fill })
export const disc = (cx: number, cy: number, r: number, fill: Color): ShapePart => ({ shape: 'disc', cx, cy, r, fill })
export const line = (stroke: Color, width: number, ...pts: [number, number][]): ShapePart => ({ shape: 'stroke', stroke, width, pts })
export const at = (x: number, y: number, parts: readonly ShapePart[], turns = 0): ShapePart => ({
  shape: 'group',
  x,
  y,
  rotate: turns,
  parts,
})
export const frame = ({ x, y, w, h }: Area): ShapePart => ({ shape: 'strokeRect', x, y, w, h, stroke: ink.outline, width: 1 })

/** A flat area whose northern edge, which faces the light, is lighter, and whose southern edge is darker. */
export const surface = ({ x, y, w, h }: Area, fill: Color, edge = 1.5): ShapePart[] => [
  rect(x, y, w, h, fill),
  rect(x, y, w, edge, ink.lit),
  rect(x, y + h - edge, w, edge, ink.shaded),
]

/** An awning over `area`. Its number of stripes `n` should be odd, so that both ends have the same colour. */
export const awning = ({ x, y, w, h }: Area, cloth: readonly [string, string], n: number): ShapePart[] => [
  { shape: 'stripes', x, y, w, h, n, palette: cloth },
  rect(x, y, w, 2, ink.lit),
  rect(x, y + h - 2.5, w, 2.5, ink.shaded),
  frame({ x, y, w, h }),
]

export const pill = (text: string, y: number, bg: Color, fg: Color = '#fff'): ShapePart => ({ shape: 'label', x: 0, y, text, fg, bg })

interface Block {
  wall: Color
  roof: Color
  heightM: number
  /** The height of the roof in the drawing; a third of the house's when left out, as the town's houses have it. */
  roofH?: number
}

/** A house that throws its shadow: roof above, wall below. */
export const building = (area: Area, { wall, roof, heightM, roofH = Math.round(area.h / 3) }: Block): ShapePart[] => {
  const { x, y, w, h } = area
  return [
    { shape: 'rect', x, y, w, h, fill: wall, heightM, castsShadow: true },
    ...surface({ x, y, w, h: roofH }, roof, 2),
    rect(x, y + h - 2, w, 2, ink.shaded),
    frame(area),
  ]
}

/** Rows of windows with sills. `x` is the middle of the rows. */
export const windows = (cols: number, rows: number, y: number, dx: number, dy: number, x = 0): ShapePart[] => {
  const left = x - ((cols - 1) * dx) / 2 - 2
  const box = { rows, cols, dx, dy, x: left, w: 4 } as const
  return [
    { shape: 'grid', ...box, y, h: 4, fill: ink.window },
    { shape: 'grid', ...box, y: y + 4, h: 1, fill: ink.shaded },
  ]
}

export const door = (x: number, bottom: number, w = 5, h = 8, fill: Color = ink.wood): ShapePart[] => [
  rect(x - w / 2, bottom - h, w, h, fill),
  rect(x - w / 2, bottom - h, w, 1.2, ink.shaded),
]

export const poly = (fill: Color, ...pts: [number, number][]): ShapePart => ({
  shape: 'poly',
  fill,
  stroke: ink.outline,
  width: 1,
  pts,
})

/** The low triangle of a gable over a front. */
export const gable = (x: number, base: number, halfW: number, rise: number, fill: Color): ShapePart =>
  poly(fill, [x - halfW, base], [x, base - rise], [x + halfW, base])

/** An anchor that rises 26 px above (0, 5): ring, stock, shank and two flukes. */
export const anchorShape = (color: Color): ShapePart[] => [
  line(color, 3.4, [0, -20], [0, 5]),
  { shape: 'ring', cx: 0, cy: -23, r: 3.4, stroke: color, width: 2.2 },
  line(color, 3, [-8, -15], [8, -15]),
  ...[-1, 1].flatMap((side): ShapePart[] => [
    { shape: 'stroke', stroke: color, width: 3.4, cap: 'round', pts: [[0, 5], { q: [12 * side, 5], to: [13 * side, -7] }] },
    poly(color, [17 * side, -4], [13.5 * side, -12], [9 * side, -5]),
  ]),
]
