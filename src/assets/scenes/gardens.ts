// Recipes for plants and small buildings in parks, gardens and yards.
import { add, and, choose, div, max, min, mul, not, or } from '../formulas.ts'
import type { ShapePart } from '../partLanguage.ts'
import type { SceneRecipe } from './sceneTypes.ts'

export const garden = {
  values: {
    visible: and('decor', not('whole')),
    perimeter: add(mul('hw', 2), mul('hh', 2)),
    seedX: { ref: 'x0' },
    seedY: { ref: 'y0' },
    hasCentre: or('hasKiosco', 'hasStatue', 'hasFountain'),
    clear: choose('hasCentre', max(14, mul(min('hw', 'hh'), 0.62)), 0),
  },
  parts: [
    {
      shape: 'scatter',
      paint: 'tree',
      species: 'almendro',
      layout: 'box',
      fit: { length: '$perimeter', pitch: 26, min: 3 },
      width: [2, 0],
      height: [2, 0],
      xMul: 0.7,
      yMul: 0.62,
      seedX: '$seedX',
      seedY: '$seedY',
      xStep: 3.7,
      yStep: 8.1,
      clear: '$clear',
      boundX: [0.92, 0],
      boundY: [0.92, 0],
      scaleMin: 0.7,
      scaleRange: 0.35,
      scaleSeed: '$seedX',
      scaleStep: 1,
      parts: [],
    },
  ],
} satisfies SceneRecipe

/** A bandstand: a round platform with steps on all sides, posts, and a pointed roof. */
export const kiosco = {
  turn: false,
  heightM: 4.5,
  palette: { base: '#a9a595', wall: '#f4f1e8', step: '#d8d4c6', roof: '#c0392b', highlight: '#e0705f', post: '#f3c969' },
  values: {
    size: min('hw', 'hh'),
    frameHw: { ref: 'size' },
    frameHh: { ref: 'size' },
    frameSize: { ref: 'size' },
    stepScale: div(max(7, min(15, mul('size', 0.42))), 15),
  },
  parts: [
    {
      shape: 'group',
      hw: { k: 0.42, min: 7, max: 15 },
      hh: { k: 0.42, min: 7, max: 15 },
      s: { k: 0.42, min: 7, max: 15 },
      parts: [
        {
          shape: 'group',
          y: [0.25, 0],
          scale: { ref: 'stepScale' },
          parts: [{ shape: 'orbit', n: 8, r: 14, face: true, parts: [{ shape: 'rect', x: -4, y: -3, w: 8, h: 6, fill: '$step' }] }],
        },
        { shape: 'ellipse', cx: 0, cy: [0.25, 0], rx: [1, 0], ry: [0.78, 0], fill: '$base', heightM: 1, castsShadow: true },
        { shape: 'ellipse', cx: 0, cy: [0.15, 0], rx: [0.92, 0], ry: [0.7, 0], fill: '$step' },
        ...[-0.86, -0.42, 0.3, 0.74].map((x): ShapePart => ({ shape: 'rect', x: [x, 0], y: [-0.5, 0], w: 2, h: [0.95, 0], fill: '$wall' })),
        { shape: 'ellipse', cx: 0, cy: [-0.42, 0], rx: [1.12, 0], ry: [0.42, 0], fill: '$roof', castsShadow: true },
        {
          shape: 'fan',
          fill: '$roof',
          pts: [
            [
              [-1.12, 0],
              [-0.42, 0],
            ],
            [0, [-1.6, 0]],
            [
              [1.12, 0],
              [-0.42, 0],
            ],
          ],
        },
        ...[
          [-0.72, -0.26],
          [0.26, 0.72],
        ].map(
          ([from, to]): ShapePart => ({
            shape: 'fan',
            fill: '$highlight',
            pts: [
              [
                [from, 0],
                [-0.1, 0],
              ],
              [0, [-1.6, 0]],
              [
                [to, 0],
                [-0.1, 0],
              ],
            ],
          }),
        ),
        { shape: 'disc', cx: 0, cy: [-1.65, 0], r: 2, fill: '$post' },
      ],
    },
  ],
} satisfies SceneRecipe

const course = [
  [
    [-0.94, 0],
    [0.5, 0],
  ],
  {
    c: [
      [
        [-0.4, 0],
        [1.1, 0],
      ],
      [
        [-0.2, 0],
        [-0.9, 0],
      ],
    ],
    to: [
      [0.94, 0],
      [-0.35, 0],
    ],
  },
] as const

/** The two ponds at the ends of the stream. */
const ponds = (fill: string, grown: number): ShapePart[] =>
  [
    [-0.94, 0.46],
    [0.94, -0.38],
  ].map(([x, y]) => ({ shape: 'ellipse', cx: [x, 0], cy: [y, 0], rx: [1.5, grown], ry: [1, grown], fill }))

/** A stream from pond to pond, and a footbridge over its middle. */
export const parkRiver = {
  inset: 0.86,
  heightM: 1.5,
  palette: {
    bank: '#c9b98a',
    water: '#4a9fc4',
    sheen: 'rgba(255,255,255,0.45)',
    stoneLite: '@cathedral.stoneLite',
    stoneDark: '@cathedral.stoneDark',
  },
  values: { frameSize: mul('hh', 0.86) },
  parts: [
    {
      shape: 'group',
      s: { k: 0.34, min: 7, max: 13 },
      parts: [
        ...ponds('$bank', 2.5),
        { shape: 'stroke', pts: course, stroke: '$bank', width: [1, 5], cap: 'round' },
        ...ponds('$water', 0),
        { shape: 'stroke', pts: course, stroke: '$water', width: [1, 0], cap: 'round' },
        { shape: 'stroke', pts: course, stroke: '$sheen', width: [0.28, 0], cap: 'round' },
        {
          shape: 'group',
          hwS: { k: 0.55, min: 5 },
          hhS: [1, 12],
          hhScale: 0.5,
          parts: [
            { shape: 'rect', x: [-1, 0], y: [-1, 0], w: [2, 0], h: [2, 0], fill: '$stoneLite', castsShadow: true },
            { shape: 'rect', x: [-1, 0], y: [-1, 0], w: 2, h: [2, 0], fill: '$stoneDark' },
            { shape: 'rect', x: [1, -2], y: [-1, 0], w: 2, h: [2, 0], fill: '$stoneDark' },
          ],
        },
      ],
    },
  ],
} satisfies SceneRecipe

/** A quiet yard: a tree in each corner. */
export const patio = {
  parts: [
    {
      shape: 'scatter',
      paint: 'tree',
      species: 'almendro',
      layout: 'corners',
      width: [1.4, 0],
      height: [1.4, 0],
      scaleMin: 0.65,
      scaleRange: 0.3,
      scaleSeed: '$x0',
      parts: [],
    },
  ],
} satisfies SceneRecipe
