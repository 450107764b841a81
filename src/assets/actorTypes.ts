// What moves or breathes in the town is an actor: a form (its shapes) with colours, a height, poses and variants.
import type { Color, ShapePart, Values } from './partLanguage.ts'

export type Wave = 'sin' | 'cos' | 'abs-sin' | 'abs-cos' | 'saw' | 'triangle' | 'constant'

/** A variable that moves: offset + wave((phase + source) × rate) × amplitude. */
export interface Channel {
  /** "sin" when absent. */
  readonly wave?: Wave
  /** The figure's own phase when neither of these is given. */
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
  /** Radians. */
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

/** What a pose or a variant lays over its actor. */
export interface ActorLook {
  readonly form?: string
  readonly palette?: Readonly<Record<string, Color>>
  readonly values?: Values
  readonly animations?: Channels
  readonly root?: Root
}

export interface ActorArt extends ActorLook {
  /** The actor whose every field this one takes over unless it has its own. */
  readonly sameAs?: string
  readonly poses?: Readonly<Record<string, string | ActorLook>>
  readonly variants?: Readonly<Record<string, string | ActorLook>>
  readonly heightM?: number
  /** The first whose field of the figure has this value gives the pose. */
  readonly statePoses?: readonly { readonly field: string; readonly equals: unknown; readonly pose: string }[]
  /** The figure's field that turns it while in the pose. */
  readonly poseRotation?: Readonly<Record<string, string>>
  /** The forms or actors that it is put together from. */
  readonly composition?: Readonly<Record<string, string>>
  /** Traffic only: what every car has below and above its body, in px, and the bodies, in shares of the half extents. */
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
