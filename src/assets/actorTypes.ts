// Actors are all drawn things that move or breathe: a form (its shapes) with colours, a height, poses and variants.
import type { Color, ShapePart, Values } from './partLanguage.ts'

export type Wave = 'sin' | 'cos' | 'abs-sin' | 'abs-cos' | 'saw' | 'triangle' | 'constant'

/** A variable that moves: offset + wave((phase + source) × rate) × amplitude. */
export interface Channel {
  /** "sin" when absent. */
  readonly wave?: Wave
  /** The phase comes from this value of the figure, or from the weighted `sources`. Without either it's the figure's own. */
  readonly source?: string
  readonly sources?: readonly { readonly ref: string; readonly scale?: number }[]
  readonly phase?: number
  readonly rate?: number
  readonly amplitude?: number
  readonly offset?: number
}

export type Channels = Readonly<Record<string, Channel>>

type RootValue = number | `$${string}`

interface Root {
  readonly x?: RootValue
  readonly y?: RootValue
  /** In radians. */
  readonly rotation?: RootValue
  readonly scale?: RootValue
  readonly scaleX?: RootValue
  readonly scaleY?: RootValue
}

export interface ActorForm {
  readonly parts: readonly ShapePart[]
  readonly animations?: Channels
  readonly values?: Values
  readonly root?: Root
  /** Colours for "$" names that neither the figure nor its actor has. */
  readonly palette?: Readonly<Record<string, Color>>
}

/** The fields that a pose or a variant changes on its actor. */
export interface ActorLook {
  readonly form?: string
  readonly palette?: Readonly<Record<string, Color>>
  readonly values?: Values
  readonly animations?: Channels
  readonly root?: Root
}

export interface ActorArt extends ActorLook {
  /** Another actor; this one takes over every field that it doesn't have itself. */
  readonly sameAs?: string
  readonly poses?: Readonly<Record<string, string | ActorLook>>
  readonly variants?: Readonly<Record<string, string | ActorLook>>
  readonly heightM?: number
  /** The first entry whose `field` of the figure equals `equals` decides the pose. */
  readonly statePoses?: readonly { readonly field: string; readonly equals: unknown; readonly pose: string }[]
  /** For each pose the figure's field that holds its direction. */
  readonly poseRotation?: Readonly<Record<string, string>>
  /** The forms or actors that this actor is put together from. */
  readonly composition?: Readonly<Record<string, string>>
  /** Only for traffic: the parts that every car has below and above its body, in px, and the bodies, in shares of their half size. */
  readonly underParts?: readonly ShapePart[]
  readonly overParts?: readonly ShapePart[]
  readonly kinds?: Readonly<Record<string, { readonly name: string; readonly parts: readonly ShapePart[] }>>
  /** Any other key is a colour. */
  readonly [color: string]: unknown
}

export interface CoinPalette {
  readonly form: string
  readonly rim: string
  readonly face: string
  readonly mark: string
  readonly r: number
}

export interface CargoRecipe {
  readonly form: string
  readonly placement: string
  readonly [color: string]: string
}
