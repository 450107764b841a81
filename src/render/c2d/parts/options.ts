// The options that a host gives the part interpreter, and the functions that read a part's fields with them.
import type { Color, FamilyPart, Formula, ShapePart, Sprite } from '../../../assets/partLanguage.ts'
import type { Ctx } from '../drawing.ts'
import { evalFormula, type Vars } from './formula.ts'

/** Turns a coordinate or size of the document into one of the canvas. Missing and empty ones become 0. */
export type Mapper = (value: unknown) => number

interface Shadow {
  dx: number
  dy: number
  alpha?: number
}

/** The host's functions for a family painter, which also take variables and formulas. */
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
  /** For sizes such as radii. Without it they are taken as they are. */
  S?: Mapper
  color?: (token: Color) => string
  skip?: (part: ShapePart) => boolean
  vars?: Vars
  prop?: (ref: string) => readonly ShapePart[] | undefined
  family?: (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void
  sprite?: (name: string) => { record?: Sprite; image?: CanvasImageSource }
  /** The sun's shadow of things of a height in metres. Shadows are drawn, before the parts, if `shadowInk` is given too. */
  shadow?: (heightM: number) => Shadow | undefined
  shadowInk?: string
  /** Both count for parts that have no `heightM` or `castsShadow` of their own. */
  heightM?: number
  castsShadow?: boolean
  /** The time in seconds, for parts that move. */
  t?: number
  pxPerM?: number
}

/** Reads a coordinate or size in a frame whose half size is `half`. */
export function evalOn(coord: unknown, half: number): number {
  if (typeof coord === 'number') return coord
  if (!coord) return 0
  if (Array.isArray(coord)) return coord[0] * half + coord[1]
  if (typeof coord !== 'object') return Number(coord)
  const { k = 0, px = 0, min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY } = coord as Record<string, number | undefined>
  return Math.max(min, Math.min(max, k * half + px))
}

/** The mapper of hosts that draw in plain pixels. */
export const plainPx: Mapper = (value) => (value as number) || 0

/** The value behind "$name" (an empty text if there is none) or a formula. Other values are returned as they are. */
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

/** A radius of 0 at least: one that shrinks with its host may become negative, which the canvas refuses. */
export const radiusOf = (o: PaintOptions, value: unknown) => Math.max(0, sizeOf(o, value))

export const inkOf = (o: PaintOptions, token: Color | undefined) => (o.color && token !== undefined ? o.color(token) : (token as string))

export const numberOf = (o: PaintOptions, value: unknown, fallback: number) =>
  value === undefined ? fallback : Number(resolve(value, o.vars))
