// Recipes for lawns, fountains and pools, and the colours and measures of the stadiums and the marine park.
import { add, mul, sub } from '../formulas.ts'
import type { SceneRecipe } from './sceneTypes.ts'

export const greenSpace = {
  palette: {
    shadow: 'rgba(0,0,0,0.18)',
    grass: '#4f9d5b',
    gravelPath: 'rgba(232,213,160,0.6)',
    pitchLine: 'rgba(255,255,255,0.75)',
  },
  /** Number, place and size of the trees around a green space. */
  params: {
    parkInset: 14,
    parkMinRx: 20,
    parkMinRy: 18,
    parkTreesPer: 26,
    parkTreesMin: 6,
    parkJitter: 0.35,
    parkRadiusVar: 0.16,
    parkRadiusBase: 0.82,
    treeScaleBase: 0.8,
    treeScaleVar: 0.35,
    ringTreesPer: 24,
    ringInset: 10,
    ringJitter: 8,
    ringScaleVar: 0.4,
  },
  values: {
    left: sub(0, 'hw'),
    top: sub(0, 'hh'),
    width: mul('hw', 2),
    height: mul('hh', 2),
    shadowX: add('left', 3),
    shadowY: add('top', 4),
    pathX: add('left', 5),
    pathY: add('top', 5),
    pathW: sub('width', 10),
    pathH: sub('height', 10),
    pitchX: add('left', 16),
    pitchY: add('top', 14),
    pitchW: sub('width', 32),
    pitchH: sub('height', 28),
    pitchBottom: sub('hh', 14),
  },
  parts: [
    { shape: 'roundRect', x: '$shadowX', y: '$shadowY', w: '$width', h: '$height', r: 12, fill: '$shadow' },
    { shape: 'roundRect', x: '$left', y: '$top', w: '$width', h: '$height', r: 12, fill: '$grass' },
    { shape: 'roundRect', x: '$pathX', y: '$pathY', w: '$pathW', h: '$pathH', r: 9, stroke: '$gravelPath', width: 3 },
    { shape: 'strokeRect', when: '$pitch', x: '$pitchX', y: '$pitchY', w: '$pitchW', h: '$pitchH', stroke: '$pitchLine', width: 2 },
    {
      shape: 'stroke',
      when: '$pitch',
      stroke: '$pitchLine',
      width: 2,
      pts: [
        [0, '$pitchY'],
        [0, '$pitchBottom'],
      ],
    },
    { shape: 'ring', when: '$pitch', cx: 0, cy: 0, r: 14, stroke: '$pitchLine', width: 2 },
  ],
} satisfies SceneRecipe & { params: Record<string, number> }

export const fountain = {
  palette: {
    rim: '#a5a294',
    kerb: '#d8d4c6',
    water: '#4a9fc4',
    ripple: 'rgba(255,255,255,0.55)',
    jet: 'rgba(206,236,246,0.9)',
  },
  parts: [
    { shape: 'disc', cx: 0, cy: 0, r: 17, fill: '$rim' },
    { shape: 'disc', cx: 0, cy: 0, r: 14, fill: '$kerb' },
    {
      shape: 'family',
      verb: 'fountain-water',
      water: '$water',
      waterR: 12,
      ripple: '$ripple',
      ripples: 3,
      rippleWidth: 1,
      rippleSpeed: 0.003,
      jet: '$jet',
      jetBase: 9,
      jetBob: 2,
      jetSpeed: 6,
      jetHalfW: 2,
      droplets: 5,
      dropletR: 1.2,
      dropletSpread: 9,
      dropletBase: 3,
      dropletSpeed: 22,
      dropletPhase: 2.5,
      dropletRise: 2,
      dropletSpin: 2,
    },
  ],
} satisfies SceneRecipe

export const pool = {
  palette: {
    deck: '#d9cfb6',
    coping: '#f4f1e8',
    water: '#4fb3d4',
    deep: 'rgba(40,120,160,0.35)',
    shallow: 'rgba(190,236,244,0.45)',
    shimmer: 'rgba(255,255,255,0.5)',
    slide: '#f3c969',
  },
  parts: [
    { shape: 'ellipse', cx: 0, cy: 0, rx: 78, ry: 48, fill: '$deck' },
    { shape: 'ellipse', cx: 0, cy: 0, rx: 72, ry: 43, stroke: '$coping', width: 5 },
    {
      shape: 'family',
      verb: 'pool-water',
      water: '$water',
      waterRx: 66,
      waterRy: 38,
      deep: '$deep',
      deepX: 6,
      deepY: 4,
      deepRx: 42,
      deepRy: 24,
      shallow: '$shallow',
      shallowX: -42,
      shallowY: 8,
      shallowRx: 22,
      shallowRy: 12,
      shimmer: '$shimmer',
      shimmerLines: 4,
      shimmerTop: -28,
      shimmerGap: 15,
      shimmerAmp: 3,
      shimmerWave: 2.5,
      shimmerStep: 8,
      shimmerWidth: 2,
      shimmerFreq: 0.08,
      shimmerSpeedA: 3,
      shimmerSpeedB: 4,
      speed: 0.0022,
    },
    { shape: 'disc', cx: -54, cy: 22, r: 6, fill: '$slide' },
    {
      shape: 'family',
      when: '$palms',
      verb: 'flora-placements',
      species: 'palma',
      positions: [
        [60, -30],
        [-62, -22],
      ],
      scale: 0.7,
      seed: 0.57,
    },
  ],
} satisfies SceneRecipe

export const stadium = {
  palette: { pillFg: '#fff', pillBg: '#2e7d44' },
  /** A stand's front lies on the edge of the pitch. `rake` shortens its back; its roof begins at the share `roofFrom` of its depth. */
  stands: {
    depth: 12,
    heightM: 6,
    tiers: 5,
    rake: 0.34,
    roofFrom: 0.45,
    palette: { structure: '#5a6068', tierA: '#d8d4c6', tierB: '#a9a595', rail: 'rgba(0,0,0,0.45)', row: 'rgba(0,0,0,0.16)' },
  },
  towers: { type: 'stadium', inset: 14 },
} satisfies SceneRecipe & Record<string, unknown>

export const marinePark = { palette: { pillFg: '#fff', pillBg: '#2e7d44' } } satisfies SceneRecipe
