// The art of everything that moves, under the names that colours use: "@actors.walker.shirt", "@hull.boottop".
import { actors, artMap, cargo, coinPalettes, hull } from './actors.ts'
import type { ActorArt, ActorForm, CargoRecipe } from './actorTypes.ts'
import { forms } from './forms.ts'

export interface ArtRegistry {
  readonly forms: Readonly<Record<string, ActorForm>>
  readonly actors: Readonly<Record<string, ActorArt>>
  readonly [section: string]: unknown
}

export const ArtRegistry = {
  version: 2,
  artMap,
  hull,
  coins: { ...coinPalettes, shadow: 'rgba(0,0,0,0.22)' },
  cargo: cargo as Readonly<Record<string, CargoRecipe>>,
  forms,
  actors: actors as Readonly<Record<string, ActorArt>>,
} satisfies ArtRegistry
