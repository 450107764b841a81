// Every vehicle that the player can drive or sail: its handling, price, sound and looks.
import type { ShapePart } from './partLanguage.ts'
import type { CargoMount, CargoStyle, EffectTuning } from './renderLook.ts'

export interface VehicleStats {
  /** Thrust at full throttle, px/s². */
  accel: number
  /** Top speed, px/s. */
  top: number
  /** Turning rate in rad/s, before the factors that depend on the speed. */
  turn: number
  grip: number
  /** Factor on how fast the carried order spoils. */
  melt: number
  /** Factor on the drag; boats only. */
  drag?: number
}

interface EngineVoice {
  type: OscillatorType
  base: number
  span: number
  filter: number
  gain: number
  detune: number
}

type Kind = 'bike' | 'car' | 'boat'

/** Boats without a voice of their own sound like the scooter. */
type Engine = { medium: 'land'; voice: EngineVoice } | { medium: 'water'; voice?: EngineVoice }

export type Vehicle = Engine & {
  name: string
  kind: Kind
  stats: VehicleStats
  /** `w` is the length along the heading, `h` the width across it, in px. */
  w: number
  h: number
  color: string
  roof: string
  free?: boolean
  /** The vehicle that is taken when none is named. There is one for land and one for water. */
  usual?: boolean
  price?: number
  /** The vehicle plays the ice-cream cart's melody while it carries an order. */
  jingle?: boolean
  /** The drawing; when left out, the vehicle looks like the others of its kind. */
  parts?: (ShapePart | { ref: Template })[]
  /** The effects around the vehicle; when left out, it has the usual ones of its medium. */
  effects?: EffectTuning
  cargo?: { style?: CargoStyle; mount?: Partial<CargoMount> }
}

/** Lists of parts that several vehicles share. */
const templates = {
  boatHull: [
    {
      shape: 'poly',
      fill: 'rgba(255,255,255,0.22)',
      pts: [
        [
          [1, 0],
          [0, 0],
        ],
        [
          [1, -5],
          [-1, -3],
        ],
        [
          [1, 5],
          [0, 0],
        ],
        [
          [1, -5],
          [1, 3],
        ],
      ],
    },
    {
      shape: 'poly',
      fill: '$color',
      silhouette: true,
      pts: [
        [
          [1, 0],
          [0, 0],
        ],
        {
          q: [
            [0.2, 0],
            [-1, 0],
          ],
          to: [
            [-1, 2],
            [-1, 1],
          ],
        },
        [
          [-1, 0],
          [-1, 1],
        ],
        [
          [-1, 0],
          [1, -1],
        ],
        [
          [-1, 2],
          [1, -1],
        ],
        {
          q: [
            [0.2, 0],
            [1, 0],
          ],
          to: [
            [1, 0],
            [0, 0],
          ],
        },
      ],
    },
    {
      shape: 'poly',
      fill: '#e2503f',
      pts: [
        [
          [0.94, 0],
          [0, 0],
        ],
        {
          q: [
            [0.2, 0],
            [1, 0],
          ],
          to: [
            [-1, 2],
            [1, -1],
          ],
        },
        [
          [-1, 0],
          [1, -1],
        ],
        [
          [-1, 0],
          [1, -3],
        ],
        {
          q: [
            [0.2, 0],
            [1, -2.5],
          ],
          to: [
            [0.94, 0],
            [0, 0],
          ],
        },
      ],
    },
    { shape: 'rect', fill: 'rgba(255,255,255,0.5)', x: [-1, 3], y: [-1, 1.5], w: [2, -7], h: 1 },
  ],
  boatStern: [
    {
      shape: 'stroke',
      stroke: '#8a5f33',
      width: 1.8,
      cap: 'round',
      pts: [
        [
          [-1, 1],
          [0, 0],
        ],
        [
          [-1, -3.5],
          [0, 0],
        ],
      ],
    },
    { shape: 'disc', fill: '#26222c', cx: [-1, -4], cy: 0, r: 1.8 },
  ],
  boatCabin: [{ shape: 'roundRect', fill: '$roof', x: [-0.2, 0], y: [-1, 2], w: [0.6, 0], h: [2, -4], r: 2 }],
  bikeWheels: [
    { shape: 'ellipse', fill: '#26222c', cx: [-1, 3], cy: 0, rx: 3.4, ry: 2.2 },
    { shape: 'ellipse', fill: '#26222c', cx: [1, -3], cy: 0, rx: 3.4, ry: 2.2 },
  ],
  bikeRider: [
    { shape: 'rect', fill: 'rgba(20,40,60,0.6)', x: [1, -6], y: [-1, 2], w: 2, h: [2, -4] },
    { shape: 'disc', fill: '$roof', cx: -1, cy: 0, r: 3.6 },
    { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: -1.5, w: 2, h: 3 },
    { shape: 'roundRect', silhouette: 'only', x: [-1, -1], y: -5, w: [2, 2], h: 10, r: 5 },
  ],
  bikeFrame: [
    { shape: 'roundRect', fill: '$color', x: [-1, 4], y: -1.5, w: [2, -8], h: 3, r: 1.5 },
    { shape: 'strokeRect', stroke: 'rgba(38,34,44,0.72)', width: 1, x: [-1, 2], y: -3.5, w: 5, h: 7 },
  ],
  carBody: [
    { shape: 'roundRect', fill: '$color', silhouette: true, x: [-1, 0], y: [-1, 0], w: [2, 0], h: [2, 0], r: 3 },
    { shape: 'rect', fill: '$roof', x: [-1, 2], y: [-1, 2], w: [2, -4], h: [1, 0] },
    { shape: 'rect', fill: 'rgba(20,40,60,0.6)', x: [1, -7], y: [-1, 2], w: 4, h: [2, -4] },
    { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: [-1, 1], w: 2, h: 3 },
    { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: [1, -4], w: 2, h: 3 },
  ],
} satisfies Record<string, ShapePart[]>
type Template = keyof typeof templates

/** The usual effects on land, but for a vehicle with a single headlight: its two lamps look like one. */
const withOneLamp: EffectTuning = { headlights: { apart: 0.1 }, shadow: {}, turnWind: {}, speedLines: {} }

/** The vehicles in the order of the shop. Players who have chosen none get the first free one for land or for water. */
const vehicles = {
  bici: {
    name: 'Bicicleta repartidora',
    kind: 'bike',
    medium: 'land',
    stats: { accel: 170, top: 180, turn: 3.4, grip: 0.9, melt: 0.7 },
    w: 20,
    h: 13,
    color: '#2e8bd6',
    roof: '#ffe6b3',
    free: true,
    voice: { type: 'triangle', base: 190, span: 150, filter: 1300, gain: 0.022, detune: 3 },
    parts: [{ ref: 'bikeWheels' }, { ref: 'bikeFrame' }, { ref: 'bikeRider' }],
    cargo: { style: 'bag', mount: { x: -4.2, y: 0, scale: 0.72, straps: true } },
    effects: withOneLamp,
  },
  scooter: {
    name: 'Scooter retro',
    kind: 'bike',
    medium: 'land',
    stats: { accel: 225, top: 230, turn: 3.05, grip: 0.85, melt: 1 },
    w: 22,
    h: 13,
    color: '#e85d75',
    roof: '#fff',
    free: true,
    usual: true,
    voice: { type: 'sawtooth', base: 68, span: 110, filter: 720, gain: 0.075, detune: 9 },
    parts: [
      { ref: 'bikeWheels' },
      { shape: 'roundRect', fill: '$color', x: [-1, 3], y: -3, w: [2, -6], h: 6, r: 2.5 },
      { shape: 'rect', fill: '$color', x: [1, -7], y: -4, w: 3, h: 8 },
      { ref: 'bikeRider' },
    ],
    cargo: { style: 'bag', mount: { x: -4.6, y: 0, scale: 0.76, straps: true } },
    effects: withOneLamp,
  },
  tuktuk: {
    name: 'Tuk-tuk porteño',
    kind: 'car',
    medium: 'land',
    stats: { accel: 202, top: 212, turn: 2.8, grip: 0.82, melt: 0.9 },
    w: 26,
    h: 17,
    color: '#f3c969',
    roof: '#3a3a48',
    free: true,
    voice: { type: 'square', base: 36, span: 50, filter: 420, gain: 0.06, detune: 5 },
    parts: [
      { shape: 'ellipse', fill: '#26222c', cx: [1, -2], cy: 0, rx: 2.6, ry: 2 },
      { shape: 'ellipse', fill: '#26222c', cx: [-1, 4], cy: [-1, 1], rx: 2.6, ry: 2 },
      { shape: 'ellipse', fill: '#26222c', cx: [-1, 4], cy: [1, -1], rx: 2.6, ry: 2 },
      {
        shape: 'poly',
        fill: '$color',
        silhouette: true,
        pts: [
          [
            [1, 0],
            [0, 0],
          ],
          {
            q: [
              [1, -4],
              [-1, 0],
            ],
            to: [
              [-1, 2],
              [-1, 1],
            ],
          },
          [
            [-1, 2],
            [1, -1],
          ],
          {
            q: [
              [1, -4],
              [1, 0],
            ],
            to: [
              [1, 0],
              [0, 0],
            ],
          },
        ],
      },
      { shape: 'roundRect', fill: '$roof', x: [-1, 3], y: [-1, 2.5], w: [1.2, 0], h: [2, -5], r: 2 },
      { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: -1.5, w: 2, h: 3 },
    ],
    cargo: { style: 'bag', mount: { x: -7, y: 0, scale: 0.92, straps: false } },
    effects: withOneLamp,
  },
  cart: {
    name: 'Mini carrito helado',
    kind: 'car',
    medium: 'land',
    stats: { accel: 184, top: 194, turn: 2.55, grip: 0.8, melt: 0.55 },
    w: 27,
    h: 17,
    color: '#fff',
    roof: '#e85d75',
    price: 350,
    voice: { type: 'triangle', base: 55, span: 70, filter: 520, gain: 0.05, detune: 6 },
    jingle: true,
    parts: [
      { shape: 'rect', fill: '#26222c', x: [-1, 3], y: [-1, -1], w: 4, h: 2 },
      { shape: 'rect', fill: '#26222c', x: [-1, 3], y: [1, -1], w: 4, h: 2 },
      { shape: 'rect', fill: '#26222c', x: [1, -7], y: [-1, -1], w: 4, h: 2 },
      { shape: 'rect', fill: '#26222c', x: [1, -7], y: [1, -1], w: 4, h: 2 },
      { shape: 'roundRect', fill: '$color', silhouette: true, x: [-1, 0], y: [-1, 0], w: [2, 0], h: [2, 0], r: 3 },
      { shape: 'stripes', n: 4, palette: ['$roof', '#fff'], x: [-1, 2], y: [-1, 1], w: [2, -4], h: [0.9, 0] },
      { shape: 'rect', fill: '#5fb0d6', x: [-1, 4], y: [1, -6], w: [2, -8], h: 3 },
    ],
    cargo: { style: 'freezer' },
  },
  pickup: {
    name: 'Pickup pescador',
    kind: 'car',
    medium: 'land',
    stats: { accel: 253, top: 270, turn: 2.45, grip: 0.78, melt: 1.1 },
    w: 31,
    h: 19,
    color: '#6fbf99',
    roof: '#4a3a2a',
    price: 900,
    voice: { type: 'sawtooth', base: 30, span: 55, filter: 380, gain: 0.075, detune: 6 },
    parts: [
      { shape: 'roundRect', fill: '$color', silhouette: true, x: [-1, 0], y: [-1, 0], w: [2, 0], h: [2, 0], r: 3 },
      { shape: 'rect', fill: '$roof', x: [1, -14], y: [-1, 2], w: 9, h: [2, -4] },
      { shape: 'rect', fill: 'rgba(30,25,20,0.55)', x: [-1, 2], y: [-1, 2], w: [1, 2], h: [2, -4] },
      { shape: 'rect', fill: '#e8e4da', x: [-1, 5], y: -3, w: 7, h: 6 },
      { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: [-1, 1], w: 2, h: 3 },
      { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: [1, -4], w: 2, h: 3 },
    ],
    cargo: { style: 'cooler' },
  },
  turbo: {
    name: 'Turbo Copaluz Kart',
    kind: 'car',
    medium: 'land',
    stats: { accel: 330, top: 352, turn: 3.05, grip: 0.72, melt: 1.3 },
    w: 25,
    h: 14,
    color: '#ff3d80',
    roof: '#fff36b',
    price: 1500,
    voice: { type: 'sawtooth', base: 50, span: 130, filter: 950, gain: 0.085, detune: 12 },
    parts: [
      // The axles are lighter than the asphalt, or the wheels would seem to lie beside the body.
      { shape: 'rect', fill: '#a3a0ad', silhouette: true, x: [-1, 2.6], y: [-1, 0], w: 1.8, h: [2, 0] },
      { shape: 'rect', fill: '#a3a0ad', silhouette: true, x: [1, -4.4], y: [-1, 0], w: 1.8, h: [2, 0] },
      { shape: 'rect', fill: '#26222c', silhouette: true, x: [-1, 1], y: [-1, -2], w: 5, h: 3 },
      { shape: 'rect', fill: '#26222c', silhouette: true, x: [-1, 1], y: [1, -1], w: 5, h: 3 },
      { shape: 'rect', fill: '#26222c', silhouette: true, x: [1, -6], y: [-1, -2], w: 5, h: 3 },
      { shape: 'rect', fill: '#26222c', silhouette: true, x: [1, -6], y: [1, -1], w: 5, h: 3 },
      { shape: 'roundRect', fill: '$color', silhouette: true, x: [-1, 0], y: [-1, 3], w: [2, 0], h: [2, -6], r: 3 },
      { shape: 'disc', fill: '$roof', cx: 0, cy: 0, r: 3.2 },
      { shape: 'rect', fill: '$color', silhouette: true, x: [-1, -2], y: [-1, 1], w: 3, h: [2, -2] },
      { shape: 'rect', fill: '#fffbe8', x: [1, -2], y: -1.5, w: 2, h: 3 },
    ],
    cargo: { style: 'bag', mount: { x: -4.5, y: 0, scale: 0.72, straps: true } },
  },
  panga: {
    name: 'Panga de trabajo',
    kind: 'boat',
    medium: 'water',
    stats: { accel: 210, top: 235, turn: 2.4, grip: 0.62, melt: 1, drag: 0.34 },
    w: 34,
    h: 14,
    color: '#f6f2e8',
    roof: '#3a6f8a',
    free: true,
    usual: true,
    parts: [
      { ref: 'boatHull' },
      { shape: 'roundRect', fill: '$roof', x: [-0.2, 0], y: [-1, 2], w: [0.52, 0], h: [2, -4], r: 2 },
      { ref: 'boatStern' },
    ],
  },
  lanchataxi: {
    name: 'Lancha taxi',
    kind: 'boat',
    medium: 'water',
    stats: { accel: 265, top: 305, turn: 2.7, grip: 0.52, melt: 1, drag: 0.3 },
    w: 32,
    h: 12,
    color: '#4fb0d6',
    roof: '#f6f2e8',
    price: 600,
    parts: [{ ref: 'boatHull' }, { ref: 'boatCabin' }, { ref: 'boatStern' }],
  },
  deslizador: {
    name: 'Deslizador',
    kind: 'boat',
    medium: 'water',
    stats: { accel: 345, top: 400, turn: 3, grip: 0.42, melt: 1, drag: 0.24 },
    w: 30,
    h: 11,
    color: '#ff3d80',
    roof: '#26222c',
    price: 1400,
    parts: [
      { ref: 'boatHull' },
      {
        shape: 'poly',
        fill: '$roof',
        pts: [
          [
            [0.34, 0],
            [-1, 2],
          ],
          [
            [0.06, 0],
            [-1, 2],
          ],
          [
            [0.06, 0],
            [1, -2],
          ],
          [
            [0.34, 0],
            [1, -2],
          ],
        ],
      },
      { ref: 'boatStern' },
    ],
  },
} satisfies Record<string, Vehicle>

export const vehicleCatalog = {
  templates,
  defaults: {
    bike: ['bikeWheels', 'bikeFrame', 'bikeRider'],
    car: ['carBody'],
    boat: ['boatHull', 'boatCabin', 'boatStern'],
  } satisfies Record<Kind, Template[]>,
  usualEffects: {
    land: { headlights: {}, shadow: {}, turnWind: {}, speedLines: {} },
    water: {
      // A bow is pointed, so that lamps farther apart would float beside it.
      headlights: { apart: 0.17 },
      shadow: { offX: 1.5, offY: 2, color: '12,40,58', alpha: 0.28, liftX: 0, liftY: 0, liftFade: 0 },
      wake: {},
      heel: {},
      speedLines: {},
    },
  } satisfies Record<Vehicle['medium'], EffectTuning>,
  vehicles,
}
