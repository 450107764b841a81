// Draws the waves of the open sea. They have their places in the world, so that boats sail past them.
import { water } from '../../../assets/water.ts'
import type { Box } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { currentSwell, seaIntensity, seaPalette } from './seaPalette.ts'

/** A box among the waves, whose rows run along u and follow each other along v: its middle and half its size. */
const field = { u: 0, v: 0, halfU: 0, halfV: 0 }

/** Turns the context so that the box's middle is the origin and x runs along the rows. Restore it afterwards. */
export function turnToWaves(ctx: Ctx, { x0, y0, x1, y1 }: Box, ang: number, margin: number) {
  const x = (x0 + x1) / 2
  const y = (y0 + y1) / 2
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  field.u = x * c + y * s
  field.v = y * c - x * s
  field.halfU = ((x1 - x0) * Math.abs(c) + (y1 - y0) * Math.abs(s)) / 2 + margin
  field.halfV = ((x1 - x0) * Math.abs(s) + (y1 - y0) * Math.abs(c)) / 2 + margin
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(ang)
  return field
}

interface SwellBand {
  ang: number
  len: number
  amp: number
  speed: number
  /** The px between two points of a crest. */
  step: number
}

const main: SwellBand = { ang: 0, len: 0, amp: 0, speed: 0, step: 22 }
const cross: SwellBand = { ...main, step: 17.6 }

const CREST_WIDTH = 1.4

/** The crests in view, as rows of `count` heights that begin at `left`. */
const crests = { rows: 0, count: 0, left: 0, step: 0, row0: 0, first: 0, heights: new Float32Array(1024) }

/** Works out the crests, and turns the context to them. Restore it afterwards. */
function raiseCrests(ctx: Ctx, box: Box, t: number, { ang, len, amp, speed, step }: SwellBand) {
  const { u, v, halfU, halfV } = turnToWaves(ctx, box, ang, len)
  const first = Math.floor((u - halfU) / step)
  const count = Math.floor((2 * halfU) / step) + 2
  const travelled = t * speed
  // A row keeps its number while it travels, and so its shape.
  const row0 = Math.ceil((v - halfV + travelled) / len)
  const rows = Math.floor((v + halfV + travelled) / len) - row0 + 1
  if (crests.heights.length < rows * count) crests.heights = new Float32Array(rows * count)
  for (let row = row0, n = 0; row < row0 + rows; row++) {
    const y = row * len - travelled - v
    for (let i = first; i < first + count; i++, n++) {
      const along = i * step
      crests.heights[n] = y + amp * (Math.sin(0.0115 * along + 0.9 * t + 1.7 * row) + 0.34 * Math.sin(0.031 * along - 1.35 * t + 0.6 * row))
    }
  }
  Object.assign(crests, { rows, count, left: first * step - u, step, row0, first })
}

/** Fills a stripe `behind` px after every crest. On phones strokes take five times as long, and a single path is slower too. */
function fillStripes(ctx: Ctx, behind: number, width: number, ink: string, alpha: number) {
  const { rows, count, left, step, heights } = crests
  const upper = behind - width / 2
  const lower = behind + width / 2
  ctx.globalAlpha = Math.min(1, alpha)
  ctx.fillStyle = ink
  for (let from = 0; from < rows * count; from += count) {
    ctx.beginPath()
    for (let i = 0; i < count; i++) ctx.lineTo(left + i * step, heights[from + i] + upper)
    for (let i = count - 1; i >= 0; i--) ctx.lineTo(left + i * step, heights[from + i] + lower)
    ctx.fill()
  }
}

export function strokeWith(ctx: Ctx, ink: string, alpha: number, width: number) {
  ctx.globalAlpha = Math.min(1, alpha)
  ctx.strokeStyle = ink
  ctx.lineWidth = width
  ctx.stroke()
}

/** Draws the main waves, and smaller ones that cross them. */
export function paintSwell(ctx: Ctx, box: Box, t: number) {
  const { len, amp, speed, crest, sheen, trough, caps } = currentSwell()
  const { swellTurns, crossOffsetRad } = water.direction
  const force = seaIntensity()
  const inks = seaPalette()

  main.ang = swellTurns * 2 * Math.PI
  main.len = len
  main.amp = amp * force
  main.speed = speed
  raiseCrests(ctx, box, t, main)
  fillStripes(ctx, 0.44 * len, 0.3 * len, inks.trough, trough)
  fillStripes(ctx, 0, 0.17 * len, inks.sheen, sheen * force)
  fillStripes(ctx, 0, CREST_WIDTH, inks.crest, crest * force)
  if (caps * force > 0.01) paintWhitecaps(ctx, t, inks.cap, caps * force)
  ctx.restore()

  // The smaller waves have no troughs and sheen: these would change the colour by 3 of 255 steps, but double the time.
  cross.ang = main.ang + crossOffsetRad
  cross.len = 0.56 * len
  cross.amp = 0.45 * main.amp
  cross.speed = 0.62 * speed
  raiseCrests(ctx, box, 1.21 * t, cross)
  fillStripes(ctx, 0, CREST_WIDTH, inks.crest, 0.5 * crest * force)
  ctx.restore()
}

function paintWhitecaps(ctx: Ctx, t: number, ink: string, alpha: number) {
  const { rows, count, left, step, row0, first, heights } = crests
  ctx.lineCap = 'round'
  for (let row = 0; row < rows; row++) {
    ctx.beginPath()
    for (let i = Math.abs(first % 2); i < count; i += 2) {
      const seed = 37.1 * (row0 + row) + 3.65 * (first + i)
      const phase = (0.85 * t + hash01(seed)) % 1
      if (phase > 0.5) continue
      const reach = (5 + 9 * hash01(3.7 * seed)) * Math.sin(2 * Math.PI * phase)
      if (reach < 1.2) continue
      const x = left + i * step
      const y = heights[row * count + i]
      ctx.moveTo(x - reach, y)
      ctx.lineTo(x + reach, y + 1.2)
    }
    strokeWith(ctx, ink, alpha, 2.4)
  }
}

const SHEEN_GAP = 150
const SHEEN_STEP = 44
const SHEEN_DASH = [250, 470]

/** Draws long glossy streaks that drift over the swell. */
export function paintSheenBands(ctx: Ctx, box: Box, t: number) {
  const inks = seaPalette()
  const force = seaIntensity()
  const { u, v, halfU, halfV } = turnToWaves(ctx, box, -0.16, SHEEN_GAP)
  const first = Math.floor((u - halfU) / SHEEN_STEP) * SHEEN_STEP
  const drift = 22 * Math.sin(0.05 * t)
  ctx.lineCap = 'round'
  ctx.setLineDash(SHEEN_DASH)
  ctx.lineDashOffset = (first - 8 * t) % (SHEEN_DASH[0] + SHEEN_DASH[1])
  ctx.beginPath()
  for (let row = Math.ceil((v - halfV) / SHEEN_GAP); row * SHEEN_GAP <= v + halfV; row++) {
    for (let along = first; along <= u + halfU + SHEEN_STEP; along += SHEEN_STEP) {
      const y = row * SHEEN_GAP - v + drift + 15 * Math.sin(0.0034 * along + 2.1 * row + 0.11 * t)
      if (along === first) ctx.moveTo(along - u, y)
      else ctx.lineTo(along - u, y)
    }
  }
  strokeWith(ctx, inks.sheen, 0.045 * force, 11)
  strokeWith(ctx, inks.crest, 0.032 * force, 2.6)
  ctx.restore()
}
