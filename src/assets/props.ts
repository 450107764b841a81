// Things that stand in several drawings, and on lots.
import type { ShapePart } from './partLanguage.ts'
import { disc, frame, ink, rect, surface } from './pieces.ts'

interface Prop {
  readonly parts: readonly ShapePart[]
  /** Set if the prop's coordinates are shares of the size that it's drawn at. */
  readonly frame?: 'extent'
}

/** A church whose front looks south. The tower stands in front of the nave. */
const church: readonly ShapePart[] = [
  { ...rect(-20, -10, 40, 24, ink.white), heightM: 7, castsShadow: true },
  ...surface({ x: -20, y: -10, w: 40, h: 10 }, ink.slate),
  rect(-16, 4, 4, 5, ink.window),
  rect(12, 4, 4, 5, ink.window),
  frame({ x: -20, y: -10, w: 40, h: 24 }),
  rect(-6, -22, 12, 36, ink.white),
  rect(4, -22, 2, 36, ink.stone),
  rect(-6, -22, 2, 36, ink.stone),
  // The bell hangs in its opening.
  { shape: 'roundRect', x: -3.5, y: -20, w: 7, h: 8, r: 3, fill: ink.dark },
  disc(0, -15.5, 2.2, ink.yellow),
  { shape: 'roundRect', x: -3, y: 6, w: 6, h: 8, r: 2.5, fill: ink.wood },
  frame({ x: -6, y: -22, w: 12, h: 36 }),
  {
    shape: 'fan',
    fill: ink.slate,
    pts: [
      [-8, -22],
      [0, -37],
      [8, -22],
    ],
  },
  {
    shape: 'fan',
    fill: ink.shaded,
    pts: [
      [0, -22],
      [0, -37],
      [8, -22],
    ],
  },
  rect(-1.2, -47, 2.4, 11, '#fff'),
  rect(-4, -44, 8, 2.4, '#fff'),
]

/** A church with a transept, as large as the parish's house, which it covers. On smaller lots it's drawn smaller. */
const churchLot: readonly ShapePart[] = [
  { shape: 'ellipse', cx: 4, cy: 22, rx: 62, ry: 9, fill: 'rgba(0,0,0,0.22)' },
  { shape: 'ellipse', cx: 17, cy: 41, rx: 20, ry: 5, fill: 'rgba(0,0,0,0.22)' },
  rect(-60, -27, 120, 49, ink.white),
  ...surface({ x: -60, y: -27, w: 120, h: 22 }, ink.slate, 3),
  rect(-60, 18, 120, 4, ink.stone),
  ...[-52, -37, -22, 34, 49].flatMap((x) => [
    { shape: 'roundRect', x, y: 0, w: 7, h: 12, r: 3.5, fill: ink.window, stroke: ink.outline, width: 1 } satisfies ShapePart,
  ]),
  frame({ x: -60, y: -27, w: 120, h: 49 }),
  ...surface({ x: -7, y: -47, w: 40, h: 40 }, ink.slate, 3),
  rect(12, -47, 2, 40, ink.lit),
  rect(-5, -8, 36, 49, ink.white),
  rect(-5, 37, 36, 4, ink.stone),
  frame({ x: -5, y: -8, w: 36, h: 49 }),
  {
    shape: 'poly',
    fill: ink.white,
    stroke: ink.outline,
    width: 1,
    pts: [
      [-8, -6],
      [13, -24],
      [34, -6],
    ],
  },
  // The bell tower over the door.
  rect(3, -36, 20, 77, '#fbf9f2'),
  rect(3, -36, 3, 77, ink.stone),
  rect(20, -36, 3, 77, ink.stone),
  frame({ x: 3, y: -36, w: 20, h: 77 }),
  { shape: 'roundRect', x: 7.5, y: -31, w: 11, h: 14, r: 5, fill: ink.dark },
  disc(13, -22.5, 4, ink.yellow),
  disc(13, -4, 6.5, ink.slate),
  disc(13, -4, 4.6, ink.window),
  { shape: 'roundRect', x: 7, y: 20, w: 12, h: 21, r: 5, fill: ink.wood },
  rect(12.4, 21, 1.2, 20, ink.shaded),
  {
    shape: 'fan',
    fill: ink.slate,
    pts: [
      [0, -36],
      [13, -60],
      [26, -36],
    ],
  },
  {
    shape: 'fan',
    fill: ink.shaded,
    pts: [
      [13, -36],
      [13, -60],
      [26, -36],
    ],
  },
  rect(11, -77, 4, 19, '#fff'),
  rect(5.5, -72, 15, 4, '#fff'),
]

const statue: readonly ShapePart[] = [
  { shape: 'ellipse', cx: 3, cy: 9, rx: 11, ry: 4, fill: 'rgba(0,0,0,0.22)' },
  ...surface({ x: -8, y: 1, w: 16, h: 9 }, ink.stone),
  ...surface({ x: -9.5, y: -2, w: 19, h: 4 }, '#e6e2d6'),
  frame({ x: -8, y: 1, w: 16, h: 9 }),
  // Robe, mantle, hands, and the halo behind the head.
  { shape: 'ring', cx: 0, cy: -21, r: 5, stroke: ink.yellow, width: 2 },
  {
    shape: 'poly',
    fill: ink.blue,
    stroke: ink.outline,
    width: 1,
    pts: [[-6, -1], { q: [-6, -20], to: [0, -25] }, { q: [6, -20], to: [6, -1] }],
  },
  {
    shape: 'poly',
    fill: '#fff',
    pts: [
      [-3.4, -1],
      [-1.8, -17],
      [1.8, -17],
      [3.4, -1],
    ],
  },
  disc(0, -20, 2.7, '#c98a62'),
  disc(0, -12, 1.6, '#c98a62'),
]

/** A bus shelter; its open side is +y. */
const parada: readonly ShapePart[] = [
  { shape: 'roundRect', x: [-1, 2], y: [-1, 3], w: [2, 0], h: [2, 0], r: 2, fill: 'rgba(0,0,0,0.22)' },
  { shape: 'rect', x: [-1, 2], y: [1, -3], w: [2, -11], h: 4, fill: ink.wood },
  { shape: 'rect', x: [-1, 2], y: [1, 0], w: [2, -11], h: 1, fill: ink.shaded },
  { shape: 'roundRect', x: [-1, 0], y: [-1, 0], w: [2, -7], h: [2, -3], r: 2, fill: ink.blue, stroke: ink.outline, width: 1 },
  { shape: 'roundRect', x: [-1, 2], y: [-1, 2], w: [2, -11], h: [2, -7], r: 1, fill: '#8cc4e4' },
  { shape: 'rect', x: [1, -4.5], y: [-1, 2], w: 2, h: [2, 0], fill: ink.slate },
  { shape: 'roundRect', x: [1, -7.5], y: [-1, -1], w: 8, h: 8, r: 2, fill: ink.orange, stroke: ink.outline, width: 1 },
  { shape: 'rect', x: [1, -5.8], y: [-1, 0.5], w: 4.6, h: 5, fill: '#fff' },
  { shape: 'rect', x: [1, -5], y: [-1, 1.3], w: 3, h: 1.8, fill: ink.dark },
]

export const props: Readonly<Record<string, Prop>> = {
  parada: { frame: 'extent', parts: parada },
  church: { parts: church },
  churchLot: { parts: churchLot },
  statue: { parts: statue },
}
