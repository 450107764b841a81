// Mixes of species that grow together, with the share of each.
import type { FloraMix, WoodlandMix } from '../floraTypes.ts'

/** The woods on large plots of land: dry forest near the sea, broadleaf behind it, foothill forest far inland. */
export const mixes = {
  seco: {
    d: 2400,
    weights: [
      ['seco', 0.18],
      ['guanacaste', 0.2],
      ['cortez', 0.18],
      ['indio_desnudo', 0.16],
      ['tempisque', 0.14],
      ['madrono', 0.08],
      ['roble_sabana', 0.06],
    ],
    sourceRefs: ['sinac_dry_forest', 'tivives_coastal_dry_forest_2018'],
    floor: 'rgba(150,120,64,0.46)',
  },
  monte: {
    d: 2000,
    weights: [
      ['cedro_amargo', 0.21],
      ['tempisque', 0.2],
      ['guanacaste', 0.17],
      ['roble_sabana', 0.15],
      ['madrono', 0.13],
      ['indio_desnudo', 0.08],
      ['cortez', 0.06],
    ],
    sourceRefs: ['miramar_transition'],
    floor: 'rgba(72,108,56,0.52)',
  },
  altura: {
    d: 1700,
    weights: [
      ['tempisque', 0.24],
      ['cedro_amargo', 0.2],
      ['madrono', 0.18],
      ['guanacaste', 0.14],
      ['roble_sabana', 0.12],
      ['cortez', 0.07],
      ['indio_desnudo', 0.05],
    ],
    sourceRefs: ['miramar_transition'],
    floor: 'rgba(38,74,52,0.62)',
  },
} satisfies Record<string, WoodlandMix>

/** Only the first mix is planted so far, along the estuary's edges. */
export const mangroveMixes = {
  channel_edge: {
    weights: [
      ['mangle_rojo_caballero', 0.34],
      ['mangle_pinuela', 0.3],
      ['mangle_rojo', 0.2],
      ['mangle_blanco', 0.1],
      ['palo_de_sal', 0.06],
    ],
    sourceRefs: ['chacarita_mangrove_2024', 'morales_mangrove_2025'],
  },
  interior: {
    weights: [
      ['palo_de_sal', 0.34],
      ['palo_de_sal_bicolor', 0.18],
      ['mangle_blanco', 0.28],
      ['mangle_botoncillo', 0.12],
      ['mangle_pinuela', 0.08],
    ],
    sourceRefs: ['chacarita_mangrove_2024', 'mata_limon_mangrove_2022'],
  },
} satisfies Record<string, FloraMix>
