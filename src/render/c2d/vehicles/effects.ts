// Draws the effects around a vehicle, such as its wake, shadow and headlights. The parameters come from `renderLook.ts`.
import { clamp } from '../../../basics/clamp.ts'
import type { RunVehicle } from '../../../game/data/vehicles.ts'
import type { PlayerBody } from '../../../game/state.ts'
import type { Ctx } from '../drawing.ts'
import { renderLook } from '../renderLook.ts'
import { shadowEastward } from '../shadows.ts'
import { fillDisc } from '../shapes.ts'

type Effects = typeof renderLook.vehicle
export type EffectOf<Id extends keyof Effects> = Effects[Id]['params']
export type Moving = Pick<PlayerBody, 'x' | 'y' | 'a' | 'speed' | 'av'>
/** `w` is the length along the heading, `h` the width. */
export type Size = Pick<RunVehicle, 'w' | 'h'>

const ink = (rgb: string, alpha: number) => `rgba(${rgb},${alpha.toFixed(3)})`

/** Draws the air that whirls around a turning car. */
export function paintTurnWind(ctx: Ctx, body: Moving, size: Size, clockMs: number, p: EffectOf<'turnWind'>, lift = 0) {
  const rate = Math.abs(body.av ?? 0)
  if (rate < p.minRate) return
  const side = Math.sign(body.av ?? 0)
  const force = Math.min(1, (rate - p.minRate) / p.rampRate)
  const radius = Math.max(size.w, size.h) * p.radiusK + p.radiusPad
  const sweep = (p.span + force * p.spanK) * side
  ctx.save()
  ctx.translate(body.x, body.y - lift)
  ctx.lineCap = 'round'
  ctx.lineWidth = p.width
  ctx.strokeStyle = ink(p.color, p.alpha + force * p.alphaK)
  for (let i = 0; i < p.arcs; i++) {
    const start = body.a + side * (0.5 + 0.7 * i + clockMs * p.drift)
    ctx.beginPath()
    ctx.arc(0, 0, radius + i * p.arcGap, start, start + sweep, side < 0)
    ctx.stroke()
  }
  ctx.restore()
}

/** Draws the foam behind a boat: a wedge that thins out, and the churned water at the stern. */
export function paintWake(ctx: Ctx, body: Moving, { w, h }: Size, clockMs: number, p: EffectOf<'wake'>) {
  const pace = Math.min(1, (body.speed || 0) / p.refSpeed)
  if (pace < p.minSpeed) return
  const stern = -w / 2
  const end = stern - p.length - pace * p.lengthK
  const spread = h * (p.spread + pace * p.spreadK)
  ctx.save()
  ctx.translate(body.x, body.y)
  ctx.rotate(body.a)
  const foam = ctx.createLinearGradient(stern, 0, end, 0)
  foam.addColorStop(0, ink(p.color, p.alpha + pace * p.alphaK))
  foam.addColorStop(1, ink(p.color, 0))
  ctx.fillStyle = foam
  ctx.beginPath()
  ctx.moveTo(stern, -p.mouth * h)
  ctx.lineTo(end, -spread)
  ctx.lineTo(end, spread)
  ctx.lineTo(stern, p.mouth * h)
  ctx.fill()
  ctx.fillStyle = ink(p.color, p.churnAlpha + pace * p.churnAlphaK)
  const drift = clockMs * p.churnRate
  for (let i = 0; i < p.churn; i++) {
    const astern = p.churnLead + i * p.churnGap + (drift % p.churnGap)
    fillDisc(ctx, stern - astern, Math.sin(drift + i * p.churnPhase) * h * p.churnSpread, p.churnR - i * p.churnTaper)
  }
  ctx.restore()
}

/** Draws the vehicle's shadow. On a raised road it's farther away and fainter. */
export function paintVehicleShadow(
  ctx: Ctx,
  body: Moving,
  size: Size,
  p: EffectOf<'shadow'>,
  lift: number,
  traceSilhouette: (ctx: Ctx, size: Size) => void,
) {
  ctx.save()
  ctx.translate(body.x + shadowEastward() * (p.offX + lift * p.liftX), body.y + p.offY + lift * p.liftY)
  ctx.rotate(body.a)
  ctx.fillStyle = ink(p.color, Math.max(0, p.alpha - lift * p.liftFade))
  traceSilhouette(ctx, size)
  ctx.fill()
  ctx.restore()
}

/** Draws the headlights. The context has to be centred on the vehicle and turned to its heading. */
export function paintHeadlights(ctx: Ctx, halfLength: number, halfWidth: number, p: EffectOf<'headlights'>) {
  const far = halfLength + p.beam
  const farHalf = (Math.tan(p.spread) * p.beam) / 2
  const side = p.apart * halfWidth
  const beam = ctx.createLinearGradient(halfLength, 0, far, 0)
  beam.addColorStop(0, ink(p.color, p.alpha))
  beam.addColorStop(1, ink(p.color, 0))
  ctx.fillStyle = beam
  for (let lamp = -1; lamp <= 1; lamp += 2) {
    ctx.beginPath()
    ctx.moveTo(halfLength - 1, lamp * side)
    ctx.lineTo(far, lamp * side - farHalf)
    ctx.lineTo(far, lamp * side + farHalf)
    ctx.fill()
  }
  ctx.fillStyle = ink(p.color, p.lampAlpha)
  fillDisc(ctx, halfLength - 1, -side, p.lampR)
  fillDisc(ctx, halfLength - 1, side, p.lampR)
  ctx.fillStyle = ink(p.tailColor, p.tailAlpha)
  fillDisc(ctx, 1 - halfLength, -side, 0.85 * p.lampR)
  fillDisc(ctx, 1 - halfLength, side, 0.85 * p.lampR)
}

/** Draws the lights of traffic and boats, which are all the same. */
export function drawVehicleHeadlights(ctx: Ctx, halfLength: number, halfWidth: number, p = renderLook.vehicle.headlights.params) {
  paintHeadlights(ctx, halfLength, halfWidth, p)
}

/** Draws streaks at the edge of the screen, at other places in every frame. */
export function paintSpeedLines(
  ctx: Ctx,
  screenWidth: number,
  screenHeight: number,
  p: EffectOf<'speedLines'>,
  speed = Number.POSITIVE_INFINITY,
  random = Math.random,
) {
  if (!(speed > p.minSpeed)) return
  const left = p.edge === 'left'
  const edge = left ? p.margin : screenWidth - p.margin
  ctx.strokeStyle = ink(p.color, p.alpha)
  ctx.lineWidth = p.width
  ctx.beginPath()
  for (let i = 0; i < p.count; i++) {
    const y = random() * screenHeight
    const length = p.length + random() * p.lengthSpread
    ctx.moveTo(left ? edge + length : edge - length, y)
    ctx.lineTo(edge, y)
  }
  ctx.stroke()
}

/** Changes the context for a hull, so that it leans into a turn and moves with the swell. */
export function applyHeel(ctx: Ctx, body: Moving, { h }: Size, clockMs: number, p: EffectOf<'heel'>) {
  const lean = clamp((body.av ?? 0) / p.maxRate, -1, 1)
  const swell = Math.sin(clockMs * p.swellRate + (body.x + body.y) * p.swellSpace)
  ctx.translate(0, lean * h * p.shift + swell * p.swellShift)
  ctx.scale(1, 1 - Math.abs(lean) * p.squash + swell * p.swellSquash)
}
