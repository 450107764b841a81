// Road signs, lights, marks on the asphalt and benches, by the kind that the world gives them.
import type { ShapePart } from './partLanguage.ts'
import { disc, ink, rect } from './pieces.ts'

interface SignArt {
  readonly parts: readonly ShapePart[]
  /** The shadow of an upright sign, drawn under its parts. */
  readonly shadow?: readonly ShapePart[]
  /** The drawing is turned into the sign's own direction. Others stand upright on the map. */
  readonly turn?: true
  /** The sign is painted with the street, under all plants. */
  readonly flat?: true
  /** The parts are repeated from kerb to kerb, this many px apart. */
  readonly across?: number
  /** The drawing takes half a turn more on the far side of the street. */
  readonly flip?: 'side'
  /** The size that the parts' shares refer to. */
  readonly extent?: readonly [w: number, h: number]
}

const shadow = 'rgba(0,0,0,0.22)'

const post = (y: number) => rect(-1, y, 2, 1.5 - y, ink.slate)
const postShadow: ShapePart = { shape: 'ellipse', cx: 2, cy: 1.5, rx: 5, ry: 1.8, fill: shadow }

const octagon = (r: number, more: { fill?: string; stroke?: string; width?: number }, dy = 0): ShapePart => ({
  shape: 'polyN',
  cx: 0,
  cy: -10 + dy,
  r,
  n: 8,
  rot: 1 / 16,
  ...more,
})

const lenses = ['#e2483d', '#f3b53f', '#3fae5a']

/** An upright traffic light: three lenses under one another, hung from (x, y). */
const trafficLight = (x: number, y: number): ShapePart[] => [
  { shape: 'roundRect', x: x - 3.5, y, w: 7, h: 17, r: 2, fill: ink.dark, stroke: ink.yellow, width: 1 },
  ...lenses.map((color, i) => disc(x, y + 3.5 + 5 * i, 2.1, color)),
]

/** Traffic lights over a lane that runs toward +x. Their mast stands at the kerb, at the sign's point. */
const gantry = (reach: number, ...heads: number[]): ShapePart[] => [
  rect(1, 2, 2.5, -reach, shadow),
  rect(-1.2, 1.2, 2.4, -reach, ink.slate),
  disc(0, 0, 2.4, ink.dark),
  ...heads.flatMap((y): ShapePart[] => [
    { shape: 'roundRect', x: -9, y: y - 3.5, w: 18, h: 7, r: 2, fill: ink.dark, stroke: ink.yellow, width: 1 },
    ...lenses.map((color, i) => disc(-5 + 5 * i, y, 2.1, color)),
  ]),
]

export const signs: Readonly<Record<string, SignArt>> = {
  alto: {
    shadow: [postShadow, octagon(4.6, { fill: 'rgba(0,0,0,0.3)' }, 1.2)],
    parts: [
      post(-8),
      octagon(4.6, { fill: '#d23a2c' }),
      octagon(3.7, { stroke: '#fff', width: 0.9 }),
      // Four strokes stand for the word, which can't be read at this size.
      { shape: 'repeat', n: 4, dx: 1.6, parts: [rect(-2.9, -11, 1, 2, '#fff')] },
    ],
  },
  ceda: {
    shadow: [postShadow],
    parts: [
      post(-8),
      {
        shape: 'poly',
        fill: '#fff',
        stroke: '#d23a2c',
        width: 2,
        pts: [
          [-5.5, -14],
          [5.5, -14],
          [0, -5],
        ],
      },
    ],
  },
  semaforo: { shadow: [postShadow], parts: [post(-14), ...trafficLight(0, -24)] },
  semaforo_centered: { turn: true, parts: gantry(26, -22) },
  semaforo_overhead: { turn: true, parts: gantry(44, -20, -38) },
  speed_limit: {
    turn: true,
    flat: true,
    parts: [
      { shape: 'ellipse', cx: 0, cy: 0, rx: 9, ry: 7, stroke: 'rgba(255,255,255,0.85)', width: 1.6 },
      {
        shape: 'text',
        text: '$value',
        fill: 'rgba(255,255,255,0.9)',
        font: "bold 7px 'JetBrains Mono', monospace",
        baseline: 'middle',
      },
    ],
  },
  crossing: { flat: true, across: 3.4, parts: [rect(-7, -1.1, 14, 2.2, 'rgba(255,255,255,0.85)')] },
  tope: { flat: true, across: 3.2, parts: [rect(-6, -1, 12, 2, ink.yellow)] },
  // People on the bench look along +x.
  banca: {
    turn: true,
    flat: true,
    parts: [
      { shape: 'roundRect', x: -3, y: -7, w: 8, h: 16, r: 1.5, fill: shadow },
      rect(-4.5, -8, 2.2, 16, '#5f3f1f'),
      rect(-1.8, -8, 2.6, 16, '#b98a4e'),
      rect(1.4, -8, 2.6, 16, '#c99a5c'),
      rect(-4.5, -6.5, 8.5, 1.5, ink.dark),
      rect(-4.5, 5, 8.5, 1.5, ink.dark),
    ],
  },
  // Stops on the near side lie south of their street, so their shelter opens northward.
  bus: {
    turn: true,
    flip: 'side',
    extent: [34, 12],
    parts: [{ shape: 'group', rotate: 0.5, parts: [{ shape: 'prop', ref: 'parada' }] }],
  },
}
