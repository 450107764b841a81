// Night lies over the finished picture like a dark glass, with a hole around every lamp and a little warmth in it.
import { lights } from '../../assets/lights.ts'
import { LAMP_POOL_RADIUS_PX } from '../../game/scale.ts'
import { moonFullness } from '../../game/tide.ts'
import { toRgba } from './colors.ts'
import { type CameraView, type Ctx, drawing } from './drawing.ts'
import { type LightSource, lampsInView, lampType } from './lamps.ts'
import { drawMosaic, newMosaic } from './mosaic.ts'
import { viewMatrix } from './view.ts'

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

const warmth = newMosaic((view) => {
  const ctx = drawing.currentContext as Ctx
  const matrix = ctx.getTransform()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.globalCompositeOperation = 'lighter'
  stampPools(ctx, matrix, lampsInView(view))
}, LAMP_POOL_RADIUS_PX)

let mask: OffscreenCanvas | undefined

/** Mixed anew in every frame: in a gathering storm its colour never rests. */
function paintDarkness(ctx: Ctx, width: number, height: number, view: CameraView, lamps: readonly LightSource[], night: string) {
  const scale = drawing.dpr * lights.poolMask.resolutionScale
  const w = Math.max(1, Math.ceil(width * scale))
  const h = Math.max(1, Math.ceil(height * scale))
  if (mask?.width !== w || mask.height !== h) mask = new OffscreenCanvas(w, h)
  const dark = mask.getContext('2d') as OffscreenCanvasRenderingContext2D
  dark.globalCompositeOperation = 'copy'
  dark.fillStyle = night
  dark.fillRect(0, 0, w, h)
  dark.globalCompositeOperation = 'destination-out'
  const [a, b, c, d, e, f] = viewMatrix(view, scale)
  stampPools(dark, { a, b, c, d, e, f }, lamps, 'hole')
  // Smoothing takes three times as long, and so soft a light shows no steps.
  ctx.imageSmoothingEnabled = false
  ctx.drawImage(mask, 0, 0, w / scale, h / scale)
  ctx.imageSmoothingEnabled = true
}

/** Over the finished world; `width` and `height` in CSS px. */
export function drawNightLightMask(width: number, height: number, view: CameraView, tint: string) {
  const ctx = drawing.currentContext as Ctx
  const night = fadeRgba(tint, 0.34 * moonFullness())
  const lamps = lampsInView(view.view)
  if (!lamps.length) {
    ctx.fillStyle = night
    ctx.fillRect(0, 0, width, height)
    return
  }
  paintDarkness(ctx, width, height, view, lamps, night)
  ctx.save()
  ctx.globalCompositeOperation = 'lighter'
  drawMosaic(warmth, view, 'warmth')
  ctx.restore()
}
