// What a host hands to the part interpreter, and how a part's fields are read through it.
import type { Color, FamilyPart, Formula, ShapePart, Sprite } from '../../../assets/partLanguage.ts'
import type { Ctx } from '../drawing.ts'
import { evalFormula, type Vars } from './formula.ts'

/** Turns a resolved coordinate or size into the canvas's. Missing and empty ones are 0. */
export type Mapper = (value: unknown) => number

interface Shadow {
  dx: number
  dy: number
  alpha?: number
}

/** What a family painter draws with: the host's mappers with variables and formulas resolved. */
export interface FamilyFrame {
  X: Mapper
  Y: Mapper
  S: Mapper
  color: (token: Color) => string
  vars: Vars
  t: number
}

export interface PaintOptions {
  X: Mapper
  Y: Mapper
  /** Without it a size is its own number. */
  S?: Mapper
  color?: (token: Color) => string
  skip?: (part: ShapePart) => boolean
  vars?: Vars
  prop?: (ref: string) => readonly ShapePart[] | undefined
  family?: (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void
  sprite?: (name: string) => { record?: Sprite; image?: CanvasImageSource }
  /** The sun's shadow of a height in metres. With `shadowInk`, a pass of shadows comes before the drawing. */
  shadow?: (heightM: number) => Shadow | undefined
  shadowInk?: string
  /** What parts that don't say themselves stand and cast by. */
  heightM?: number
  castsShadow?: boolean
  /** Seconds. */
  t?: number
  pxPerM?: number
}

/** Reads a coordinate or size against a frame's half extent. */
export function evalOn(coord: unknown, half: number): number {
  if (typeof coord === 'number') return coord
  if (!coord) return 0
  if (Array.isArray(coord)) return coord[0] * half + coord[1]
  if (typeof coord !== 'object') return Number(coord)
  const { k = 0, px = 0, min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY } = coord as Record<string, number | undefined>
  return Math.max(min, Math.min(max, k * half + px))
}

/** For hosts that draw in plain pixels. */
export const plainPx: Mapper = (value) => (value as number) || 0

/** "$name" is the variable, or the empty text when it is missing; a formula is its result; the rest is itself. */
export function resolve(value: unknown, vars: Vars | undefined): unknown {
  if (typeof value === 'string') return value.startsWith('$') ? (vars?.[value.slice(1)] ?? '') : value
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value
  return 'ref' in value || 'op' in value ? evalFormula(value as Formula, vars, 'part formula') : value
}

export const xOf = (o: PaintOptions, value: unknown) => o.X(resolve(value, o.vars))
export const yOf = (o: PaintOptions, value: unknown) => o.Y(resolve(value, o.vars))
export const widthOf = (o: PaintOptions, value: unknown) => xOf(o, value) - o.X(0)
export const heightOf = (o: PaintOptions, value: unknown) => yOf(o, value) - o.Y(0)

export function sizeOf(o: PaintOptions, value: unknown): number {
  const size = resolve(value, o.vars)
  return o.S ? o.S(size) : (size as number) || 0
}

/** A thing that shrinks with its host may end below nothing, which the canvas refuses. */
export const radiusOf = (o: PaintOptions, value: unknown) => Math.max(0, sizeOf(o, value))

export const inkOf = (o: PaintOptions, token: Color | undefined) => (o.color && token !== undefined ? o.color(token) : (token as string))

export const numberOf = (o: PaintOptions, value: unknown, fallback: number) =>
  value === undefined ? fallback : Number(resolve(value, o.vars))
