// Churches, shops, hotels and houses.
import type { ShapePart } from '../partLanguage.ts'
import { anchorShape, at, awning, building, disc, door, frame, gable, ink, line, pill, poly, rect, surface, windows } from '../pieces.ts'
import type { LandmarkRecipe } from './landmarkTypes.ts'

const church: LandmarkRecipe = {
  label: 'IGLESIA',
  parts: [
    { shape: 'prop', ref: 'church' },
    // A rose window under the bell.
    disc(0, -5, 3.4, ink.slate),
    disc(0, -5, 2.4, ink.window),
    { shape: 'label', x: 0, y: -54, text: '$label', fg: '#fff', bg: '#9e6f4a' },
  ],
}

const crate = (x: number, y: number, fruit: string): ShapePart[] => [
  rect(x, y, 9, 6, ink.wood),
  ...[1.9, 4.5, 7.1].map((dx) => disc(x + dx, y + 1.6, 1.6, fruit)),
  rect(x, y + 4.5, 9, 1.5, ink.shaded),
]

/** The market's point lies on the lane to the launch, so the hall stands east of it, on the market's lot. */
const market: LandmarkRecipe = {
  aside: 63,
  parts: [
    { ...rect(-35, -42, 70, 94, ink.yellow), heightM: 6, castsShadow: true },
    ...surface({ x: -35, y: -42, w: 70, h: 28 }, '#e3b04b', 2),
    ...surface({ x: -35, y: -14, w: 70, h: 28 }, '#d9a23c', 2),
    // Skylights along both roofs.
    ...[-24, -8, 8].flatMap((x) => [rect(x, -30, 16, 4, '#fbe3a0'), rect(x, -2, 16, 4, '#fbe3a0')]),
    frame({ x: -35, y: -42, w: 70, h: 94 }),
    rect(-33, 30, 66, 14, ink.dark),
    ...awning({ x: -39, y: 14, w: 78, h: 18 }, [ink.green, '#fff'], 13),
    ...['#e2483d', '#f3c969', '#3fae5a', '#e07a2c', '#8f56b0', '#cfe06a'].flatMap((fruit, i) => crate(-32.5 + 11 * i, 34, fruit)),
    ...['#f3c969', '#e2483d', '#cfe06a', '#8f56b0', '#e07a2c', '#3fae5a'].flatMap((fruit, i) => crate(-32.5 + 11 * i, 43, fruit)),
    pill('MERCADO', -50, '#3a3540'),
  ],
}

const cart = (x: number, y: number, color: string): ShapePart =>
  at(x, y, [
    line(color, 1.8, [-8, -6], [-5, -6], [-2, 3], [6, 3]),
    poly('#fff', [-4.6, -4], [8, -4], [6, 1.5], [-3, 1.5]),
    disc(-0.5, 5.4, 1.7, color),
    disc(5, 5.4, 1.7, color),
  ])

const supermarket: LandmarkRecipe = {
  parts: [
    ...building({ x: -30, y: -22, w: 60, h: 36 }, { wall: ink.yellow, roof: '#e8b23e', heightM: 5, roofH: 10 }),
    rect(-30, -12, 60, 13, ink.red),
    rect(-30, -1, 60, 2, ink.shaded),
    cart(0, -6, '#fff'),
    rect(-26, 4, 52, 7, ink.window),
    ...[-13, 0, 13].map((x) => rect(x - 1, 4, 2, 10, ink.slate)),
    pill('SÚPER', -30, ink.red),
  ],
}

const hotel: LandmarkRecipe = {
  parts: [
    ...building({ x: -16, y: -24, w: 32, h: 38 }, { wall: '#5f9cc4', roof: '#2c5f83', heightM: 12, roofH: 7 }),
    ...windows(3, 4, -14, 9, 6.5),
    rect(-7, 8, 14, 2.5, ink.red),
    ...door(0, 14, 7, 4, ink.dark),
    { shape: 'label', x: 0, y: -34, text: '$second', fg: '#fff', bg: ink.blue },
  ],
}

const tioga: LandmarkRecipe = {
  sameAs: 'hotel',
  parts: [
    ...building({ x: -34, y: -18, w: 68, h: 36 }, { wall: '#8e2f3f', roof: '#6b2230', heightM: 9, roofH: 8 }),
    rect(-36, -11, 72, 3, '#e7d3b8'),
    ...windows(8, 3, -5, 7.8, 7),
    rect(-6, 5, 12, 13, '#e7d3b8'),
    ...door(0, 18, 8, 11, ink.dark),
    rect(-10, 4, 20, 3, ink.yellow),
    pill('TIOGA', -26, '#8e2f3f'),
  ],
}

/** A hotel of two wings around a pool. It covers the whole house that stands here. */
const brisas: LandmarkRecipe = {
  sameAs: 'hotel',
  parts: [
    at(
      -3,
      -3,
      [
        rect(-50, -25, 100, 50, '#e3d2ab'),
        { shape: 'roundRect', x: -43, y: 8, w: 40, h: 13, r: 6, fill: '#fff' },
        { shape: 'roundRect', x: -41, y: 10, w: 36, h: 9, r: 4, fill: '#4fb3d4' },
        ...[-40, -28, -16].map((x) => rect(x, 22, 7, 2.4, ink.orange)),
        frame({ x: -50, y: -25, w: 100, h: 50 }),
        ...building({ x: -50, y: -25, w: 100, h: 31 }, { wall: '#fbf9f2', roof: '#3f83ad', heightM: 9, roofH: 9 }),
        ...building({ x: 16, y: -25, w: 34, h: 50 }, { wall: '#fbf9f2', roof: '#3f83ad', heightM: 9, roofH: 9 }),
        ...windows(5, 2, -12, 12, 8, -17),
        ...windows(3, 3, -12, 10, 8, 33),
        rect(16, 20, 34, 5, ink.blue),
        ...door(33, 25, 8, 8, ink.dark),
      ],
      0.0202,
    ),
    pill('BRISAS', -38, '#fff', ink.blue),
  ],
}

const capitania: LandmarkRecipe = {
  parts: [
    { ...rect(-25, -20, 50, 36, '#5b9a6c'), heightM: 8, castsShadow: true },
    { shape: 'stripes', x: -25, y: -8, w: 50, h: 24, n: 8, palette: ['#5b9a6c', '#4c8a5e'] },
    ...surface({ x: -28, y: -22, w: 56, h: 15 }, ink.red, 2),
    rect(-28, -16, 56, 1.6, '#e58a7c'),
    frame({ x: -28, y: -22, w: 56, h: 15 }),
    rect(-25, 3.5, 50, 1.6, '#f4f1e8'),
    ...windows(4, 2, -3, 12, 10),
    frame({ x: -25, y: -7, w: 50, h: 23 }),
    ...door(0, 16, 6, 9, '#f4f1e8'),
    { shape: 'disc', cx: 0, cy: -18, r: 11, fill: '#2c5f83', stroke: '#fff', width: 1.6 },
    { shape: 'group', x: 0, y: -14.5, scale: 0.55, parts: anchorShape('#fff') },
    pill('CAPITANÍA', -36, ink.green),
  ],
}

const museum: LandmarkRecipe = {
  parts: [
    ...building({ x: -26, y: -24, w: 52, h: 40 }, { wall: '#cfc6ae', roof: ink.slate, heightM: 8, roofH: 10 }),
    rect(-22, -4, 44, 16, ink.dark),
    ...[-20, -10, 0, 10, 20].flatMap((x) => [rect(x - 2, -4, 4, 16, ink.white), rect(x - 3, 10, 6, 2, '#fff')]),
    gable(0, -4, 28, 14, ink.white),
    disc(0, -8.5, 2.6, ink.yellow),
    ...surface({ x: -28, y: 12, w: 56, h: 3 }, ink.white, 1),
    ...surface({ x: -30, y: 15, w: 60, h: 3 }, ink.stone, 1),
    pill('MUSEO', -32, ink.brick),
  ],
}

/** The house of culture, with the masks of comedy and tragedy over its door. */
const culture: LandmarkRecipe = {
  parts: [
    ...building({ x: -22, y: -22, w: 44, h: 37 }, { wall: '#4c9a62', roof: ink.green, heightM: 7 }),
    ...surface({ x: -14, y: -8, w: 28, h: 13 }, '#fff', 1),
    disc(-6, -2, 4.6, ink.yellow),
    disc(6, -2, 4.6, ink.lilac),
    ...[-6, 6].flatMap((x) => [disc(x - 1.7, -3.2, 0.9, ink.dark), disc(x + 1.7, -3.2, 0.9, ink.dark)]),
    { shape: 'arc', cx: -6, cy: -1.6, r: 2.2, start: 0.05, end: 0.45, stroke: ink.dark, width: 1 },
    { shape: 'arc', cx: 6, cy: 2, r: 2.2, start: 0.55, end: 0.95, stroke: ink.dark, width: 1 },
    ...door(0, 15, 10, 8),
    pill('CULTURA', -30, ink.green),
  ],
}

/** A wooden villa with a porch. */
const villa: LandmarkRecipe = {
  parts: [
    ...building({ x: -22, y: -14, w: 44, h: 30 }, { wall: ink.lilac, roof: '#8a56a0', heightM: 6, roofH: 9 }),
    gable(0, -2, 15, 16, '#fff'),
    disc(0, -7, 2.8, ink.window),
    rect(-22, -3, 44, 2, '#fff'),
    ...windows(2, 1, 3, 26, 0),
    ...[-20, -9, 7, 18].map((x) => rect(x, -1, 2, 17, '#fff')),
    ...door(0, 16, 6, 11),
    rect(-22, 12, 17, 1.5, '#fff'),
    rect(5, 12, 17, 1.5, '#fff'),
    pill('CASA FAIT', -26, '#8a56a0'),
  ],
}

const fish = (x: number, y: number, scale: number, body: string, belly: string): ShapePart => ({
  shape: 'group',
  x,
  y,
  scale,
  parts: [
    poly(body, [7, 0], [14, -5.5], [12, 0], [14, 5.5]),
    { shape: 'ellipse', cx: 0, cy: 0, rx: 10, ry: 5, fill: body, stroke: ink.outline, width: 1 },
    { shape: 'ellipse', cx: -0.5, cy: 1.8, rx: 7.5, ry: 2.4, fill: belly },
    disc(-6, -1.2, 1.2, ink.dark),
  ],
})

const restaurant: LandmarkRecipe = {
  parts: [
    ...building({ x: -24, y: -18, w: 48, h: 34 }, { wall: ink.pink, roof: '#c9718c', heightM: 5, roofH: 12 }),
    ...surface({ x: -20, y: 1, w: 27, h: 8 }, '#fff', 1),
    rect(-18, 2.5, 23, 5, ink.window),
    ...awning({ x: -26, y: -6, w: 52, h: 7 }, ['#c9718c', '#fff'], 9),
    ...door(15, 16, 7, 12),
    fish(0, -15, 1.3, ink.blue, '#cfe6f2'),
    pill('MARISQ.', -30, '#c9718c'),
  ],
}

const cottage = (x: number, y: number, wall: string, roof: string): ShapePart[] => [
  ...building({ x: x - 9, y: y - 14, w: 18, h: 18 }, { wall, roof, heightM: 3.2, roofH: 4 }),
  gable(x, y - 6, 11, 11, roof),
  ...door(x - 3, y + 4, 4, 6),
  rect(x + 2, y - 2, 4, 3, ink.window),
]

const village: LandmarkRecipe = {
  aside: -26,
  parts: [
    ...cottage(-24, 8, ink.mint, ink.brick),
    ...cottage(24, 8, ink.yellow, ink.blue),
    ...cottage(0, 14, ink.pink, '#8a56a0'),
    pill('VILLA', -24, ink.brick),
  ],
}

const trainstation: LandmarkRecipe = {
  parts: [
    ...building({ x: -28, y: -24, w: 56, h: 27 }, { wall: ink.yellow, roof: ink.brick, heightM: 5, roofH: 10 }),
    ...windows(4, 1, -8, 12, 0),
    disc(0, -14, 5, '#fff'),
    { shape: 'ring', cx: 0, cy: -14, r: 5, stroke: ink.dark, width: 1.2 },
    line(ink.dark, 1.2, [0, -17], [0, -14], [2.6, -13]),
    ...surface({ x: -36, y: 3, w: 72, h: 7 }, '#55505c', 1.5),
    rect(-36, 8, 72, 1.4, ink.yellow),
    // A train waits on the track in front.
    ...[-33, -24, -15, -6, 3, 12, 21, 30].map((x) => rect(x, 11, 3, 11, '#6a4a30')),
    rect(-38, 12.5, 76, 1.4, '#b9c0c6'),
    rect(-38, 19, 76, 1.4, '#b9c0c6'),
    ...surface({ x: -30, y: 10, w: 28, h: 10 }, ink.blue, 2),
    ...surface({ x: 0, y: 10, w: 28, h: 10 }, ink.red, 2),
    ...windows(3, 1, 13, 8, 0, -16),
    ...windows(3, 1, 13, 8, 0, 14),
    pill('TREN', -32, ink.dark),
  ],
}

export const town: Readonly<Record<string, LandmarkRecipe>> = {
  church,
  cathedral: { sameAs: 'church', label: 'CATEDRAL' },
  market,
  super: supermarket,
  hotel,
  tioga,
  brisas,
  capitania,
  museum,
  civic: culture,
  house: villa,
  restaurant,
  village,
  trainstation,
}
