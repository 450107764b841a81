// What every plant is made of: its place and moment, soft round masses of leaves, and a shadow that follows the sun.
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

/** Where a plant has its foot, how large it is, and what moves it. */
export interface FloraFrame {
  x: number
  y: number
  s: number
  /** All of a plant's variety comes from it. */
  seed: number
  /** Drives the swaying, which starts at `phase` radians. */
  tMs?: number
  phase?: number
  /** From 0, low, to 1. Mangroves only, as the next two. */
  tide?: number
  /** In place of the species' radius, whatever the scale. */
  radius?: number
  shadowModel?: ShadowModel
  solar?: SolarFrame
  showShadow?: boolean
  /** Palms and mangroves: nothing but this. */
  part?: PalmPart | MangrovePart
}

/** The shadow stands still, the trunk bends, the crown moves as it is. */
export type PalmPart = 'shadow' | 'trunk' | 'crown'

/** What it stands in, which is a part of the ground, and what grows out of that. */
export type MangrovePart = 'mud' | 'plant'

export const floraSeed = (x: number, y: number) => hash01(x * 0.0173 + y * 0.0131)

export const canopyTone = (canopy: readonly string[], tone: number) => canopy[Math.max(0, Math.min(canopy.length - 1, tone))]

// Shared by all blobs, since there are hundreds in a picture.
const xs: number[] = []
const ys: number[] = []

/** Leaves a closed, uneven round as the context's path. */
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

/** A plant's shadow starts at its foot and is that much longer than a house's in the evening. */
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
