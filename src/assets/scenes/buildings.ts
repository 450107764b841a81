// Recipes for buildings that fill their lot. Most turn with the lot, so they show their roofs.
import { add, and, choose, gt, gte, max, min, mul, sub } from '../formulas.ts'
import type { Coord, Formula, ShapePart } from '../partLanguage.ts'
import { ink } from '../pieces.ts'
import type { SceneRecipe } from './sceneTypes.ts'

const whole = { x: [-1, 0], y: [-1, 0], w: [2, 0], h: [2, 0] } as const

/** The cathedral's front looks along +x. */
export const cathedral = {
  inset: 0.86,
  heightM: 8,
  castsShadow: false,
  palette: {
    step: '#e3ddcc',
    cross: '#ffffff',
    stone: '#d3cdbb',
    stoneDark: '#5d6b76',
    stoneLite: '#f4f1e8',
    roof: '#7d8d98',
    copper: '#6fbf99',
    copperDark: '#3f8f74',
    edge: ink.outline,
    shade: 'rgba(0,0,0,0.14)',
  },
  values: {
    L: mul('hw', 0.86),
    insetH: mul('hh', 0.86),
    W2: min('insetH', mul('L', 0.62)),
    frameHw: { ref: 'L' },
    frameHh: { ref: 'W2' },
    frameSize: { ref: 'W2' },
    tw: max(10, mul('L', 0.26)),
    th: min('insetH', mul('W2', 1.45)),
    tr: max(5, mul('W2', 0.42)),
    dome: min(mul('W2', 0.72), mul('tw', 0.9)),
    towerX: sub('L', mul('tr', 0.5)),
    towerTop: sub(mul('tr', 0.7), 'W2'),
    towerStep: mul(2, sub('W2', mul('tr', 0.7))),
    crossX: sub(mul('L', 0.05), mul('W2', 0.11)),
    crossW: mul('W2', 0.22),
  },
  parts: [
    { shape: 'disc', cx: [-1, 17], cy: 0, r: [0.9, 0], fill: '$stone', castsShadow: true },
    { shape: 'disc', cx: [-1, 17], cy: 0, r: [0.9, -3], fill: '$roof' },
    ...[0, 1, 2].map(
      (i): ShapePart => ({
        shape: 'rect',
        x: [1, -2],
        y: [-0.6, 2 * i],
        w: { k: 0.12, min: 6, px: 2 - 2.5 * i },
        h: [1.2, -4 * i],
        fill: i === 1 ? '$stone' : '$step',
      }),
    ),
    { shape: 'roundRect', ...whole, r: 3, fill: '$stone', castsShadow: true },
    { shape: 'roundRect', ...whole, r: 3, stroke: '$edge', width: 1 },
    { shape: 'rect', x: [-1, 3], y: [-1, 3], w: [2, -6], h: [2, -6], fill: '$roof' },
    { shape: 'rect', x: [-1, 3], y: 0, w: [2, -6], h: [1, -3], fill: '$shade' },
    { shape: 'rect', x: [-1, 3], y: -1, w: [2, -6], h: 2, fill: '$stoneLite' },
    {
      shape: 'group',
      x: [0.05, 0],
      hw: '$tw',
      hh: '$th',
      parts: [
        { shape: 'roundRect', ...whole, r: 2, fill: '$stone', castsShadow: true },
        { shape: 'roundRect', ...whole, r: 2, stroke: '$edge', width: 1 },
        { shape: 'rect', x: [-1, 3], y: [-1, 3], w: [2, -6], h: [2, -6], fill: '$roof' },
        { shape: 'rect', x: -1, y: [-1, 3], w: 2, h: [2, -6], fill: '$stoneLite' },
      ],
    },
    {
      shape: 'group',
      x: [0.05, 0],
      s: '$dome',
      parts: [
        { shape: 'disc', r: [1, 0], fill: '$copperDark', heightM: 14, castsShadow: true },
        { shape: 'disc', cy: -1, r: [0.82, 0], fill: '$copper' },
      ],
    },
    {
      shape: 'repeat',
      n: 2,
      dy: '$towerStep',
      parts: [
        {
          shape: 'group',
          x: '$towerX',
          y: '$towerTop',
          s: '$tr',
          parts: [
            // When the sun is low, a shadow from halfway up joins the shadow of the top to the tower.
            { shape: 'disc', r: [1, 0], fill: '$stoneLite', heightM: 9, castsShadow: true },
            { shape: 'disc', r: [1, 0], fill: '$stoneLite', heightM: 18, castsShadow: true },
            { shape: 'ring', r: [1, 0], stroke: '$edge', width: 1 },
            { shape: 'disc', r: [0.74, 0], fill: '$copperDark' },
            { shape: 'disc', cy: -1, r: [0.5, 0], fill: '$copper' },
          ],
        },
      ],
    },
    { shape: 'rect', x: '$crossX', y: [-0.72, 0], w: '$crossW', h: [1.44, 0], fill: '$cross' },
    { shape: 'rect', x: [-0.23, 0], y: [-0.36, 0], w: [0.56, 0], h: [0.22, 0], fill: '$cross' },
  ],
} satisfies SceneRecipe

const window = (x: Coord, y: Coord): ShapePart => ({ shape: 'rect', x, y, w: 4, h: 3, fill: '$glass' })

/** Columns under a gable, at the top of a few steps. */
export const civicBuilding = {
  inset: 0.86,
  heightM: 8,
  palette: {
    wall: '#e9d9ae',
    roof: '#2e7d44',
    stoneLite: '@cathedral.stoneLite',
    edge: ink.outline,
    lit: ink.lit,
    shade: ink.shaded,
    glass: ink.window,
    door: ink.wood,
  },
  parts: [
    { shape: 'roundRect', x: [-1, 4], y: [-1, 4], w: [2, -8], h: [2, -8], r: 1, fill: '$wall', castsShadow: true },
    { shape: 'rect', x: [-1, 4], y: [-1, 4], w: [2, -8], h: { k: 0.64, px: -1.28, min: 3 }, fill: '$roof' },
    { shape: 'rect', x: [-1, 4], y: [-1, 4], w: [2, -8], h: 2, fill: '$lit' },
    { shape: 'strokeRect', x: [-1, 4], y: [-1, 4], w: [2, -8], h: [2, -8], stroke: '$edge', width: 1 },
    ...([0.02, 0.42] as const).flatMap((y) => [window([-1, 8], [y, 0]), window([1, -12], [y, 0])]),
    { shape: 'rect', x: [-0.5, 0], y: [1, -6], w: [1, 0], h: 5, fill: '$stoneLite' },
    { shape: 'rect', x: [-0.5, 0], y: [1, -2.5], w: [1, 0], h: 1.5, fill: '$shade' },
    { shape: 'rect', x: [-0.44, 0], y: [0.05, 0], w: [0.88, 0], h: [0.95, -6], fill: '$shade' },
    { shape: 'rect', x: -2.5, y: [0.45, 0], w: 5, h: [0.55, -6], fill: '$door' },
    {
      shape: 'group',
      x: [-0.44, 0],
      parts: [
        {
          shape: 'fit',
          length: [0.88, 0],
          pitch: 7,
          min: 4,
          parts: [{ shape: 'rect', x: -1.2, y: [0.05, 0], w: 2.4, h: [0.95, -6], fill: '$stoneLite' }],
        },
      ],
    },
    {
      shape: 'poly',
      fill: '$stoneLite',
      stroke: '$edge',
      width: 1,
      pts: [
        [
          [-0.54, 0],
          [0.08, 0],
        ],
        [0, [-0.42, 0]],
        [
          [0.54, 0],
          [0.08, 0],
        ],
      ],
    },
    { shape: 'disc', cy: [-0.1, 0], r: 2, fill: '$roof' },
  ],
} satisfies SceneRecipe

/** Turns the scene so that the longer side of its lot lies along x. */
const along = { along: gte('hw', 'hh'), rotateTurns: choose('along', 0, 0.25) } satisfies Record<string, Formula>

const flagStripes = ['$blue', '$white', '$roof', '$white', '$blue']

export const school = {
  heightM: 6,
  palette: {
    yard: 'rgba(244,231,184,0.55)',
    court: '#c98a6a',
    courtLine: 'rgba(255,255,255,0.85)',
    pavilion: ink.outline,
    useWall: '#f0e4c4',
    useRoof: '#7f93a6',
    roof: '#c0392b',
    blue: '#2f5fa8',
    white: '#fff',
    pole: '#6d7c86',
    lit: ink.lit,
    shade: ink.shaded,
    glass: ink.window,
  },
  values: {
    ...along,
    longHalf: max('hw', 'hh'),
    shortHalf: min('hw', 'hh'),
    L: mul('longHalf', 1.64),
    D: mul('shortHalf', 0.62),
    ph: mul('D', 0.95),
    frameHw: mul('L', 0.5),
    frameHh: { ref: 'D' },
    frameSize: { ref: 'D' },
    court: and(gt('L', 70), gt('ph', 22)),
    courtW: mul('L', 0.52),
    courtH: mul('ph', 0.62),
    courtX: mul('courtW', -0.5),
    courtY: mul('D', 0.22),
    courtMid: add('courtY', mul('courtH', 0.5)),
    courtR: mul(min(mul('L', 0.52), mul('ph', 0.62)), 0.2),
    campus: { op: 'eq', args: [{ ref: 'use' }, 'campus'] },
    minPavilions: choose('campus', 2, 1),
    maxPavilions: choose('campus', 4, 1),
    roofH: mul('ph', 0.42),
    windowY: mul('ph', 0.6),
  },
  parts: [
    { shape: 'roundRect', x: [-1, -4], y: [-1, -4], w: [2, 8], h: [2, 8], r: 4, fill: '$yard' },
    { shape: 'rect', when: 'court', x: '$courtX', y: '$courtY', w: '$courtW', h: '$courtH', fill: '$court' },
    { shape: 'strokeRect', when: 'court', x: '$courtX', y: '$courtY', w: '$courtW', h: '$courtH', stroke: '$courtLine', width: 1.5 },
    { shape: 'rect', when: 'court', x: -0.75, y: '$courtY', w: 1.5, h: '$courtH', fill: '$courtLine' },
    { shape: 'ring', when: 'court', cx: 0, cy: '$courtMid', r: '$courtR', stroke: '$courtLine', width: 1.5 },
    {
      shape: 'group',
      x: [-1, 0],
      y: [-1, 0],
      parts: [
        {
          shape: 'fit',
          length: [2, 0],
          spreadLength: [2, 6],
          pitch: 46,
          min: '$minPavilions',
          max: '$maxPavilions',
          gap: 6,
          anchor: 'start',
          parts: [
            { shape: 'rect', w: '$fitWidth', h: '$ph', fill: '$useWall', castsShadow: true },
            { shape: 'rect', w: '$fitWidth', h: '$roofH', fill: '$useRoof' },
            { shape: 'rect', w: '$fitWidth', h: 2, fill: '$lit' },
            { shape: 'rect', y: sub('roofH', 2), w: '$fitWidth', h: 2, fill: '$shade' },
            {
              shape: 'fit',
              length: '$fitWidth',
              pitch: 11,
              parts: [{ shape: 'rect', x: -2.5, y: '$windowY', w: 5, h: 4, fill: '$glass' }],
            },
            { shape: 'strokeRect', w: '$fitWidth', h: '$ph', stroke: '$pavilion', width: 1 },
          ],
        },
      ],
    },
    {
      shape: 'group',
      x: [1, -16],
      y: [0.9, 0],
      upright: true,
      parts: [
        { shape: 'disc', r: 3, fill: '$white' },
        { shape: 'rect', x: -1, y: -30, w: 2, h: 31, fill: '$pole' },
        ...flagStripes.map((fill, i): ShapePart => ({ shape: 'rect', x: 1, y: -30 + 2.4 * i, w: 17, h: 2.4, fill })),
        { shape: 'strokeRect', x: 1, y: -30, w: 17, h: 12, stroke: '$pavilion', width: 1 },
      ],
    },
  ],
} satisfies SceneRecipe

const pump: readonly ShapePart[] = [
  { shape: 'rect', x: -3.5, y: -6, w: 7, h: 9, fill: '$pump' },
  { shape: 'rect', x: -2.2, y: -4.5, w: 4.4, h: 3, fill: '$pumpDark' },
]

/** A flat canopy without walls over its pumps, and a shop. */
export const fuel = {
  heightM: 4,
  palette: {
    canopy: '#f4f1e8',
    band: '#d23a2c',
    shop: '#f3c969',
    pump: '#d23a2c',
    pumpDark: '#3a3540',
    yard: '#9aa0a4',
    island: '#d8d4c6',
    edge: ink.outline,
    glass: ink.window,
    shade: ink.shaded,
  },
  values: { ...along, frameHw: max('hw', 'hh'), frameHh: min('hw', 'hh') },
  parts: [
    { shape: 'roundRect', ...whole, r: 2, fill: '$yard', stroke: '$edge', width: 1 },
    { shape: 'rect', x: [0.38, 0], y: [-0.86, 0], w: [0.54, 0], h: [1.5, 0], fill: '$shop', castsShadow: true },
    { shape: 'rect', x: [0.38, 0], y: [-0.86, 0], w: [0.54, 0], h: 4, fill: '$band' },
    { shape: 'rect', x: [0.48, 0], y: [0.1, 0], w: [0.34, 0], h: 5, fill: '$glass' },
    { shape: 'strokeRect', x: [0.38, 0], y: [-0.86, 0], w: [0.54, 0], h: [1.5, 0], stroke: '$edge', width: 1 },
    {
      shape: 'group',
      x: [-0.9, 0],
      y: [0.5, 0],
      parts: [
        { shape: 'rect', x: 0, y: 1, w: [1.14, 0], h: 4, fill: '$island' },
        { shape: 'fit', length: [1.14, 0], pitch: 11, min: 1, max: 3, parts: pump },
      ],
    },
    {
      shape: 'rect',
      x: [-0.94, 0],
      y: [-0.86, 0],
      w: [1.22, 0],
      h: [1.12, 0],
      fill: '$band',
      heightM: 5.5,
      castsShadow: true,
    },
    { shape: 'rect', x: [-0.94, 3], y: [-0.86, 3], w: [1.22, -6], h: [1.12, -8], fill: '$canopy' },
    { shape: 'rect', x: [-0.94, 0], y: [0.26, -2], w: [1.22, 0], h: 2, fill: '$shade' },
    {
      shape: 'group',
      x: [-0.34, -1],
      y: [-0.34, 0],
      parts: [
        { shape: 'roundRect', x: -4.5, y: -6, w: 8, h: 12, r: 1.5, fill: '$band' },
        { shape: 'rect', x: -3, y: -4.5, w: 5, h: 3.5, fill: '$canopy' },
        {
          shape: 'stroke',
          stroke: '$band',
          width: 1.4,
          pts: [
            [3, 2],
            [6, 2],
            [6, -4],
            [4, -6],
          ],
        },
      ],
    },
  ],
} satisfies SceneRecipe
