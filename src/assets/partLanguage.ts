// The part language: every drawn thing is an ordered list of parts, and a part is one of these shapes. Documents are
// checked against these types; src/render/c2d/parts draws them.

export type FormulaOp =
  | 'add'
  | 'sub'
  | 'mul'
  | 'div'
  | 'min'
  | 'max'
  | 'abs'
  | 'clamp'
  | 'round'
  | 'floor'
  | 'ceil'
  | 'gt'
  | 'gte'
  | 'lt'
  | 'lte'
  | 'eq'
  | 'and'
  | 'or'
  | 'not'
  | 'if'

interface Reference {
  readonly ref: string
}

export interface Operation {
  readonly op: FormulaOp
  readonly args: readonly Formula[]
}

export type Formula = null | number | boolean | string | Reference | Operation

/** Named formulas. They may use one another in any order. */
export type Values = Readonly<Record<string, Formula>>

/** The name of one of the drawing's variables. Colours may be named in the same way. */
type Variable = `$${string}`

/** A length in pixels, or a share of the frame's half size plus pixels. */
export type FrameCoord =
  number | readonly [k: number, px: number] | { readonly k?: number; readonly px?: number; readonly min?: number; readonly max?: number }

export type Coord = FrameCoord | Variable | Reference | Operation
export type Point = readonly [x: Coord, y: Coord]
export type QuadraticTo = { readonly q: Point; readonly to: Point }
type CubicTo = { readonly c: readonly [Point, Point]; readonly to: Point }

/** A gauge's colour: its hue changes from the first to the second while the variable `at` goes from 0 to 1. */
export interface GaugeColor {
  readonly model: 'oklch'
  readonly l: number
  readonly c: number
  readonly h: readonly [number, number]
  readonly at: string
}

/**
 * A CSS colour, "$" and a name, or "@" and a path into the art registry. Actors may also use [r, g, b], and [s, l] for a
 * colour in the figure's own hue. The copies of a repeat, fit, scatter or orbit take the colours of a list in turn.
 */
export type Color = string | readonly number[] | readonly string[] | GaugeColor

interface Swing {
  readonly speed: number | Variable
  readonly amp: number | Variable
}

interface AnyPart {
  readonly when?: Formula
  readonly unless?: Formula
  /** The movements turn, shift and scale the part about the origin of its host. Speeds are per second, `phase` is in turns. */
  readonly alpha?: Formula
  readonly spin?: Formula
  readonly swing?: Swing
  readonly bob?: Swing
  readonly pump?: Swing
  readonly phase?: number
  readonly heightM?: number
  readonly castsShadow?: boolean
  /** True for parts that also shape the vehicle's shadow. With "only", the part is seen in the shadow alone. */
  readonly silhouette?: boolean | 'only'
  readonly note?: string
}

interface Box {
  readonly x?: Coord
  readonly y?: Coord
  readonly w: Coord
  readonly h: Coord
}

interface Centre {
  readonly cx?: Coord
  readonly cy?: Coord
}

interface Inks {
  readonly fill?: Color
  readonly stroke?: Color
  readonly width?: Coord
}

interface Parent {
  readonly parts: readonly ShapePart[]
}

/** The number of copies that fit into `length`, `pitch` apart. */
interface Count {
  readonly length: Coord
  readonly pitch: Coord
  readonly mode?: 'floor' | 'round'
}

export interface ScatterPart extends AnyPart, Centre, Parent {
  readonly shape: 'scatter'
  readonly n?: number | Variable
  readonly fit?: Count & { readonly min?: number; readonly max?: number }
  /** "corners" puts one copy near each corner of the box. */
  readonly layout?: 'box' | 'disc' | 'corners'
  readonly seed?: number | Variable
  readonly r?: Coord
  readonly rx?: Coord
  readonly ry?: Coord
  readonly rotate?: boolean
  readonly scaleVar?: number
  readonly width?: Coord
  readonly height?: Coord
  readonly xMul?: number
  readonly yMul?: number
  readonly xStep?: number
  readonly yStep?: number
  readonly seedX?: number | Variable
  readonly seedY?: number | Variable
  readonly clear?: number | Variable
  readonly boundX?: Coord
  readonly boundY?: Coord
  readonly scaleMin?: number
  readonly scaleRange?: number
  readonly scaleSeed?: number | Variable
  readonly scaleStep?: number
  /** Only for the scenes of lots, whose scattered trees become trees of the world. */
  readonly paint?: string
  readonly species?: string
}

export interface OrbitPart extends AnyPart, Centre, Parent {
  readonly shape: 'orbit'
  readonly n: number
  readonly r: number
  readonly rVar?: number
  readonly jitter?: number
  readonly seed?: number
  /** Turns each copy along the circle. */
  readonly face?: boolean
}

interface ArcsPart extends AnyPart, Centre {
  readonly shape: 'arcs'
  readonly n: number
  readonly r: number
  readonly rVar?: number
  readonly span?: number
  readonly spanVar?: number
  readonly step?: number
  readonly breathe?: number
  readonly breatheAmp?: number
  readonly seed?: number
  readonly width?: number
  readonly stroke: Color
}

interface FitPart extends AnyPart, Count, Parent {
  readonly shape: 'fit'
  readonly along?: 'x' | 'y'
  readonly min?: Formula
  readonly max?: Formula
  readonly spreadLength?: Coord
  readonly spread?: boolean
  readonly anchor?: 'start'
  readonly gap?: number
}

interface GroupPart extends AnyPart, Parent {
  readonly shape: 'group'
  readonly x?: Coord
  readonly y?: Coord
  readonly hw?: Coord
  readonly hh?: Coord
  readonly hwS?: Coord
  readonly hhS?: Coord
  readonly hwScale?: number
  readonly hhScale?: number
  readonly s?: Coord
  readonly rotate?: Formula
  readonly rotateRad?: Formula
  /** The part stands upright on the screen, however its host and the map are turned. */
  readonly upright?: true
  readonly scale?: Formula
  readonly scaleX?: Formula
  readonly scaleY?: Formula
}

/** Calls a painter of the host, for things that shapes can't describe. */
export interface FamilyPart extends AnyPart {
  readonly shape: 'family'
  readonly verb: string
  readonly [field: string]: unknown
}

export type PathPart =
  | (AnyPart & Box & Inks & { readonly shape: 'roundRect'; readonly r: Coord })
  | (AnyPart & Inks & { readonly shape: 'poly'; readonly pts: readonly (Point | QuadraticTo)[] })
  | (AnyPart &
      Centre &
      Inks & { readonly shape: 'ellipse'; readonly rx: Coord; readonly ry: Coord; readonly rot?: number; readonly rotRad?: number })
  | (AnyPart & Centre & Inks & { readonly shape: 'disc'; readonly r: Coord })
  | (AnyPart &
      Centre &
      Inks & {
        readonly shape: 'arc'
        readonly r: Coord
        readonly start?: number
        readonly end?: number
        readonly startRad?: number
        readonly endRad?: number
        readonly ccw?: boolean
        readonly toCenter?: boolean
      })
  | (AnyPart & Inks & { readonly shape: 'fan'; readonly pts: readonly Point[] })
  | (AnyPart & Centre & Inks & { readonly shape: 'polyN'; readonly r: Coord; readonly n: number; readonly rot?: number })
  | RectPart

type RectPart = AnyPart & Box & { readonly shape: 'rect'; readonly fill?: Color }

export type StrokeRun = readonly (Point | QuadraticTo | CubicTo)[]

interface StrokePart extends AnyPart {
  readonly shape: 'stroke'
  readonly pts?: StrokeRun
  readonly runs?: readonly StrokeRun[]
  readonly stroke: Color
  readonly width: Coord
  readonly cap?: CanvasLineCap
  readonly join?: CanvasLineJoin
  readonly dash?: readonly Coord[]
}

interface TextPart extends AnyPart {
  readonly shape: 'text'
  readonly x?: Coord
  readonly y?: Coord
  readonly text: Formula
  readonly fill: Color
  readonly font: string | { readonly weight?: string; readonly size: Formula; readonly family?: string }
  readonly align?: CanvasTextAlign
  readonly baseline?: CanvasTextBaseline
  /** Unless this is false, the text stays level on the screen, however the map is turned. */
  readonly upright?: boolean
}

interface SpritePart extends AnyPart {
  readonly shape: 'sprite'
  readonly src: string
  readonly x?: Coord
  readonly y?: Coord
  readonly scale?: number
  readonly fill?: Color
}

export type ShapePart =
  | PathPart
  | ScatterPart
  | OrbitPart
  | ArcsPart
  | FitPart
  | GroupPart
  | FamilyPart
  | StrokePart
  | TextPart
  | SpritePart
  | (AnyPart & Box & { readonly shape: 'strokeRect'; readonly stroke: Color; readonly width?: Coord })
  | (AnyPart & Box & { readonly shape: 'stripes'; readonly n: number; readonly palette: readonly Color[] })
  | (AnyPart &
      Box & {
        readonly shape: 'grid'
        readonly rows: number
        readonly cols: number
        readonly dx: Coord
        readonly dy: Coord
        readonly fill: Color
      })
  | (AnyPart &
      Centre & { readonly shape: 'ring'; readonly r: Coord; readonly stroke: Color; readonly width?: Coord; readonly cap?: CanvasLineCap })
  | (AnyPart & {
      readonly shape: 'label'
      readonly x?: Coord
      readonly y?: Coord
      readonly text: Formula
      readonly fg: Color
      readonly bg: Color
    })
  | (AnyPart & {
      readonly shape: 'areaLabel'
      readonly w: Coord
      readonly h: Coord
      readonly text: Formula
      readonly fg: Color
      readonly bg: Color
    })
  | (AnyPart & Parent & { readonly shape: 'repeat'; readonly n: Formula; readonly dx?: Coord; readonly dy?: Coord })
  | (AnyPart & { readonly shape: 'prop'; readonly ref: string })

export type PartOf<Verb extends ShapePart['shape']> = Extract<ShapePart, { readonly shape: Verb }>

/** A picture that parts can show. `anchor` is the spot of the picture that lies on its point, in shares of its size. */
export interface Sprite {
  readonly src: string
  readonly wM: number
  readonly hM: number
  readonly anchor?: readonly [number, number]
  readonly placeholder: string
}
