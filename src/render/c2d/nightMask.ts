// Night lies over the finished picture like a dark glass, with a hole around every lamp and a little warmth in it.

import { lights } from '../../assets/lights.ts'
import { moonFullness } from '../../game/sky/tide.ts'
import { world } from '../../world/current.ts'
import { LAMP_POOL_RADIUS_PX } from '../../world/scale.ts'
import { toRgba } from './colors.ts'
import { type CameraView, type Ctx, drawing } from './drawing.ts'
import { type LightSource, lampsInView, lampType } from './lamps.ts'
import { grownBox } from './shapes.ts'
import { deviceMatrix } from './view.ts'

type Lights = typeof lights

/** Fills the square of side 2r at the origin. */
export function paintPoolMask(ctx: Pick<Ctx, 'createRadialGradient' | 'fillStyle' | 'fillRect'>, { poolMask }: Lights, r: number) {
  const hole = ctx.createRadialGradient(r, r, 0, r, r, r)
  for (const [at, alpha] of poolMask.stops) hole.addColorStop(at, toRgba(poolMask.rgb, alpha))
  ctx.fillStyle = hole
  ctx.fillRect(0, 0, 2 * r, 2 * r)
}

/** Fills the square of side 2r around the point. */
export function paintWarmPool(
  ctx: Pick<Ctx, 'createRadialGradient' | 'fillStyle' | 'fillRect'>,
  { poolMask }: Lights,
  { halo }: { halo: readonly number[] },
  x: number,
  y: number,
  r: number,
) {
  const pool = ctx.createRadialGradient(x, y, 0, x, y, r)
  pool.addColorStop(0, toRgba(halo, poolMask.warmAlpha))
  pool.addColorStop(1, toRgba(halo, 0))
  ctx.fillStyle = pool
  ctx.fillRect(x - r, y - r, 2 * r, 2 * r)
}

const sprites = new Map<string, OffscreenCanvas>()

/** A pool of light as a picture: the hole, or the warmth of one lamp type. Those of another zoom are let go. */
export function glowSprite(kind: string, r: number): OffscreenCanvas {
  let sprite = sprites.get(kind)
  if (sprite?.width !== 2 * r) {
    sprite = new OffscreenCanvas(2 * r, 2 * r)
    const ctx = sprite.getContext('2d') as OffscreenCanvasRenderingContext2D
    if (kind === 'hole') paintPoolMask(ctx, lights, r)
    else paintWarmPool(ctx, lights, lampType(kind), r, r, r)
    sprites.set(kind, sprite)
  }
  return sprite
}

/** Lets a share k of the colour's alpha go; a colour without alpha stays. */
export function fadeRgba(color: string, k: number): string {
  const comma = color.lastIndexOf(',')
  const alpha = Number.parseFloat(color.slice(comma + 1))
  if (!color.startsWith('rgba') || comma < 0 || Number.isNaN(alpha)) return color
  return `${color.slice(0, comma + 1)}${(alpha * (1 - k)).toFixed(3)})`
}

interface Matrix {
  a: number
  b: number
  c: number
  d: number
  e: number
  f: number
}

/** On whole px, since shifted pictures take many times as long. */
function stampPools(ctx: Pick<Ctx, 'drawImage'>, { a, b, c, d, e, f }: Matrix, lamps: readonly LightSource[], kind?: 'hole') {
  const r = Math.max(1, Math.round(LAMP_POOL_RADIUS_PX * Math.hypot(a, b)))
  for (const { x, y, type = 'warm' } of lamps) {
    ctx.drawImage(glowSprite(kind ?? type, r), Math.round(a * x + c * y + e) - r, Math.round(b * x + d * y + f) - r)
  }
}

/** How far the darkness reaches beyond the view, in its own px, so that it lasts while the camera moves on. */
const SPARE = 64

const darkness = {
  mask: undefined as OffscreenCanvas | undefined,
  /** What it was made from, besides its place. */
  key: '',
  /** Its corner, in device px from the world's origin. */
  left: 0,
  top: 0,
  lamps: 0,
}

function paintDarkness(night: string, width: number, height: number, { view }: CameraView, [a, b, c, d, e, f]: readonly number[]) {
  const { resolutionScale: scale } = lights.poolMask
  const w = Math.ceil(width * scale) + 2 * SPARE
  const h = Math.ceil(height * scale) + 2 * SPARE
  if (darkness.mask?.width !== w || darkness.mask.height !== h) darkness.mask = new OffscreenCanvas(w, h)
  darkness.left = -e - SPARE / scale
  darkness.top = -f - SPARE / scale
  const reach = SPARE / scale / Math.hypot(a, b)
  const lamps = lampsInView(grownBox(view, reach))
  darkness.lamps = lamps.length
  const ctx = darkness.mask.getContext('2d') as OffscreenCanvasRenderingContext2D
  ctx.globalCompositeOperation = 'copy'
  ctx.fillStyle = night
  ctx.fillRect(0, 0, w, h)
  const matrix = { a: a * scale, b: b * scale, c: c * scale, d: d * scale, e: -darkness.left * scale, f: -darkness.top * scale }
  ctx.globalCompositeOperation = 'destination-out'
  stampPools(ctx, matrix, lamps, 'hole')
  // Adding the warmth to the finished frame instead would take as long as the whole town by day.
  ctx.globalCompositeOperation = 'lighter'
  stampPools(ctx, matrix, lamps)
}

/** Over the finished world; `width` and `height` in CSS px. */
export function drawNightLightMask(width: number, height: number, view: CameraView, tint: string) {
  const ctx = drawing.currentContext
  const { dpr } = drawing
  const night = fadeRgba(tint, 0.34 * moonFullness())
  const matrix = deviceMatrix(view)
  const [, , , , e, f] = matrix
  const { resolutionScale: scale } = lights.poolMask
  const key = `${night}|${view.zoom}|${view.rotation}|${dpr}|${width}|${height}|${world.changes}`
  const spare = SPARE / scale
  const moved = Math.max(Math.abs(e + darkness.left + spare), Math.abs(f + darkness.top + spare))
  if (darkness.key !== key || moved > spare) paintDarkness(night, width * dpr, height * dpr, view, matrix)
  darkness.key = key
  if (!darkness.lamps) {
    ctx.fillStyle = night
    ctx.fillRect(0, 0, width, height)
    return
  }
  const mask = darkness.mask as OffscreenCanvas
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  // Smoothing takes three times as long, and so soft a light shows no steps.
  ctx.imageSmoothingEnabled = false
  ctx.drawImage(mask, e + darkness.left, f + darkness.top, mask.width / scale, mask.height / scale)
  ctx.restore()
}
