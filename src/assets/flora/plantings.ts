// Trees and palms that are planted when the world is built; the game finds them in the tiles. Lengths are metres.
import type { FloraMix } from '../floraTypes.ts'

export const plantings = {
  paseo_palms: { weights: [['palma', 1]] },
  leon_almendros: { weights: [['almendro', 1]] },
  parque: {
    weights: [
      ['almendro', 0.45],
      ['cedro_amargo', 0.2],
      ['higueron', 0.14],
      ['cana_fistula', 0.11],
      ['roble_sabana', 0.1],
    ],
    sourceRefs: ['urban_velamar_2025'],
  },
  barro: {
    weights: [
      ['guanacaste', 0.27],
      ['cortez', 0.22],
      ['indio_desnudo', 0.18],
      ['tempisque', 0.16],
      ['cedro_amargo', 0.1],
      ['roble_sabana', 0.07],
    ],
    sourceRefs: ['sinac_dry_forest'],
  },
} satisfies Record<string, FloraMix>

/** The words that describe a planted bed: its outline, its direction, and its plants. Nothing reads them yet. */
export const plantingSchema = {
  /** Outlines: they are given as a line, a point, 3 corners, 4 corners, and 3 corners or more. */
  forms: ['strip', 'disc', 'triangle', 'square', 'free'],
  /** A bed along a street names it in `streetName`, or else takes its own line as the street's course. */
  alignments: ['street', 'horizontal', 'vertical', 'free'],
  defaults: {
    form: 'strip',
    align: 'free',
    widthM: 4,
    radiusM: 8,
    spacingM: 10.4,
    mix: 'parque',
    treeKind: 'tree',
    scale: 1,
    blocks: false,
  },
  preview: {
    boundary: '#e8b84a',
    selected: '#fff1a8',
    blockingFill: 'rgba(184,180,126,0.24)',
    nonBlockingFill: 'rgba(87,192,120,0.10)',
  },
} as const

interface PlantingRun {
  readonly name: string
  readonly strategy: string
  readonly form: 'strip'
  readonly align: 'street'
  readonly widthM: number
  readonly mix: keyof typeof plantings
  readonly treeKind: 'palm' | 'tree'
  readonly spacingM: number
  readonly scale: readonly [min: number, max: number]
  /** Vehicles can't cross the bed. */
  readonly blocks: boolean
  /** The streets along which it plants, and the strategy's own measures. */
  readonly [field: string]: unknown
}

const strip = { form: 'strip', align: 'street', widthM: 4 } as const

export const plantingRuns = {
  paseo_median: {
    name: 'Palms of the Paseo',
    strategy: 'paseo-crossing-runs',
    ...strip,
    streetName: 'paseo de los turistas',
    mix: 'paseo_palms',
    treeKind: 'palm',
    spacingM: 8.8,
    scale: [1.05, 1.05],
    blocks: true,
    collisionPadM: 2.4,
    endMarginM: 4,
    sampleStepM: 1.6,
    minimumRunM: 16,
    gapMarginM: 8,
    anchorOffsetM: [0, -1.6],
  },
  leon_cortes: {
    name: 'Almond trees of Paseo León Cortés',
    strategy: 'leon-corner-window',
    ...strip,
    streetName: 'paseo león cortés',
    mix: 'leon_almendros',
    treeKind: 'tree',
    spacingM: 10.4,
    scale: [0.9, 1.2],
    blocks: true,
    collisionPadM: 2.4,
    endMarginM: 4.8,
    sampleStepM: 1.6,
    cornerProbeStepM: 3.2,
    cornerSearchM: 48,
    stopClearM: 24,
  },
  ferrocarril: {
    name: 'Trees along the old railway',
    strategy: 'elevated-road-shoulder',
    ...strip,
    streetSelector: 'elevated',
    side: 'north',
    mix: 'barro',
    treeKind: 'tree',
    spacingM: 10.4,
    scale: [0.9, 1.2],
    blocks: false,
    roadEdgeOffsetM: 4.8,
    crossingRadiusM: 14.4,
  },
  cocal_median: {
    name: 'Trees between the lanes of El Cocal',
    strategy: 'divided-avenue-midline',
    ...strip,
    streetNames: ['Avenida 1', 'Avenida Alberto Echandi Montero'],
    mix: 'parque',
    treeKind: 'tree',
    spacingM: 16,
    scale: [0.9, 1.2],
    blocks: false,
    sampleStepM: 4,
    matchToleranceM: 36,
    maxSeparationM: 48,
  },
} satisfies Record<string, PlantingRun>
