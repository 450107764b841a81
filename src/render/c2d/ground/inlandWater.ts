// Draws inland waters. Ponds and creeks shimmer quietly; the baths have wavelets, glints and rings around the swimmers.
import { water } from '../../../assets/water.ts'
import { pedestrians } from '../../../game/figures.ts'
import type { Box } from '../../../world/tileTypes.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { blendWeatherPalette } from '../palettes.ts'
import { pointInBox, strokePath } from '../shapes.ts'
import { paintRipples, ring } from './ripples.ts'
import { seaIntensity, seaPalette } from './seaPalette.ts'
import { strokeWith, turnToWaves } from './swell.ts'
import type { Outline } from './waterBodies.ts'

function fillWater(ctx: Ctx, { path, aabb }: Outline) {
  const { waterTop, waterBot } = blendWeatherPalette()
  const depth = ctx.createLinearGradient(0, aabb.y0, 0, aabb.y1)
  depth.addColorStop(0, waterTop)
  depth.addColorStop(1, waterBot)
  ctx.fillStyle = depth
  ctx.fill(path)
}

const shown: Box = { x0: 0, y0: 0, x1: 0, y1: 0 }

function shownPart({ aabb }: Outline, view: ViewRect): Box {
  shown.x0 = Math.max(aabb.x0, view.x0)
  shown.y0 = Math.max(aabb.y0, view.y0)
  shown.x1 = Math.min(aabb.x1, view.x1)
  shown.y1 = Math.min(aabb.y1, view.y1)
  return shown
}

export function paintInlandWater(body: Outline, view: ViewRect, t: number, index: number) {
  const ctx = drawing.currentContext
  const { shimmer, bank } = water.inland
  const { rowGap, sampleStep, amplitude, xFrequency, yFrequency } = shimmer
  fillWater(ctx, body)

  const { x0, y0, x1, y1 } = shownPart(body, view)
  const phase = shimmer.timeScale * t * 1000
  ctx.save()
  ctx.clip(body.path)
  ctx.strokeStyle = shimmer.color
  ctx.lineWidth = shimmer.lineWidth
  ctx.beginPath()
  // Rows and points lie at fixed places in the world, so that the water doesn't move with the camera.
  for (let y = Math.ceil(y0 / rowGap) * rowGap; y < y1; y += rowGap) {
    const first = Math.floor(x0 / sampleStep) * sampleStep
    for (let x = first; x < x1 + sampleStep; x += sampleStep) {
      const waved = y + amplitude * Math.sin(phase + xFrequency * x + yFrequency * y)
      if (x === first) ctx.moveTo(x, waved)
      else ctx.lineTo(x, waved)
    }
  }
  ctx.stroke()
  paintRipples(view, index)
  ctx.restore()

  strokePath(ctx, body.path, bank.color, bank.lineWidth)
}

export function paintBalneario(body: Outline, view: ViewRect, t: number, index: number) {
  const box = shownPart(body, view)
  if (box.x0 >= box.x1 || box.y0 >= box.y1) return
  const ctx = drawing.currentContext
  const inks = seaPalette()
  fillWater(ctx, body)
  ctx.save()
  ctx.clip(body.path)
  paintWavelets(ctx, box, t)
  paintGlints(ctx, box, t)
  paintRipples(view, index)
  paintSwimmerRings(ctx, view, t)
  edge(ctx, body, inks.crest, 0.16, 9)
  ctx.restore()
  edge(ctx, body, inks.cap, 0.42 + 0.08 * Math.sin(1.3 * t), 1.3)
  ctx.globalAlpha = 1
}

function edge(ctx: Ctx, { path }: Outline, ink: string, alpha: number, width: number) {
  ctx.globalAlpha = alpha
  strokePath(ctx, path, ink, width)
}

const wavelets = [
  { ang: 0.36, spacing: 17, amplitude: 1.15, speed: 6.5, alpha: 0.115 },
  { ang: -0.92, spacing: 12, amplitude: 0.8, speed: -4.5, alpha: 0.075 },
]
const WAVELET_STEP = 15

function paintWavelets(ctx: Ctx, box: Box, t: number) {
  for (const { ang, spacing, amplitude, speed, alpha } of wavelets) {
    const { u, v, halfU, halfV } = turnToWaves(ctx, box, ang, 20)
    const travelled = t * speed
    const first = Math.floor((u - halfU) / WAVELET_STEP) * WAVELET_STEP
    ctx.beginPath()
    for (let row = Math.ceil((v - halfV + travelled) / spacing); row * spacing <= v + halfV + travelled; row++) {
      for (let along = first; along <= u + halfU; along += WAVELET_STEP) {
        const y = row * spacing - travelled - v + amplitude * Math.sin(0.085 * along + 1.6 * t + 0.9 * row)
        if (along === first) ctx.moveTo(along - u, y)
        else ctx.lineTo(along - u, y)
      }
    }
    strokeWith(ctx, seaPalette().crest, alpha * seaIntensity(), 1.1)
    ctx.restore()
  }
}

const GLINT_CELL = 26

function paintGlints(ctx: Ctx, { x0, y0, x1, y1 }: Box, t: number) {
  ctx.beginPath()
  for (let i = Math.floor(x0 / GLINT_CELL); i <= Math.ceil(x1 / GLINT_CELL); i++) {
    for (let j = Math.floor(y0 / GLINT_CELL); j <= Math.ceil(y1 / GLINT_CELL); j++) {
      const seed = 31.7 * i + 17.3 * j
      const bright = Math.sin(0.7 * t + 2 * Math.PI * hash01(seed))
      if (bright < 0.12) continue
      const x = (i + 0.2 + 0.6 * hash01(1.7 * seed)) * GLINT_CELL
      const y = (j + 0.2 + 0.6 * hash01(2.9 * seed)) * GLINT_CELL
      const ang = 2 * Math.PI * hash01(5.3 * seed)
      const reach = (5 + 7 * hash01(7.1 * seed)) * bright
      const dx = reach * Math.cos(ang)
      const dy = reach * Math.sin(ang)
      ctx.moveTo(x - dx, y - dy)
      ctx.quadraticCurveTo(x - 0.45 * dy, y + 0.45 * dx, x + dx, y + dy)
    }
  }
  strokeWith(ctx, seaPalette().cap, 0.1, 1.3)
}

function paintSwimmerRings(ctx: Ctx, view: ViewRect, t: number) {
  const { crest } = seaPalette()
  for (const { moves, x, y, ph } of pedestrians) {
    if (moves !== 'swim' || !pointInBox(x, y, view, 20)) continue
    const stroke = Math.sin(2.2 * t + ph)
    ring(ctx, x, y + 1, 3.6 + 1.1 * stroke, crest, 0.24 * (0.6 + 0.4 * stroke), 1)
    ring(ctx, x, y + 1, 6.8 + 1.1 * stroke, crest, 0.13 * (0.6 + 0.4 * stroke), 1)
  }
}
