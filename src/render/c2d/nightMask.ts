// Night lies over the finished picture like a dark glass, with a hole around every lamp and a little warmth in it.
import { lights } from '../../assets/lights.ts'
import { LAMP_POOL_RADIUS_PX } from '../../game/scale.ts'
import { moonFullness } from '../../game/tide.ts'
import { toRgba } from './colors.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from './drawing.ts'
import { lampsInView, lampType } from './lamps.ts'
import { drawMosaic, newMosaic } from './mosaic.ts'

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
let spriteRadius = 0

/** A pool of light as a picture: the hole, or the warmth of one lamp type. Those of another zoom are let go. */
export function glowSprite(kind: string, r: number): OffscreenCanvas {
  if (r !== spriteRadius) sprites.clear()
  spriteRadius = r
  let sprite = sprites.get(kind)
  if (!sprite) {
    const side = Math.max(2, Math.ceil(2 * r))
    const canvas = new OffscreenCanvas(side, side)
    const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
    if (kind === 'hole') paintPoolMask(ctx, lights, r)
    else paintWarmPool(ctx, lights, lampType(kind), r, r, r)
    sprites.set(kind, (sprite = canvas))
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

/** Draws a pool at every lamp whose light reaches the square. */
function stampPools(view: ViewRect, kindOf: (type: string) => string) {
  const ctx = drawing.currentContext as Ctx
  const { a, b, c, d, e, f } = ctx.getTransform()
  const r = Math.round(LAMP_POOL_RADIUS_PX * drawing.baseZoom * drawing.dpr)
  // On whole device px, since scaled or shifted pictures take many times as long.
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  for (const { x, y, type = 'warm' } of lampsInView(view)) {
    ctx.drawImage(glowSprite(kindOf(type), r), Math.round(a * x + c * y + e) - r, Math.round(b * x + d * y + f) - r)
  }
}

let night = ''

const darkness = newMosaic((view) => {
  const ctx = drawing.currentContext as Ctx
  ctx.globalCompositeOperation = 'source-over'
  ctx.fillStyle = night
  ctx.fillRect(view.x0, view.y0, view.x1 - view.x0, view.y1 - view.y0)
  ctx.globalCompositeOperation = 'destination-out'
  stampPools(view, () => 'hole')
}, LAMP_POOL_RADIUS_PX)

const warmth = newMosaic((view) => {
  ;(drawing.currentContext as Ctx).globalCompositeOperation = 'lighter'
  stampPools(view, (type) => type)
}, LAMP_POOL_RADIUS_PX)

/** Over the finished world; `width` and `height` in CSS px. */
export function drawNightLightMask(width: number, height: number, view: CameraView, tint: string) {
  const ctx = drawing.currentContext as Ctx
  night = fadeRgba(tint, 0.34 * moonFullness())
  if (!lampsInView(view.view).length) {
    ctx.fillStyle = night
    ctx.fillRect(0, 0, width, height)
    return
  }
  drawMosaic(darkness, view, night)
  ctx.globalCompositeOperation = 'lighter'
  drawMosaic(warmth, view, 'warmth')
  ctx.globalCompositeOperation = 'source-over'
}
