// Street lights: the lamp that is seen by day, and its light in the dark.
import type { ShapePart } from './partLanguage.ts'

export interface LampType {
  readonly core: string
  readonly halo: readonly [number, number, number]
  /** Radius of the halo that the map editor's lights and the stadiums' towers draw themselves. */
  readonly radius: number
  /** The place of the light, measured from the lamp's foot. */
  readonly haloAt: readonly [number, number]
  /** In the parts, "$core" is the lamp's `core` colour. */
  readonly parts: readonly ShapePart[]
}

const post: readonly ShapePart[] = [
  {
    shape: 'stroke',
    stroke: '#3f4648',
    width: 1.4,
    pts: [
      [0, 8],
      [0, -10],
    ],
  },
  { shape: 'roundRect', x: -3, y: -13, w: 6, h: 4, r: 1, fill: '$core' },
]

const lattice = { stroke: 'rgba(255,255,255,0.13)', width: 0.8 } as const

const lightTower: readonly ShapePart[] = [
  { shape: 'ellipse', cx: 0, cy: 8, rx: 7, ry: 2.6, fill: 'rgba(0,0,0,0.22)' },
  {
    shape: 'poly',
    fill: '#3f4648',
    pts: [
      [-4.2, 8],
      [-1.6, -25],
      [1.6, -25],
      [4.2, 8],
    ],
  },
  {
    shape: 'repeat',
    n: 5,
    dy: -6.2,
    parts: [
      {
        shape: 'stroke',
        ...lattice,
        runs: [
          [
            [-3.4, 6.4],
            [3.2, 0.6],
          ],
          [
            [3.4, 6.4],
            [-3.2, 0.6],
          ],
        ],
      },
    ],
  },
  { shape: 'roundRect', x: -11, y: -27.6, w: 22, h: 2.8, r: 1.2, fill: '#4c545a' },
  {
    shape: 'repeat',
    n: 4,
    dx: 5.6,
    parts: [
      {
        shape: 'poly',
        fill: '#2f363b',
        pts: [
          [-10.6, -27.8],
          [-6.2, -27.8],
          [-6.9, -31.6],
          [-9.9, -31.6],
        ],
      },
      { shape: 'roundRect', x: -10.4, y: -32.2, w: 4, h: 2.6, r: 0.7, fill: '$core' },
    ],
  },
]

const warm: LampType = { core: '#fff0ad', halo: [255, 224, 125], radius: 46, haloAt: [0, -10], parts: post }

export const lights = {
  /** Limits for all lamps, also for those of the map editor's authors. */
  limits: { intensityMax: 4, radiusMin: 10, radiusMax: 240 },
  haloAlpha: { perUnit: 0.24, max: 0.75 },
  /** The hole that a lamp makes in the night, and the warmth it lays over the ground. */
  poolMask: {
    rgb: '0,0,0',
    resolutionScale: 0.5,
    warmAlpha: 0.16,
    stops: [
      [0, 1],
      [0.45, 0.72],
      [0.78, 0.22],
      [1, 0],
    ],
  },
  types: {
    warm,
    led: { core: '#dff7ff', halo: [155, 225, 255], radius: 46, haloAt: [0, -10], parts: post },
    amber: { core: '#ffbd5b', halo: [255, 157, 57], radius: 46, haloAt: [0, -10], parts: post },
    stadium: { core: '#fff', halo: [240, 248, 255], radius: 100, haloAt: [0, -29], parts: lightTower },
  } as Readonly<Record<string, LampType>> & { readonly warm: LampType },
} as const
