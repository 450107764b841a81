// The words that the fair's rides and stalls are described in. Lengths are shares of the ride's radius, those ending in Px
// are world px, angles radians. Whatever is left out, or 0, has its usual value.

/** Speeds in turns per second. */
interface Wave {
  amp: number
  speed: number
}

interface Motion {
  /** Turns per second about the ride's centre. */
  spin?: number
  /** Up and down, in px. */
  bob?: Wave
}

type Inks = readonly string[]

interface Spread {
  n?: number
  w?: number
  dy?: number
}

interface Shapes {
  disc: { r?: number; dyPx?: number; fill?: string }
  ring: { r?: number; dyPx?: number; widthPx?: number; stroke?: string }
  spokes: { n?: number; r0?: number; r1?: number; dyPx?: number; widthPx?: number; stroke?: string }
  arms: { n?: number; r?: number; widthPx?: number; stroke?: string; cap?: { radiusPx?: number; palette?: Inks } }
  /** Hanging ones stay level while the wheel turns. */
  cabins: { n?: number; r?: number; wPx?: number; hPx?: number; hang?: boolean; palette?: Inks }
  box: { x?: number; y?: number; w?: number; h?: number; roundPx?: number; fill?: string }
  legs: { spread?: number; drop?: number; widthPx?: number; stroke?: string }
  mast: { widthPx?: number; hPx?: number; fill?: string }
  pendulum: {
    len?: number
    widthPx?: number
    stroke?: string
    phase?: number
    swing?: Wave
    cab?: { wPx?: number; hPx?: number; fill?: string }
  }
  dish: { r?: number; fill?: string; rim?: string; rimPx?: number }
  canopy: { r?: number; n?: number; palette?: Inks }
  boat: { w?: number; h?: number; pivot?: number; fill?: string; trim?: string; swing?: Wave }
  track: { r?: number; widthPx?: number; stroke?: string }
  facade: { w?: number; h?: number; fill?: string; trim?: string; door?: { w?: number; h?: number; fill?: string } }
  counter: { w?: number; h?: number; dy?: number; fill?: string; top?: string; trim?: string }
  tarp: { w?: number; h?: number; bays?: number; eave?: string; ridge?: string; fill?: string }
  frame: { w?: number; h?: number; n?: number; widthPx?: number; jointPx?: number; stroke?: string }
  banderines: Spread & { sizePx?: number; palette?: Inks }
  zinc: { w?: number; h?: number; ribs?: number; fill?: string; rib?: string; edge?: string }
  /** In the colours of the stall's food. */
  banner: { w?: number; h?: number; dy?: number; panels?: number; ground?: string }
  neon: { w?: number; dy?: number; color?: string }
  awning: { w?: number; h?: number; n?: number; stripes?: Inks }
  /** What the stall sells. */
  goods: Spread & { radiusPx?: number }
  prizes: { n?: number; w?: number; radiusPx?: number; palette?: Inks }
  /** They wander at `speed` radians per second. */
  cars: { n?: number; wPx?: number; hPx?: number; areaW?: number; areaH?: number; speed?: number; palette?: Inks }
  speakers: { offset?: number; wPx?: number; hPx?: number; fill?: string; cone?: string; pump?: { amp: number; speed?: number } }
  /** On a circle, or along a rectangle's edge. */
  bulbs: { n?: number; r?: number; rect?: { w: number; h: number }; radiusPx?: number; palette?: Inks }
  /** A sign from the food shows what the stall sells, or nothing. Its `dyPx` is a share of the radius. */
  sign: { text?: string; dyPx?: number; fill?: string; bg?: string; fromFood?: boolean }
}

export type FairShape = keyof Shapes
export type FairPartOf<S extends FairShape> = { shape: S } & Shapes[S] & Motion
export type FairPart = { [S in FairShape]: FairPartOf<S> }[FairShape]

export interface FairFood {
  label: string
  ink: string
  /** Of the pictures on the banner. */
  accent: string
  goods: Inks
  neon?: string
}

export interface FairRide {
  name: string
  /** In drawing order. */
  parts: readonly FairPart[]
  /** Where the drawing faces before it is turned; "+x" if left out. */
  facing?: '+x' | '+y' | '-x' | '-y'
  foods?: Readonly<Record<string, FairFood>>
}
