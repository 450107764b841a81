// Landmarks by the water and along the roads out of town, and places that only have a name.
import type { ShapePart } from '../partLanguage.ts'
import { anchorShape, at, building, disc, frame, ink, line, pill, poly, rect, surface, windows } from '../pieces.ts'
import type { LandmarkRecipe } from './landmarkTypes.ts'

/**
 * The strings "$w" and "$h" are variables of the drawing, not numbers, so the label takes whatever
 * box is in force when it is drawn. The same part thus serves places of different sizes. Only the
 * text and its background differ between calls.
 */
const areaLabel = (text: string, bg: string): ShapePart => ({ shape: 'areaLabel', w: '$w', h: '$h', text, fg: '#fff', bg })

/** The cruise pier's office, with a liner on its roof. It stands beside the way onto the pier. */
const cruise: LandmarkRecipe = {
  aside: -62,
  parts: [
    ...surface({ x: -34, y: -2, w: 68, h: 18 }, ink.stone, 2),
    rect(-34, 9, 68, 3, ink.yellow),
    frame({ x: -34, y: -2, w: 68, h: 18 }),
    ...building({ x: -16, y: -10, w: 32, h: 19 }, { wall: ink.white, roof: ink.slate, heightM: 4, roofH: 7 }),
    ...windows(3, 1, 0, 9, 0),
    poly(ink.blue, [-27, -20], [29, -20], [22, -10], [-22, -10]),
    poly('#fff', [-19, -26], [17, -26], [22, -20], [-22, -20]),
    ...[-13, -6, 1, 8].map((x) => rect(x, -24.5, 4, 2.5, ink.dark)),
    rect(-9, -32, 6, 6, ink.red),
    rect(3, -32, 6, 6, ink.red),
    rect(-9, -32, 6, 2, ink.dark),
    rect(3, -32, 6, 2, ink.dark),
    pill('MUELLE', -42, ink.blue),
  ],
}

/**
 * The order of the parts matters, as later ones cover earlier ones. The mast runs from -34 down to
 * 4, so the hull, whose top edge lies at 3, hides its foot. The sails end at 2, just above the
 * hull. The pill stays outside the shifted group, so its -48 counts from the landmark's own
 * origin; the mast's tip, moved up by 8, lies at -42 there.
 */
const marina: LandmarkRecipe = {
  parts: [
    at(0, -8, [
      poly('#fff', [1, -32], [1, 2], [20, 2]),
      poly('#cfe3ee', [-2, -26], [-2, 2], [-15, 2]),
      rect(-1.5, -34, 2.4, 38, ink.wood),
      poly(ink.red, [1, -34], [9, -31.5], [1, -29]),
      { shape: 'poly', fill: ink.blue, stroke: ink.outline, width: 1, pts: [[-23, 3], [25, 3], { q: [20, 14], to: [10, 14] }, [-15, 14]] },
      rect(-21, 5.5, 43, 2, '#fff'),
    ]),
    pill('YACHT', -48, ink.blue),
  ],
}

/** A heron between the banks. */
const estuary: LandmarkRecipe = {
  parts: [
    { shape: 'roundRect', x: -32, y: -18, w: 64, h: 36, r: 8, fill: '#4c8a4f' },
    {
      shape: 'stroke',
      stroke: '#4a9fc4',
      width: 15,
      pts: [
        [-32, 6],
        {
          c: [
            [-10, 14],
            [8, -14],
          ],
          to: [32, -6],
        },
      ],
    },
    {
      shape: 'stroke',
      stroke: 'rgba(255,255,255,0.5)',
      width: 2,
      pts: [
        [-30, 5],
        {
          c: [
            [-10, 12],
            [8, -15],
          ],
          to: [30, -7],
        },
      ],
    },
    ...[
      [-24, -9],
      [-14, -12],
      [-3, -12],
      [13, 11],
      [24, 8],
    ].flatMap(([x, y]) => [disc(x, y, 5.5, '#2e6b3d'), disc(x - 0.5, y - 1.5, 3.2, '#5ba362')]),
    line(ink.orange, 1.4, [-2, 4], [-2, 11]),
    { shape: 'ellipse', cx: -1, cy: 0, rx: 6.5, ry: 4, rot: 0.04, fill: '#fff', stroke: ink.outline, width: 1 },
    {
      shape: 'stroke',
      stroke: '#fff',
      width: 2.4,
      cap: 'round',
      pts: [
        [4, -1],
        {
          c: [
            [9, -5],
            [3, -8],
          ],
          to: [7, -12],
        },
      ],
    },
    line(ink.orange, 1.8, [8, -12.5], [14, -11.5]),
    pill('MATA LIMÓN', -26, '#2e7d44'),
  ],
}

/** The beach's sign. Its point lies at the kerb, and the beach begins south of it. */
const beachsign: LandmarkRecipe = {
  parts: [
    at(0, 20, [
      // A parasol and a towel beside the board.
      rect(13, 6, 9, 13, ink.red),
      rect(13, 10, 9, 2.5, '#fff'),
      rect(-2, -12, 3, 22, ink.wood),
      ...surface({ x: -19, y: -20, w: 38, h: 15 }, ink.green, 2),
      frame({ x: -19, y: -20, w: 38, h: 15 }),
      { shape: 'stroke', stroke: '#fff', width: 2, pts: [[-15, -10], { q: [-11, -15], to: [-7, -10] }, { q: [-3, -6], to: [1, -10] }] },
      disc(10, -13, 4, ink.yellow),
      ...[0, 1, 2, 3, 4, 5, 6, 7].map(
        (i): ShapePart => ({
          shape: 'arc',
          cx: -16,
          cy: 8,
          r: 11,
          start: i / 8,
          end: (i + 1) / 8,
          toCenter: true,
          fill: i % 2 ? '#fff' : ink.orange,
        }),
      ),
      disc(-16, 8, 1.8, ink.dark),
    ]),
    pill('PLAYA', -12, ink.green),
  ],
}

/**
 * Draws a row of containers as one repeated part. There are as many copies as colours, and the
 * copies take the list's colours in turn, so each entry paints one container. A step of 15 with a
 * width of 14 leaves a gap of 1: four colours from x = -30 start at -30, -15, 0 and 15, and the
 * row ends at 29. The lit top edge and the two shaded ribs have one ink for all copies.
 */
const containers = (x: number, y: number, colors: readonly string[]): ShapePart => ({
  shape: 'repeat',
  n: colors.length,
  dx: 15,
  parts: [
    rect(x, y, 14, 8, colors),
    rect(x, y, 14, 2, ink.lit),
    rect(x + 3, y + 2, 1, 5, ink.shaded),
    rect(x + 7, y + 2, 1, 5, ink.shaded),
  ],
})

/**
 * The numbers of the crane depend on one another. The upper beam is centred on -30 and 4 wide, so
 * its lower edge is at -28, where both ropes begin. They end at -22, the top of the red load, and
 * the load's bottom at -14 meets the upper edge of the lower beam. Move one and the others must
 * follow. The container rows come first so that the crane's legs pass in front of them.
 */
const port: LandmarkRecipe = {
  parts: [
    ...surface({ x: -38, y: -4, w: 76, h: 26 }, ink.stone, 2),
    rect(-38, 17, 76, 2.4, ink.yellow),
    containers(-30, 6, [ink.red, ink.blue, ink.green, ink.orange]),
    containers(-30, -3, [ink.orange, ink.green, ink.blue, ink.red]),
    // A gantry crane stands over the containers and holds one up.
    {
      shape: 'stroke',
      stroke: '#e8b23e',
      width: 3,
      runs: [
        [
          [-16, 16],
          [-16, -30],
        ],
        [
          [16, 16],
          [16, -30],
        ],
      ],
    },
    {
      shape: 'stroke',
      stroke: '#f3c969',
      width: 4,
      runs: [
        [
          [-34, -30],
          [36, -30],
        ],
        [
          [-16, -12],
          [16, -12],
        ],
      ],
    },
    line(ink.dark, 1, [-4, -28], [-4, -22]),
    line(ink.dark, 1, [4, -28], [4, -22]),
    ...surface({ x: -7, y: -22, w: 14, h: 8 }, ink.red, 1.5),
    rect(-4, -35, 9, 6, ink.dark),
    pill('PUERTO', -44, ink.dark),
  ],
}

/**
 * The posts start at -6 and the board reaches down to -3, so the board must come after them to
 * cover their tops. The name is written on the board itself, which is why there is no pill.
 */
const boulevard: LandmarkRecipe = {
  parts: [
    rect(-17, -6, 3, 18, ink.slate),
    rect(14, -6, 3, 18, ink.slate),
    ...surface({ x: -24, y: -17, w: 48, h: 14 }, ink.blue, 1.5),
    { shape: 'strokeRect', x: -22, y: -15, w: 44, h: 10, stroke: '#fff', width: 1 },
    { shape: 'text', x: 0, y: -7.2, text: 'BULEVAR', fill: '#fff', font: "bold 8px 'JetBrains Mono', monospace" },
  ],
}

/**
 * The blue shape repeats the white one slightly smaller, which leaves a white rim. A `q` point
 * only pulls the curve: the top edge dips to -16.75 halfway between -18 and -19, not to -15. The
 * shield's tip at 9 covers the upper part of the post. The road's number stands in both the text
 * and the pill, so change them together.
 */
const highway: LandmarkRecipe = {
  parts: [
    rect(-1.5, 4, 3, 9, ink.slate),
    {
      shape: 'poly',
      fill: '#fff',
      stroke: ink.outline,
      width: 1,
      pts: [
        [-14, -18],
        { q: [-7, -15], to: [0, -19] },
        { q: [7, -15], to: [14, -18] },
        { q: [17, 2], to: [0, 9] },
        { q: [-17, 2], to: [-14, -18] },
      ],
    },
    {
      shape: 'poly',
      fill: '#2f5fa8',
      pts: [
        [-12, -15.5],
        { q: [-6, -13], to: [0, -16.5] },
        { q: [6, -13], to: [12, -15.5] },
        { q: [14.5, 1], to: [0, 6.8] },
        { q: [-14.5, 1], to: [-12, -15.5] },
      ],
    },
    { shape: 'text', x: 0, y: -1, text: '27', fill: '#fff', font: "bold 12px 'Bungee', sans-serif" },
    pill('RUTA 27', -28, '#2f5fa8'),
  ],
}

/**
 * Two ellipses make a plinth: the lower one reaches down to 17 and the upper one to 12.5, so a
 * darker rim of 4.5 shows at the front. The anchor is drawn after them to stand on top.
 */
const anchor: LandmarkRecipe = {
  parts: [
    { shape: 'ellipse', cx: 0, cy: 9, rx: 18, ry: 8, fill: '#a9a595', stroke: ink.outline, width: 1 },
    { shape: 'ellipse', cx: 0, cy: 6, rx: 16, ry: 6.5, fill: ink.stone },
    ...anchorShape(ink.dark),
    pill('EL ANCLA', -34, ink.dark),
  ],
}

/**
 * Recipes are found by these keys, which need not match the constants: `sign` holds the
 * boulevard's board. The type accepts any string as a key, so the compiler won't report a renamed
 * or misspelt one.
 */
export const waterfront: Readonly<Record<string, LandmarkRecipe>> = {
  ferry: { parts: [pill('TERMINAL FERRY', -20, ink.blue)] },
  cruise,
  marina,
  estuary,
  beachsign,
  port,
  sign: boulevard,
  highway,
  anchor,
  /** The name stands above the park's fountain. */
  park: { parts: [at(0, -16, [areaLabel('PARQUE', ink.green)])] },
  pool: { defaultW: 120, defaultH: 60, parts: [areaLabel('BALNEARIO', ink.blue)] },
  // The bridge is drawn from the world's own geometry.
  bridge: { parts: [] },
}
