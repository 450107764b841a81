// Draws the tide's level, an arrow that tells whether it rises, and the moon, which decides how high it rises.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { moonFullness, moonPhase } from '../../../game/sky/tide.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { fillRoundRect, traceRoundRect } from '../labels.ts'
import { fillDisc } from '../shapes.ts'

const inks = overlayTheme.palette.tide
const WIDTH = 6
const HEIGHT = 20

/** Draws the gauge with its top left corner at the point. */
export function drawTideGauge(x: number, y: number, level: number) {
  const ctx = drawing.currentContext
  const water = Math.max(1.5, HEIGHT * level)
  ctx.save()
  ctx.fillStyle = inks.sand
  fillRoundRect(ctx, x, y, WIDTH, HEIGHT, 3)
  ctx.clip()
  ctx.fillStyle = inks.water
  ctx.fillRect(x, y + HEIGHT - water, WIDTH, water)
  ctx.fillStyle = inks.waterline
  ctx.fillRect(x, y + HEIGHT - water, WIDTH, 1.2)
  ctx.restore()
  traceRoundRect(ctx, x + 0.5, y + 0.5, WIDTH - 1, HEIGHT - 1, 2.5)
  ctx.strokeStyle = inks.ticks
  ctx.lineWidth = 1
  ctx.stroke()
}

/** Draws the moon. A waxing one is lit on its right. */
export function drawMoonIcon(ctx: Ctx, x: number, y: number, r: number) {
  const full = moonFullness()
  ctx.fillStyle = inks.moonDark
  fillDisc(ctx, x, y, r)
  if (full <= 0.02) return
  ctx.fillStyle = inks.moonLit
  if (full > 0.97) return fillDisc(ctx, x, y, r)
  const waning = moonPhase() >= 0.5
  const gibbous = full > 0.5
  ctx.beginPath()
  ctx.arc(x, y, r, -Math.PI / 2, Math.PI / 2, waning)
  // The shadow's edge leads back to the top. On a gibbous moon it lies beyond the middle, on a crescent before it.
  ctx.ellipse(x, y, r * Math.abs(1 - 2 * full), r, 0, Math.PI / 2, -Math.PI / 2, gibbous === waning)
  ctx.fill()
}

/** Draws a triangle that stands on the text's baseline `y`. */
export function drawTideArrow(ctx: Ctx, x: number, y: number, rising: boolean) {
  const [tip, base] = rising ? [y - 6, y - 0.5] : [y - 0.5, y - 6]
  ctx.beginPath()
  ctx.moveTo(x + 3.5, tip)
  ctx.lineTo(x + 7, base)
  ctx.lineTo(x, base)
  ctx.fill()
}
