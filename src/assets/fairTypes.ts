// The words that describe the fair's rides and stalls. Lengths are shares of the ride's radius, or world px if their name
// ends in Px; angles are radians. A field that is left out, or 0, has its usual value.

/** The speed is in turns per second. */
interface Wave {
  amp: number
  speed: number
}

interface Motion {
  /** Turns per second about the ride's centre. */
  spin?: number
  /** A movement up and down, in px. */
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
  /** Cabins with `hang` stay level while the wheel turns. */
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
  /** A banner in the colours of the stall's food. */
  banner: { w?: number; h?: number; dy?: number; panels?: number; ground?: string }
  neon: { w?: number; dy?: number; color?: string }
  awning: { w?: number; h?: number; n?: number; stripes?: Inks }
  /** The dishes on the counter. */
  goods: Spread & { radiusPx?: number }
  prizes: { n?: number; w?: number; radiusPx?: number; palette?: Inks }
  /** Bumper cars that wander at `speed` radians per second. */
  cars: { n?: number; wPx?: number; hPx?: number; areaW?: number; areaH?: number; speed?: number; palette?: Inks }
  speakers: { offset?: number; wPx?: number; hPx?: number; fill?: string; cone?: string; pump?: { amp: number; speed?: number } }
  /** Bulbs on a circle, or along the edge of `rect`. */
  bulbs: { n?: number; r?: number; rect?: { w: number; h: number }; radiusPx?: number; palette?: Inks }
  /** With `fromFood` the sign names the stall's food, if there is any. Here `dyPx` is a share of the radius. */
  sign: { text?: string; dyPx?: number; fill?: string; bg?: string; fromFood?: boolean }
}

export type FairShape = keyof Shapes
export type FairPartOf<S extends FairShape> = { shape: S } & Shapes[S] & Motion
export type FairPart = { [S in FairShape]: FairPartOf<S> }[FairShape]

export interface FairFood {
  label: string
  ink: string
  /** Colour of the pictures on the banner. */
  accent: string
  goods: Inks
  neon?: string
}

export interface FairRide {
  name: string
  /** The parts in drawing order. */
  parts: readonly FairPart[]
  /** The direction that the drawing faces before it is turned; "+x" when left out. */
  facing?: '+x' | '+y' | '-x' | '-y'
  foods?: Readonly<Record<string, FairFood>>
}
