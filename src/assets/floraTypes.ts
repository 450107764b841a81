// Plants are data: a species has colours and a size and names its form; a form names a generator and holds its numbers.
// A name's ending tells the unit: Px world pixels, R shares of the plant's radius, H shares of its trunk height.
// A `seedOffset` is added to the plant's own seed.

interface Blob {
  readonly radiusR: number
  readonly wobble: number
  readonly seedOffset: number
}

export interface CrownLayer extends Blob {
  readonly xR: number
  readonly yR: number
  readonly points: number
  /** Index of the canopy colour. A species with fewer colours uses its last one. */
  readonly tone: number
  /** When left out, the layer is stretched as the whole crown is. */
  readonly scaleX?: number
  readonly scaleY?: number
}

export interface PlantShadow {
  readonly baseYPx: number
  readonly radiusR: number
  readonly rxR: number
  readonly ryR: number
  readonly alpha: number
}

export interface Trunk {
  readonly baseYPx: number
  readonly widthPx: number
  readonly cap: CanvasLineCap
}

interface SwayingTrunk extends Trunk {
  readonly swayPx: number
  /** In radians per millisecond. */
  readonly swaySpeed: number
}

interface Standing {
  /** The species' colours that the form uses. */
  readonly paletteRoles: readonly string[]
  readonly overrides: readonly never[]
  readonly shadow: PlantShadow
}

interface CrownStack extends Standing {
  readonly generator: 'crown-stack'
  readonly trunk: Trunk & { readonly crownGapPx: number }
  readonly crown: {
    readonly scaleX: number
    readonly scaleY: number
    readonly jitterXR: number
    readonly jitterYR: number
    readonly layers: readonly CrownLayer[]
  }
}

interface TierStack extends Standing {
  readonly generator: 'tier-stack'
  readonly trunk: Trunk
  readonly tiers: { readonly startPx: number; readonly layers: readonly CrownLayer[] }
}

interface ColumnStack extends Standing {
  readonly generator: 'column-stack'
  readonly trunk: Trunk
  readonly column: { readonly layers: readonly CrownLayer[] }
}

interface BranchCrown extends Standing {
  readonly generator: 'branch-crown'
  readonly trunk: Trunk & { readonly branchWidthPx: number }
  readonly branches: {
    readonly count: number
    readonly angleSpread: number
    readonly lengthMinR: number
    readonly lengthRangeR: number
    readonly verticalScale: number
    readonly startMinH: number
    readonly startRangeH: number
    readonly forkAngleSpread: number
    readonly forkLength: number
    readonly forkVerticalScale: number
  }
}

interface PalmHeart {
  readonly tone: number
  readonly radiusPx: number
  readonly wobble: number
  readonly points: number
  readonly seedOffset: number
  readonly scaleX?: number
  readonly scaleY?: number
}

interface Leaves {
  readonly count: number
  readonly tone: number
  readonly angleSway: number
  readonly angleJitter: number
  readonly lengthMinR: number
  readonly lengthRangeR: number
  readonly radialYSquash: number
}

export interface FrondRing extends Standing {
  readonly generator: 'frond-ring'
  readonly trunk: SwayingTrunk
  readonly fronds: Leaves & { readonly widthPx: number; readonly heightPx: number }
  readonly core: PalmHeart
}

interface FanRing extends Standing {
  readonly generator: 'fan-ring'
  readonly trunk: SwayingTrunk
  readonly fans: Leaves & {
    readonly angleSeed: number
    readonly lengthSeed: number
    readonly lengthStep: number
    readonly halfAngle: number
    readonly baseR: number
    readonly tipBulgeR: number
  }
  readonly core: PalmHeart
}

interface WetFade {
  readonly alphaDry: number
  readonly alphaWetLoss: number
}
interface RootStroke extends WetFade {
  readonly widthPx: number
  readonly cap: CanvasLineCap
}
interface Count {
  readonly min: number
  readonly range: number
}

interface PropRoots {
  readonly architecture: 'prop'
  readonly count: Count
  readonly stroke: RootStroke
  readonly prop: {
    readonly radiusMinR: number
    readonly radiusDryGainR: number
    readonly lengthMin: number
    readonly lengthRange: number
    readonly startR: number
    readonly startYR: number
    readonly control: number
    readonly controlY: number
    readonly endY: number
    readonly angleSeed: number
    readonly lengthSeed: number
    readonly lengthStep: number
  }
}

interface SpikeRoots {
  readonly architecture: 'spike'
  readonly count: Count
  readonly stroke: RootStroke
  readonly spike: {
    readonly radiusMinR: number
    readonly radiusRangeR: number
    readonly radiusSeed: number
    readonly radiusStep: number
    readonly angleSeed: number
    readonly heightMinR: number
    readonly heightRangeR: number
    readonly heightSeed: number
    readonly heightStep: number
    readonly radialYSquash: number
    readonly leanR: number
  }
}

interface ButtressRoots {
  readonly architecture: 'buttress'
  readonly count: Count
  readonly fill: WetFade
  readonly buttress: {
    readonly startR: number
    readonly startYR: number
    readonly endMinR: number
    readonly endRangeR: number
    readonly endY: number
    readonly halfAngle: number
    readonly angleSeed: number
    readonly lengthSeed: number
    readonly lengthStep: number
  }
}

interface CollarRoots {
  readonly architecture: 'collar'
  readonly fill: WetFade
  readonly collar: Blob & { readonly yR: number; readonly points: number; readonly scaleX: number; readonly scaleY: number }
}

export type Roots = PropRoots | SpikeRoots | ButtressRoots | CollarRoots

/** Mangroves. The tide covers more or less of their mud and roots. */
export interface TidalRootCrown {
  readonly generator: 'tidal-root-crown'
  readonly paletteRoles: readonly string[]
  readonly overrides: readonly never[]
  readonly mud: Blob & { readonly visibleBelowTide: number; readonly alpha: number }
  readonly shadow: { readonly xPx: number; readonly yPx: number; readonly radiusR: number; readonly wobble: number; readonly alpha: number }
  readonly roots: Roots
  readonly water: Blob & { readonly wetGainR: number; readonly alpha: number; readonly wetAlphaGain: number }
  readonly crown: {
    readonly swayPx: number
    readonly swaySpeed: number
    readonly swaySeed: number
    readonly radiusR: number
    readonly wetRadiusGainR: number
    readonly dryLiftR: number
    readonly scaleX: number
    readonly scaleY: number
    /** `sway` is the share of the crown's sway that the layer takes part in. */
    readonly layers: readonly (CrownLayer & { readonly sway: number })[]
  }
}

export type FloraForm = CrownStack | TierStack | ColumnStack | BranchCrown | FrondRing | FanRing | TidalRootCrown

export interface FloraSpecies {
  readonly commonName: string
  /** Null for a plant whose species isn't settled. */
  readonly scientificName: string | null
  readonly kind: 'taxon' | 'condition' | 'placeholder'
  readonly origin: 'native' | 'introduced' | 'unresolved' | 'not_applicable'
  /** How the plant came into this list. This says nothing about where the species comes from. */
  readonly occurrence: 'observed_local' | 'regional_reference' | 'authored_legacy'
  readonly habitats: readonly string[]
  readonly sourceRefs: readonly string[]
  readonly form: string
  /** Colours of the crown, the darkest first. Trees of bare branches have none. */
  readonly canopy?: readonly string[]
  readonly trunk?: string
  /** Radius and trunk height in world pixels at scale 1. */
  readonly r: number
  readonly trunkH: number
  readonly heightM: number
  /** Only for mangroves: red, green and blue as "r,g,b". The painter adds the alpha. */
  readonly roots?: string
  readonly mud?: string
  readonly shallow?: string
  readonly note?: string
}

/** The order matters: another one would plant other trees from the same draws. */
export type Weights = readonly (readonly [species: string, weight: number])[]

export interface FloraMix {
  readonly weights: Weights
  readonly sourceRefs?: readonly string[]
}

export interface WoodlandMix extends FloraMix {
  /** The ground per tree, in square world pixels. */
  readonly d: number
  readonly floor: string
}
