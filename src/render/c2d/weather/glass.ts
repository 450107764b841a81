// Things that cover the player's view: dark corners by night, and gulls across the whole screen.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { state } from '../../../game/state.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { hash01 } from '../hash.ts'

type Painter = Pick<Ctx, 'createRadialGradient' | 'fillStyle' | 'fillRect'>

export function paintVignette(ctx: Painter, width: number, height: number, { inner, outer }: typeof overlayTheme.palette.vignette) {
  const shade = ctx.createRadialGradient(width / 2, height / 2, 0.15 * height, width / 2, height / 2, 0.8 * height)
  shade.addColorStop(0, inner)
  shade.addColorStop(1, outer)
  ctx.fillStyle = shade
  ctx.fillRect(0, 0, width, height)
}

/** Draws a flock that flies off to the upper right. `remaining` is the time in seconds until it's gone. */
export function paintGullBlind(
  ctx: Ctx,
  width: number,
  height: number,
  clockMs: number,
  p: typeof overlayTheme.weather.gullBlind,
  remaining: number,
) {
  if (!(remaining > 0)) return
  const blind = Math.min(1, remaining / p.duration)
  ctx.globalAlpha = p.shadowAlpha * blind
  ctx.fillStyle = `rgb(${p.shadowRgb})`
  ctx.fillRect(0, 0, width, height)
  ctx.globalAlpha = p.wingAlphaBase + p.wingAlphaRange * blind
  ctx.strokeStyle = `rgb(${p.wingRgb})`
  ctx.lineCap = 'round'
  const gulls = p.countBase + Math.round(p.countRange * blind)
  for (let i = 0; i < gulls; i++) {
    const a = hash01(12.9898 * i + 1.7)
    const b = hash01(78.233 * i + 4.1)
    const way = 1 - blind + 0.6 * a
    const x = (1.3 * a - 0.15 + 0.7 * way) * width
    const y = (1.3 * b - 0.2 - 0.45 * way) * height
    const span = p.sizeBase + p.sizeRange * b
    const tips = y + Math.sin(clockMs * p.flapSpeed + 1.7 * i) * span * p.flapScale
    ctx.lineWidth = p.lineWidthBase + p.lineWidthRange * a
    ctx.beginPath()
    ctx.moveTo(x - span, tips)
    ctx.quadraticCurveTo(x - 0.42 * span, tips - 0.34 * span, x, y)
    ctx.quadraticCurveTo(x + 0.42 * span, tips - 0.34 * span, x + span, tips)
    ctx.stroke()
  }
  ctx.lineCap = 'butt'
  ctx.globalAlpha = 1
}

export function drawGullBlind(width: number, height: number) {
  paintGullBlind(drawing.currentContext, width, height, drawing.renderClockMs, overlayTheme.weather.gullBlind, state.gullBlind)
}
