// The stalls where orders are picked up. A vehicle stops at the kiosk's point, so the stall stands beside that point, with
// its counter toward the vehicle. A large model of the dish shows what it sells.
import type { ShapePart } from '../partLanguage.ts'
import { at, awning, disc, frame, ink, line, pill, rect, surface } from '../pieces.ts'
import type { LandmarkRecipe } from './landmarkTypes.ts'

interface Stall {
  name: string
  cloth: string
  /** The model of the dish. Its foot is at (0, 0), and it rises northward. */
  dish: readonly ShapePart[]
  /** Colours of the portions on the counter, which lie 6 px apart. */
  servings: readonly string[]
  width?: number
}

const HEIGHT_M = 3

/** The light reaches far enough for couriers to see it from the next corner. */
const light = { type: 'amber', reach: 1.6 }

/** A stall south of the kiosk's point, and `aside` px east of it. */
const stallSouth = ({ name, cloth, dish, servings, width = 32 }: Stall, aside = 0): LandmarkRecipe => {
  const x = -width / 2
  return {
    aside,
    foot: 25,
    light,
    parts: [
      { ...rect(x, 14, width, 23, ink.white), heightM: HEIGHT_M, castsShadow: true },
      rect(x, 33, width, 4, ink.stone),
      frame({ x, y: 14, w: width, h: 23 }),
      ...counter(width, 8, servings),
      ...awning({ x: x - 2, y: 13, w: width + 4, h: 10 }, [cloth, ink.white], width > 40 ? 11 : 7),
      at(0, 36, dish),
      // The name stands behind the stall, where no vehicle drives over it.
      pill(name, 46, cloth),
    ],
  }
}

/** A stall north of the kiosk's point, for kiosks whose street or lane lies south of them. */
const stallNorth = ({ name, cloth, dish, servings, width = 32 }: Stall, aside = 0, nameAside = 0): LandmarkRecipe => {
  const x = -width / 2
  return {
    aside,
    foot: -22,
    light,
    parts: [
      { ...rect(x, -37, width, 29, ink.white), heightM: HEIGHT_M, castsShadow: true },
      ...surface({ x, y: -37, w: width, h: 13 }, ink.stone),
      frame({ x, y: -37, w: width, h: 29 }),
      ...awning({ x: x - 2, y: -25, w: width + 4, h: 10 }, [cloth, ink.white], width > 40 ? 11 : 7),
      ...counter(width, -14, servings),
      at(0, -19, dish),
      { shape: 'label', x: nameAside, y: -46, text: name, fg: '#fff', bg: cloth },
    ],
  }
}

function counter(width: number, y: number, servings: readonly string[]): ShapePart[] {
  const first = -3 * (servings.length - 1)
  return [
    ...surface({ x: 1 - width / 2, y, w: width - 2, h: 6 }, ink.wood),
    ...servings.map((color, i) => disc(first + 6 * i, y + 2.5, 1.8, color)),
  ]
}

const outlined = { stroke: ink.outline, width: 1 } as const

const copaluz: Stall = {
  name: 'COPALUZ',
  cloth: ink.orange,
  servings: ['#e2483d', '#fff', '#e2483d', '#fff'],
  // A tall cup of shaved ice in red syrup, with milk running over it.
  dish: [
    line(ink.blue, 2, [4, -14], [8, -25]),
    { shape: 'disc', cx: 0, cy: -15, r: 7.5, fill: '#e2483d', ...outlined },
    { shape: 'ellipse', cx: -1, cy: -19, rx: 4.5, ry: 2.8, fill: '#fff' },
    {
      shape: 'poly',
      fill: '#fdfbf4',
      ...outlined,
      pts: [
        [-7.5, -14],
        [7.5, -14],
        [5, 0],
        [-5, 0],
      ],
    },
    {
      shape: 'poly',
      fill: '#e2483d',
      pts: [
        [-6.5, -10],
        [6.5, -10],
        [5.8, -5],
        [-5.8, -5],
      ],
    },
  ],
}

const vigoron: Stall = {
  name: 'VIGORÓN',
  cloth: ink.green,
  servings: ['#5fae57', '#fff7d6', '#5fae57', '#b0683a'],
  // Yuca, cabbage and crackling on a banana leaf.
  dish: [
    {
      shape: 'poly',
      fill: '#5fae57',
      ...outlined,
      pts: [[-15, -5], { q: [-6, -19], to: [15, -14] }, { q: [9, 1], to: [-15, -5] }],
    },
    line('#a9d68b', 1.2, [-14, -5.5], [14, -13.5]),
    disc(-5, -9, 3.6, '#fff7d6'),
    disc(0, -12, 3.6, '#fff7d6'),
    disc(1, -7, 3.2, '#cfe88f'),
    rect(2, -12, 5, 4, '#b0683a'),
    rect(5, -9, 4, 3.5, '#8f4d26'),
  ],
}

const ceviche: Stall = {
  name: 'CEVICHE',
  cloth: ink.blue,
  servings: ['#8fc93a', '#f7c9b8', '#8fc93a', '#f7c9b8'],
  // A glass on a foot, heaped with fish, and a slice of lime on its rim.
  dish: [
    rect(-1.2, -6, 2.4, 5, '#a9d3e6'),
    { shape: 'ellipse', cx: 0, cy: -1, rx: 5, ry: 1.6, fill: '#a9d3e6', ...outlined },
    disc(-4, -16, 3.4, '#fbe3d4'),
    disc(3, -16, 3.4, '#f2a58c'),
    disc(0, -18, 3.6, '#fff4ea'),
    rect(-2, -20, 5, 1.6, '#b0568f'),
    { shape: 'arc', cx: 0, cy: -14, r: 8.5, start: 0, end: 0.5, fill: '#cfe9f3', ...outlined },
    { shape: 'arc', cx: 0, cy: -13, r: 6, start: 0, end: 0.5, fill: '#f6bfa6' },
    { shape: 'disc', cx: 9, cy: -16, r: 4.6, fill: '#5c9e2a' },
    disc(9, -16, 3.3, '#d6f08a'),
    line('#5c9e2a', 0.9, [5.9, -16], [12.1, -16]),
    line('#5c9e2a', 0.9, [9, -19.1], [9, -12.9]),
  ],
}

const papicarne: Stall = {
  name: 'PAPI-CARNE',
  cloth: ink.red,
  servings: ['#f3c969', '#7a3f24', '#f3c969', '#7a3f24'],
  // A box of fries beside meat on the griddle.
  dish: [
    { shape: 'roundRect', x: -14, y: -10, w: 13, h: 9, r: 2, fill: ink.dark, ...outlined },
    { shape: 'ellipse', cx: -10, cy: -6.5, rx: 3, ry: 2.4, fill: '#9c5230' },
    { shape: 'ellipse', cx: -5, cy: -4.6, rx: 3, ry: 2.4, fill: '#b5643c' },
    ...[0, 1, 2, 3, 4].map((i) => rect(1.5 + 2.4 * i, -20 + (i % 2) * 2.5, 1.9, 12, i % 2 ? '#e8b23e' : '#ffd968')),
    {
      shape: 'poly',
      fill: ink.red,
      ...outlined,
      pts: [[0, -12], { q: [7, -8], to: [14, -12] }, [12.5, 0], [1.5, 0]],
    },
    disc(7, -5, 2.2, '#fff'),
  ],
}

const mariscada: Stall = {
  name: 'MARISCADA',
  cloth: '#1f7f86',
  width: 52,
  servings: ['#f2a58c', '#fff', '#8fc93a', '#f2a58c', '#fff', '#8fc93a', '#f2a58c'],
  // A steaming pot with prawns, and a fish on its tray.
  dish: [
    rect(-23, -9, 3, 3, ink.dark),
    rect(-5, -9, 3, 3, ink.dark),
    { shape: 'roundRect', x: -21, y: -12, w: 17, h: 12, r: 3, fill: '#55606b', ...outlined },
    { shape: 'ellipse', cx: -12.5, cy: -12, rx: 8.5, ry: 3.4, fill: '#e8833a', ...outlined },
    { shape: 'arc', cx: -15, cy: -13, r: 2.6, start: 0.45, end: 1.1, stroke: '#f7b8a0', width: 2 },
    { shape: 'arc', cx: -9, cy: -13, r: 2.6, start: 0.45, end: 1.1, stroke: '#f7b8a0', width: 2 },
    { shape: 'roundRect', x: 1, y: -12, w: 23, h: 11, r: 5, fill: '#e9e6da', ...outlined },
    {
      shape: 'poly',
      fill: '#5b93b8',
      pts: [
        [17, -6.5],
        [22.5, -10.5],
        [22.5, -2.5],
      ],
    },
    { shape: 'ellipse', cx: 11, cy: -6.5, rx: 7.5, ry: 3.6, fill: '#5b93b8' },
    { shape: 'ellipse', cx: 11, cy: -5.4, rx: 5.5, ry: 1.8, fill: '#b9d6e4' },
    disc(6.5, -7.5, 0.9, ink.dark),
  ],
}

/** The kiosk at the head of the fishermen's pier has a deck of its own. */
const pierDeck: readonly ShapePart[] = [
  ...[-21, -1.5, 18].map((x) => rect(x, 41, 3, 5, '#6a451f')),
  { ...rect(-23, 2, 46, 40, '#b98a4e'), heightM: 2, castsShadow: true },
  ...[10, 18, 26, 34].map((y) => rect(-23, y, 46, 1, 'rgba(60,40,20,0.35)')),
  rect(-23, 40, 46, 2, ink.wood),
]

export const kiosks: Readonly<Record<string, LandmarkRecipe>> = {
  kiosk: stallSouth(copaluz),
  'kiosk:vigoron': stallSouth(vigoron),
  'kiosk:ceviche': stallSouth(ceviche),
  'kiosk:papicarne': stallSouth(papicarne),
  'kiosk:mariscada': stallSouth(mariscada),
  kios_faro: { ...stallSouth(copaluz), parts: [...pierDeck, ...stallSouth(copaluz).parts!] },
  // Straight south of their points, the stalls from here on would reach into the street, so they stand aside or to the north.
  kios_centro: stallSouth(ceviche, 6),
  kios_cocal: stallSouth(vigoron, 36),
  // The fifth stage turns the map and starts here. On it a name over the stall's middle would cover the player's vehicle.
  kios_cocal2: stallNorth(papicarne, 18, 22),
  kios_mata: stallSouth(mariscada, -26),
  kios_chac: stallNorth(papicarne, 6),
  kios_barr: stallNorth(papicarne, -6),
  kios_barr2: stallNorth(papicarne),
  kios_roble2: stallNorth(mariscada),
  kios_esp: stallSouth(papicarne, 12),
  kios_esp2: stallSouth(mariscada, 12),
  kios_cald2: stallSouth(papicarne, 4),
}
