// Draws sandbanks. As the tide falls, a pale patch under the surface becomes dry sand with ripple marks.
import { type CrossingThing, SHOAL_FORM, shoalExposed, shoalExposure, shoalRadius } from '../../../game/crossing/hazards.ts'
import { toRgba } from '../colors.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { blendWeatherPalette, materials } from '../palettes.ts'
import { fillDisc, pointInBox } from '../shapes.ts'

const inks = materials.estero.banco
const BLOB_POINTS = 18

export const sandbankInView = (thing: CrossingThing, view: ViewRect) => shoalExposed(thing) && pointInBox(thing.x, thing.y, view, 90)

/** Traces an uneven round. The same phase always gives the same outline. */
function traceBlob(ctx: Ctx, ph: number, radius: number, wobble: number, dx = 0, dy = 0) {
  const corner = (i: number) => {
    const angle = (2 * Math.PI * i) / BLOB_POINTS
    const r = radius * (1 - wobble + 2 * wobble * hash01(7.31 * ph + 2.77 * (i % BLOB_POINTS)))
    return [dx + SHOAL_FORM.along * Math.cos(angle) * r, dy + SHOAL_FORM.across * Math.sin(angle) * r]
  }
  let [x, y] = corner(BLOB_POINTS - 1)
  ctx.beginPath()
  for (let i = 0; i <= BLOB_POINTS; i++) {
    const [nextX, nextY] = corner(i)
    if (i) ctx.quadraticCurveTo(x, y, (x + nextX) / 2, (y + nextY) / 2)
    else ctx.moveTo((x + nextX) / 2, (y + nextY) / 2)
    x = nextX
    y = nextY
  }
  ctx.closePath()
}

export function drawSandbank(bank: CrossingThing, t: number) {
  if (bank.kind !== 'banco') return
  const ctx = drawing.currentContext
  const { sand } = blendWeatherPalette()
  const { ph } = bank
  const exposure = shoalExposure(bank)
  const radius = shoalRadius(bank)
  const dry = radius * (0.16 + 0.64 * exposure)

  ctx.save()
  ctx.translate(bank.x, bank.y)
  ctx.rotate(bank.a)
  ctx.fillStyle = inks.shadow
  traceBlob(ctx, ph, radius, 0.1, 3, 5)
  ctx.fill()

  ctx.globalAlpha = 0.55 + 0.45 * Math.min(1, 3 * exposure)
  traceBlob(ctx, ph, radius, 0.1)
  for (const ink of [sand, inks.wet]) {
    ctx.fillStyle = ink
    ctx.fill()
  }
  strokeIn(ctx, inks.waterline, exposure)
  if (dry > 3) {
    traceBlob(ctx, ph, dry, 0.14)
    for (const ink of [sand, inks.foam]) {
      ctx.fillStyle = ink
      ctx.fill()
    }
    traceRippleMarks(ctx, ph, dry)
    strokeIn(ctx, inks.ripples, exposure)
  }
  ctx.globalAlpha = 1
  if (bank.aground) paintAground(ctx, ph, radius, t)
  ctx.restore()
}

function strokeIn(ctx: Ctx, { rgb, alphaBase, alphaRange, width }: typeof inks.waterline, strength: number) {
  ctx.strokeStyle = toRgba(rgb, alphaBase + alphaRange * strength)
  ctx.lineWidth = width
  ctx.stroke()
}

function traceRippleMarks(ctx: Ctx, ph: number, radius: number) {
  const { count, jitter, curveJitter } = inks.ripples
  ctx.beginPath()
  for (let i = 0; i < count; i++) {
    const across = (i + 1) / (count + 1) - 0.5
    const y = across * 1.1 * radius
    const half = 0.96 * radius * Math.sqrt(1 - 4 * across * across)
    const bend = (hash01(3.7 * ph + i) - 0.5) * jitter
    ctx.moveTo(-half, y + bend)
    ctx.quadraticCurveTo(0, y + bend * curveJitter, half, y + bend)
  }
}

/** Paints the water that splashes around a boat stuck on the bank. */
function paintAground(ctx: Ctx, ph: number, radius: number, t: number) {
  const pulse = 0.5 + 0.5 * Math.sin(6 * t + ph)
  traceBlob(ctx, ph, radius * (inks.aground.radiusBase + inks.aground.radiusRange * pulse), 0.16)
  strokeIn(ctx, inks.aground, pulse)
  ctx.fillStyle = inks.dry
  for (let i = 0; i < 5; i++) {
    const angle = ph + 1.27 * i + 0.8 * t
    const away = radius * (0.9 + 0.3 * hash01(ph + 5.1 * i))
    fillDisc(ctx, 1.2 * Math.cos(angle) * away, 0.8 * Math.sin(angle) * away, 1.3)
  }
}
