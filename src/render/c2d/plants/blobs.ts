// The pieces that all plants share: their place and time, soft round masses of leaves, and a shadow that follows the sun.
import type { PlantShadow } from '../../../assets/floraTypes.ts'
import type { Sun } from '../../../game/sky/sun.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import type { renderLook } from '../renderLook.ts'

type ShadowModel = typeof renderLook.sunShadow

export interface SolarFrame {
  sun: Readonly<Pick<Sun, 'x' | 'y' | 'alt'>>
  model: ShadowModel
}

/** The place of a plant's foot, its size, and its movement. */
export interface FloraFrame {
  x: number
  y: number
  s: number
  /** The seed for everything in which the plant differs from others. */
  seed: number
  /** The time in ms for the swaying, which starts at `phase` radians. */
  tMs?: number
  phase?: number
  /** The tide's level, 0 to 1. This and the next two fields are only for mangroves. */
  tide?: number
  /** The radius in px, which replaces the species' own and isn't scaled. */
  radius?: number
  shadowModel?: ShadowModel
  solar?: SolarFrame
  showShadow?: boolean
  /** Only for palms and mangroves: draws only this part of the plant. */
  part?: PalmPart | MangrovePart
}

/** The parts of a palm, which move differently: the shadow stands still, the trunk bends, and the crown is moved as a whole. */
export type PalmPart = 'shadow' | 'trunk' | 'crown'

/** The mud that a mangrove stands in, which belongs to the ground, and the plant itself. */
export type MangrovePart = 'mud' | 'plant'

export const floraSeed = (x: number, y: number) => hash01(x * 0.0173 + y * 0.0131)

export const canopyTone = (canopy: readonly string[], tone: number) => canopy[Math.max(0, Math.min(canopy.length - 1, tone))]

// These lists are shared by all blobs, since a picture has hundreds.
const xs: number[] = []
const ys: number[] = []

/** Makes the context's path a closed, uneven round. */
export function wobbleBlob(
  ctx: Ctx,
  cx: number,
  cy: number,
  r: number,
  seed: number,
  wobble = 0.22,
  points = 13,
  scaleY = 0.86,
  scaleX = 1,
) {
  for (let i = 0; i < points; i++) {
    const angle = (i / points) * 2 * Math.PI + seed * 0.7
    const reach = r * (1 - wobble + 2 * wobble * hash01(seed * 91.7 + i * 3.13))
    xs[i] = cx + Math.cos(angle) * reach * scaleX
    ys[i] = cy + Math.sin(angle) * reach * scaleY
  }
  ctx.beginPath()
  ctx.moveTo((xs[points - 1] + xs[0]) / 2, (ys[points - 1] + ys[0]) / 2)
  for (let i = 0; i < points; i++) {
    const next = (i + 1) % points
    ctx.quadraticCurveTo(xs[i], ys[i], (xs[i] + xs[next]) / 2, (ys[i] + ys[next]) / 2)
  }
  ctx.closePath()
}

/** Draws a plant's shadow, which starts at its foot. Toward evening it grows a little more than that of a house. */
export function plantShadow(ctx: Ctx, x: number, y: number, radius: number, shadow: PlantShadow, { solar, showShadow }: FloraFrame) {
  if (showShadow === false) return
  if (!solar?.sun || !solar.model) throw new Error('flora shadow requires frame.solar = {sun, model}')
  const { sun, model } = solar
  const reach = radius * (model.reachAtNoon + (1 - sun.alt) * model.reachAtDusk)
  const alpha = ctx.globalAlpha
  ctx.fillStyle = `rgba(${model.color},${shadow.alpha})`
  ctx.globalAlpha = alpha * (model.alphaAtDusk + sun.alt * (model.alphaAtNoon - model.alphaAtDusk))
  ctx.beginPath()
  ctx.ellipse(x + sun.x * reach, y + sun.y * reach * model.squashY, radius * shadow.rxR, radius * shadow.ryR, 0, 0, 2 * Math.PI)
  ctx.fill()
  ctx.globalAlpha = alpha
}
