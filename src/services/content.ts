// The publisher's content: supporters, customers, sponsor lots, and overrides of looks and texts.
import type { SoundRecipe } from '../assets/sounds.ts'
import type { Customer } from '../world/manifestTypes.ts'

export interface Lote {
  id: string
  kind: 'store' | 'billboard'
  name: string
  label: string
  x: number | null
  y: number | null
  parcel: string | null
  tone: string
}

export interface Supporter {
  name: string
  tier: number
  msg?: string | null
}

export interface ContentUi {
  theme?: Record<string, unknown>
  strings?: Record<string, Record<string, string>>
  sounds?: Record<string, SoundRecipe>
}

export interface ContentDocument {
  version: number
  meta: { kofi?: string; [key: string]: unknown }
  supporters: Supporter[]
  npcs: Customer[]
  lotes: Lote[]
  ui: ContentUi
}

/** What the game has without any answer from outside. */
const builtIn: ContentDocument = { version: 1, meta: {}, supporters: [], npcs: [], lotes: [], ui: {} }

export const RemoteContent = {
  current: builtIn,
  onChange: (_listener: () => void) => () => {},
  load: async () => {},
}
