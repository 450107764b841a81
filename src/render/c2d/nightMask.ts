// Night lies over the finished picture like a dark glass, with a hole around every lamp and a little warmth in it.
import { lights } from '../../assets/lights.ts'
import { LAMP_POOL_RADIUS_PX } from '../../game/scale.ts'
import { moonFullness } from '../../game/tide.ts'
import { toRgba } from './colors.ts'
import { type Ctx, drawing, type ViewRect } from './drawing.ts'
import { lampsInView, lampType } from './lamps.ts'

type Project = (x: number, y: number) => readonly [number, number]
type Lights = typeof lights

interface Sheet {
  canvas: OffscreenCanvas
  ctx: OffscreenCanvasRenderingContext2D
}

let lampPoolZoom = 1

/** Screen px per world px, for the size of the lit ground. */
export function setLampPoolZoom(zoom: number) {
  lampPoolZoom = zoom
}

function newSheet(width: number, height: number): Sheet {
  const canvas = new OffscreenCanvas(width, height)
  return { canvas, ctx: canvas.getContext('2d') as OffscreenCanvasRenderingContext2D }
}

/** A new one only when the window's size changes. */
function sheetOfSize(sheet: Sheet | undefined, width: number, height: number): Sheet {
  return sheet?.canvas.width === width && sheet.canvas.height === height ? sheet : newSheet(width, height)
}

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
    const { canvas, ctx } = newSheet(side, side)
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

let mask: Sheet | undefined
let warmth: Sheet | undefined

/** `width` and `height` in CSS px. */
export function drawNightLightMask(width: number, height: number, view: ViewRect, tint: string, project: Project) {
  const ctx = drawing.currentContext as Ctx
  const night = fadeRgba(tint, 0.34 * moonFullness())
  const lamps = lampsInView(view)
  if (!lamps.length) {
    ctx.fillStyle = night
    ctx.fillRect(0, 0, width, height)
    return
  }
  const scale = lights.poolMask.resolutionScale
  const w = Math.max(1, Math.ceil(width * scale))
  const h = Math.max(1, Math.ceil(height * scale))
  mask = sheetOfSize(mask, w, h)
  warmth = sheetOfSize(warmth, w, h)
  const r = Math.max(2, Math.round(LAMP_POOL_RADIUS_PX * lampPoolZoom * scale))
  const hole = glowSprite('hole', r)

  mask.ctx.globalCompositeOperation = 'copy'
  mask.ctx.fillStyle = night
  mask.ctx.fillRect(0, 0, w, h)
  mask.ctx.globalCompositeOperation = 'destination-out'
  warmth.ctx.clearRect(0, 0, w, h)
  warmth.ctx.globalCompositeOperation = 'lighter'
  for (const { x, y, type = 'warm' } of lamps) {
    const [sx, sy] = project(x, y)
    mask.ctx.drawImage(hole, sx * scale - r, sy * scale - r, 2 * r, 2 * r)
    warmth.ctx.drawImage(glowSprite(type, r), sx * scale - r, sy * scale - r, 2 * r, 2 * r)
  }

  ctx.save()
  ctx.imageSmoothingEnabled = true
  ctx.drawImage(mask.canvas, 0, 0, width, height)
  ctx.globalCompositeOperation = 'lighter'
  ctx.drawImage(warmth.canvas, 0, 0, width, height)
  ctx.restore()
}
