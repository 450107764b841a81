// Draws the night: a dark layer over the finished picture, with a hole around every lamp and a little warm light in it.

import { lights } from '../../assets/lights.ts'
import { overlayTheme } from '../../assets/overlayTheme.ts'
import { clamp01 } from '../../basics/clamp.ts'
import { skyBlend, stormLevel } from '../../game/sky/sky.ts'
import { moonFullness } from '../../game/sky/tide.ts'
import { world } from '../../world/current.ts'
import { LAMP_POOL_RADIUS_PX } from '../../world/scale.ts'
import { toRgba } from './colors.ts'
import { type CameraView, type Ctx, drawing, type Matrix } from './drawing.ts'
import { keep } from './keep.ts'
import { type LightSource, lampsInView, lampType } from './lamps.ts'
import { grownBox } from './shapes.ts'
import { deviceMatrix } from './view.ts'
import { paintVignette } from './weather/glass.ts'

type Lights = typeof lights

/** Paints the hole for one lamp, into the square of side 2r at the origin. */
export function paintPoolMask(ctx: Pick<Ctx, 'createRadialGradient' | 'fillStyle' | 'fillRect'>, { poolMask }: Lights, r: number) {
  const hole = ctx.createRadialGradient(r, r, 0, r, r, r)
  for (const [at, alpha] of poolMask.stops) hole.addColorStop(at, toRgba(poolMask.rgb, alpha))
  ctx.fillStyle = hole
  ctx.fillRect(0, 0, 2 * r, 2 * r)
}

/** Paints the warm light of one lamp, into the square of side 2r around the point. */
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

const sprites = keep(new Map<string, OffscreenCanvas>())

/** A picture of a lamp's hole, or of the warm light of one type of lamp. It's painted anew when the zoom changes. */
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

/** Lowers the colour's alpha by the share k. A colour without alpha stays the same. */
export function fadeRgba(color: string, k: number): string {
  const comma = color.lastIndexOf(',')
  const alpha = Number.parseFloat(color.slice(comma + 1))
  if (!color.startsWith('rgba') || comma < 0 || Number.isNaN(alpha)) return color
  return `${color.slice(0, comma + 1)}${(alpha * (1 - k)).toFixed(3)})`
}

/** Draws the lamps' pictures at whole px, since others take many times as long. */
function stampPools(ctx: Pick<Ctx, 'drawImage'>, { a, b, c, d, e, f }: Matrix, lamps: readonly LightSource[], kind?: 'hole') {
  const r = Math.max(1, Math.round(LAMP_POOL_RADIUS_PX * Math.hypot(a, b)))
  for (const { x, y, type = 'warm', reach = 1 } of lamps) {
    const far = Math.round(r * reach)
    ctx.drawImage(glowSprite(kind ?? type, r), Math.round(a * x + c * y + e) - far, Math.round(b * x + d * y + f) - far, 2 * far, 2 * far)
  }
}

/** The size of the dark layer's px in device px: about two CSS px, since such soft light needs no more. */
const grainOf = (dpr: number) => Math.max(1, Math.round(dpr)) / lights.poolMask.resolutionScale

/** The margin of the dark layer around the view, in its own px. It needn't be painted anew until the camera has passed it. */
const SPARE = 64

const darkness = keep({
  /** The dark layer, with the lamps' holes and warm light. */
  mask: undefined as OffscreenCanvas | undefined,
  /** Black, with the same holes. */
  holes: undefined as OffscreenCanvas | undefined,
  /** Names everything that both were made from, except their place. */
  key: '',
  /** The place of their corner, in device px from the world's origin. */
  left: 0,
  top: 0,
})

function sized(canvas: OffscreenCanvas | undefined, w: number, h: number): [OffscreenCanvas, OffscreenCanvasRenderingContext2D] {
  const fitting = canvas?.width === w && canvas.height === h ? canvas : new OffscreenCanvas(w, h)
  return [fitting, fitting.getContext('2d') as OffscreenCanvasRenderingContext2D]
}

function fillWhole(ctx: OffscreenCanvasRenderingContext2D, { width, height }: OffscreenCanvas, ink: string) {
  ctx.globalAlpha = 1
  ctx.globalCompositeOperation = 'copy'
  ctx.fillStyle = ink
  ctx.fillRect(0, 0, width, height)
}

function paintDarkness(night: string, shine: number, width: number, height: number, { view }: CameraView, m: readonly number[]) {
  const [a, b, c, d, e, f] = m
  const grain = grainOf(drawing.dpr)
  const w = Math.ceil(width / grain) + 2 * SPARE
  const h = Math.ceil(height / grain) + 2 * SPARE
  const [mask, ctx] = sized(darkness.mask, w, h)
  const [holes, holesCtx] = sized(darkness.holes, w, h)
  darkness.left = -e - SPARE * grain
  darkness.top = -f - SPARE * grain
  const lamps = lampsInView(grownBox(view, (SPARE * grain) / Math.hypot(a, b)))
  const matrix = { a: a / grain, b: b / grain, c: c / grain, d: d / grain, e: -darkness.left / grain, f: -darkness.top / grain }
  fillWhole(holesCtx, holes, '#000')
  holesCtx.globalAlpha = shine
  holesCtx.globalCompositeOperation = 'destination-out'
  stampPools(holesCtx, matrix, lamps, 'hole')
  fillWhole(ctx, mask, night)
  ctx.globalCompositeOperation = 'destination-in'
  ctx.drawImage(holes, 0, 0)
  // The warm light is drawn here, since adding it to the finished frame would take as long as the whole town by day.
  ctx.globalAlpha = shine
  ctx.globalCompositeOperation = 'lighter'
  stampPools(ctx, matrix, lamps)
  Object.assign(darkness, { mask, holes })
  panes.key = ''
}

const panes = keep({
  corners: undefined as OffscreenCanvas | undefined,
  glass: undefined as OffscreenCanvas | undefined,
  /** The part of the dark layer that the glass was made from, and the share of night in it. */
  key: '',
})

/** Cuts the view out of the dark layer, and darkens the screen's corners, except where lamps shine. */
function paintGlass(width: number, height: number, column: number, row: number, night: number): OffscreenCanvas {
  const grain = grainOf(drawing.dpr)
  // One px more, since the layer's px rarely begin exactly at the screen's edge.
  const w = Math.ceil(width / grain) + 1
  const h = Math.ceil(height / grain) + 1
  const [canvas, ctx] = sized(panes.glass, w, h)
  const key = `${column}|${row}|${night}`
  if (panes.glass === canvas && panes.key === key) return canvas
  let { corners } = panes
  if (corners?.width !== w || corners.height !== h) {
    corners = new OffscreenCanvas(w, h)
    paintVignette(corners.getContext('2d') as OffscreenCanvasRenderingContext2D, w, h, overlayTheme.palette.vignette)
  }
  ctx.globalCompositeOperation = 'copy'
  ctx.drawImage(darkness.holes!, -column, -row)
  ctx.globalCompositeOperation = 'destination-in'
  ctx.globalAlpha = night
  ctx.drawImage(corners, 0, 0)
  ctx.globalAlpha = 1
  ctx.globalCompositeOperation = 'source-over'
  ctx.drawImage(darkness.mask!, -column, -row)
  Object.assign(panes, { corners, glass: canvas, key })
  return canvas
}

/** The share of night in the sky, 0 to 1. It has as many steps as the palette, since each has the layer painted anew. */
function nightShare(): number {
  const { from, to, k, storm } = skyBlend()
  const night = (from === 'night' ? 1 - k : 0) + (to === 'night' ? k : 0)
  return Math.round(night * (1 - storm) * 64) / 64
}

/** The brightness of the lamps, 0 to 1. They come on at dusk and in a dark storm. */
export const lampShine = () => clamp01(Math.max(2 * nightShare(), Math.round((stormLevel() - 0.3) * 100) / 30))

/** Draws the night over the finished world. `width` and `height` are in CSS px. */
export function drawNightLightMask(width: number, height: number, view: CameraView, tint: string) {
  const ctx = drawing.currentContext
  const { dpr } = drawing
  const grain = grainOf(dpr)
  const share = nightShare()
  const shine = lampShine()
  const night = fadeRgba(tint, 0.34 * moonFullness() * share)
  const matrix = deviceMatrix(view)
  const [, , , , e, f] = matrix
  const key = `${night}|${shine}|${view.zoom}|${view.rotation}|${dpr}|${width}|${height}|${world.changes}`
  const moved = Math.max(Math.abs(e + darkness.left + SPARE * grain), Math.abs(f + darkness.top + SPARE * grain))
  if (darkness.key !== key || moved > SPARE * grain) paintDarkness(night, shine, width * dpr, height * dpr, view, matrix)
  darkness.key = key
  const left = e + darkness.left
  const top = f + darkness.top
  const column = Math.floor(-left / grain)
  const row = Math.floor(-top / grain)
  ctx.save()
  ctx.setTransform(grain, 0, 0, grain, left, top)
  // With smoothing this would take three times as long.
  ctx.imageSmoothingEnabled = false
  if (share > 0) ctx.drawImage(paintGlass(width * dpr, height * dpr, column, row, share), column, row)
  else ctx.drawImage(darkness.mask!, 0, 0)
  ctx.restore()
}
