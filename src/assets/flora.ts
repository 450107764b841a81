// The region's vegetation. A new plant is an entry in `flora/species.ts`, a new silhouette one in `flora/forms.ts`.
import { forms } from './flora/forms.ts'
import { mangroveMixes, mixes } from './flora/mixes.ts'
import { plantingRuns, plantingSchema, plantings } from './flora/plantings.ts'
import { sources } from './flora/sources.ts'
import { species } from './flora/species.ts'
import type { FloraForm, FloraMix, FloraSpecies, WoodlandMix } from './floraTypes.ts'

export const flora = {
  version: 2,
  /** The species of plants whose records in the tile files name none. */
  defaults: { treeSpecies: 'almendro', palmSpecies: 'palma', mangroveMix: 'channel_edge' },
  /** The words that the plants' records may use. The game doesn't read these lists yet, nor `sources`. */
  vocabulary: {
    kinds: ['taxon', 'condition', 'placeholder'],
    origins: ['native', 'introduced', 'unresolved', 'not_applicable'],
    occurrences: ['observed_local', 'regional_reference', 'authored_legacy'],
    habitats: {
      urban_center: 'Streets, squares and parks of the towns.',
      coastal_urban: 'Promenades and gardens by the sea.',
      dry_forest: 'Lowland forest that sheds its leaves in the dry season.',
      transition_forest: 'Forest between the dry lowland and the moist foothills.',
      mangrove_channel_edge: 'Banks of the tidal channels, flooded by every tide.',
      mangrove_interior: 'Ground behind the banks, flooded by high tides only.',
      cultivated_upland: 'Planted rows and gardens on higher ground.',
    },
    rootArchitectures: ['prop', 'spike', 'buttress', 'collar'],
  },
  sources,
  forms: forms as Readonly<Record<string, FloraForm>>,
  species: species as Readonly<Record<string, FloraSpecies>>,
  mixes: mixes as Readonly<Record<string, WoodlandMix>>,
  mangroveMixes: mangroveMixes as Readonly<Record<string, FloraMix>>,
  plantings: plantings as Readonly<Record<string, FloraMix>>,
  plantingSchema,
  plantingRuns,
} as const
