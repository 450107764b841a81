// Waves lie in the world, not on the screen: who sails along sees them pass.
import { water } from '../../../assets/water.ts'
import type { Box } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { currentSwell, type SeaPalette, seaIntensity, seaPalette } from './seaPalette.ts'

/** Where the middle of a box lies among rows of waves that run along u and follow each other along v. */
const rows = { u: 0, v: 0, half: 0 }

/** Turns the context so that the box's middle is the origin and x runs along the rows. Restore it afterwards. */
export function turnToWaves(ctx: Ctx, { x0, y0, x1, y1 }: Box, ang: number, margin: number) {
  const x = (x0 + x1) / 2
  const y = (y0 + y1) / 2
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  rows.u = x * c + y * s
  rows.v = y * c - x * s
  rows.half = Math.hypot(x1 - x0, y1 - y0) / 2 + margin
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(ang)
  return rows
}

interface SwellBand {
  ang: number
  len: number
  amp: number
  speed: number
  crest: number
  sheen: number
  trough: number
  caps: number
  /** Px between two points of a crest. */
  step: number
}

const heights = new Float32Array(256)

/** What is fainter changes the water's colour by three steps of 255 at most, which nobody sees, and costs as much as the rest. */
const FAINTEST = 0.03

function paintSwellBand(ctx: Ctx, box: Box, t: number, band: SwellBand, inks: SeaPalette) {
  const { len, amp, speed, caps } = band
  const { u, v, half } = turnToWaves(ctx, box, band.ang, len)
  const step = Math.max(12, band.step, (2 * half) / 254)
  const first = Math.floor((u - half) / step)
  const count = Math.floor((2 * half) / step) + 2
  const left = first * step - u
  const travelled = t * speed
  ctx.lineCap = 'butt'
  ctx.lineJoin = 'miter'

  // A row keeps its number, and with it its shape, for as long as it travels.
  for (let row = Math.ceil((v - half + travelled) / len); row * len <= v + half + travelled; row++) {
    const y = row * len - travelled - v
    for (let i = 0; i < count; i++) {
      const along = (first + i) * step
      heights[i] = y + amp * (Math.sin(0.0115 * along + 0.9 * t + 1.7 * row) + 0.42 * Math.sin(0.031 * along - 1.35 * t + 0.6 * row))
    }
    if (band.trough > FAINTEST) {
      traceCrest(ctx, left, step, count, 0.44 * len)
      strokeWith(ctx, inks.trough, band.trough, 0.3 * len)
    }
    traceCrest(ctx, left, step, count, 0)
    if (band.sheen > FAINTEST) strokeWith(ctx, inks.sheen, band.sheen, 0.17 * len)
    strokeWith(ctx, inks.crest, band.crest, 1.4)
    if (caps > 0.01) paintWhitecaps(ctx, t, row, first, left, step, count, inks.cap, caps)
  }
  ctx.restore()
}

function traceCrest(ctx: Ctx, left: number, step: number, count: number, behind: number) {
  ctx.beginPath()
  ctx.moveTo(left, heights[0] + behind)
  for (let i = 1; i < count - 1; i++) {
    ctx.quadraticCurveTo(left + i * step, heights[i] + behind, left + (i + 0.5) * step, (heights[i] + heights[i + 1]) / 2 + behind)
  }
}

/** Draws the context's path. */
export function strokeWith(ctx: Ctx, ink: string, alpha: number, width: number) {
  ctx.globalAlpha = Math.min(1, alpha)
  ctx.strokeStyle = ink
  ctx.lineWidth = width
  ctx.stroke()
}

function paintWhitecaps(
  ctx: Ctx,
  t: number,
  row: number,
  first: number,
  left: number,
  step: number,
  count: number,
  ink: string,
  alpha: number,
) {
  ctx.lineCap = 'round'
  ctx.beginPath()
  for (let i = 0; i < count; i++) {
    const seed = 37.1 * row + 7.3 * (first + i)
    const phase = (0.85 * t + hash01(seed)) % 1
    if (phase > 0.5) continue
    const reach = (5 + 9 * hash01(3.7 * seed)) * Math.sin(2 * Math.PI * phase)
    if (reach < 1.2) continue
    const x = left + i * step
    ctx.moveTo(x - reach, heights[i])
    ctx.lineTo(x + reach, heights[i] + 1.2)
  }
  strokeWith(ctx, ink, alpha, 2.4)
  ctx.lineCap = 'butt'
}

const main: SwellBand = { ang: 0, len: 0, amp: 0, speed: 0, crest: 0, sheen: 0, trough: 0, caps: 0, step: 44 }
const cross: SwellBand = { ...main, step: 35.2 }

/** Two fields of waves that cross. */
export function paintSwell(ctx: Ctx, box: Box, t: number) {
  const { len, amp, speed, crest, sheen, trough, caps } = currentSwell()
  const { swellTurns, crossOffsetRad } = water.direction
  const force = seaIntensity()
  const inks = seaPalette()

  main.ang = swellTurns * 2 * Math.PI
  main.len = len
  main.amp = amp * force
  main.speed = speed
  main.crest = crest * force
  main.sheen = sheen * force
  main.trough = trough
  main.caps = caps * force
  paintSwellBand(ctx, box, t, main, inks)

  cross.ang = main.ang + crossOffsetRad
  cross.len = 0.56 * len
  cross.amp = 0.45 * main.amp
  cross.speed = 0.62 * speed
  cross.crest = 0.5 * main.crest
  cross.sheen = 0.5 * main.sheen
  cross.trough = 0.35 * trough
  paintSwellBand(ctx, box, 1.21 * t, cross, inks)
}

const SHEEN_GAP = 150
const SHEEN_STEP = 44
const SHEEN_DASH = [250, 470]

/** Long glossy streaks that drift over the swell. */
export function paintSheenBands(ctx: Ctx, box: Box, t: number) {
  const inks = seaPalette()
  const force = seaIntensity()
  const { u, v, half } = turnToWaves(ctx, box, -0.16, SHEEN_GAP)
  const first = Math.floor((u - half) / SHEEN_STEP) * SHEEN_STEP
  const drift = 22 * Math.sin(0.05 * t)
  ctx.lineCap = 'round'
  ctx.setLineDash(SHEEN_DASH)
  ctx.lineDashOffset = (first - 8 * t) % (SHEEN_DASH[0] + SHEEN_DASH[1])
  for (let row = Math.ceil((v - half) / SHEEN_GAP); row * SHEEN_GAP <= v + half; row++) {
    ctx.beginPath()
    for (let along = first; along <= u + half + SHEEN_STEP; along += SHEEN_STEP) {
      ctx.lineTo(along - u, row * SHEEN_GAP - v + drift + 15 * Math.sin(0.0034 * along + 2.1 * row + 0.11 * t))
    }
    strokeWith(ctx, inks.sheen, 0.045 * force, 11)
    strokeWith(ctx, inks.crest, 0.032 * force, 2.6)
  }
  ctx.restore()
}
