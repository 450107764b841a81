// Rain on the screen: streaks that fall, and drops that burst and run down.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { clamp } from '../../../basics/clamp.ts'
import { worldTuning } from '../../../game/data/worldTuning.ts'
import { state } from '../../../game/state.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { hash01 } from '../hash.ts'

const { rain, splash } = overlayTheme.weather

/** How far the streaks have fallen, in px. It's added up, since they fall faster while a storm builds up. */
const fallen = { x: 0, y: 0, t: 0 }

function fall(t: number, xSpeed: number, ySpeed: number) {
  const dt = clamp(t - fallen.t, 0, 0.1)
  fallen.t = t
  fallen.x += dt * xSpeed
  fallen.y += dt * ySpeed
}

const drizzleToDownpour = (intensity: number) => clamp(intensity || 1, 0.1, 2)

export function paintRainStreaks(ctx: Ctx, width: number, height: number, t: number, p: typeof rain & { alphaCap: number }, intensity = 1) {
  const force = drizzleToDownpour(intensity)
  fall(t, p.xSpeedBase + p.xSpeedPerIntensity * force, p.ySpeedBase + p.ySpeedPerIntensity * force)
  const drops = Math.round(p.dropsPerIntensity * force)
  const length = p.lengthBase + p.lengthPerIntensity * force
  ctx.globalAlpha = Math.min(p.alphaCap, p.alphaBase + p.alphaPerIntensity * force)
  ctx.strokeStyle = `rgb(${p.rgb})`
  ctx.lineWidth = force > p.thickAt ? p.thickWidth : p.thinWidth
  ctx.lineCap = 'butt'
  for (let i = 0; i < drops; i++) {
    // Each streak falls along its own slant, down and to the left.
    const x = width - ((p.xStride * i + fallen.x) % width)
    const y = (p.yStride * i + fallen.y) % height
    // Streaks are drawn one by one, since one path of all, as large as the screen, takes longer.
    ctx.beginPath()
    ctx.moveTo(x, y)
    ctx.lineTo(x - p.slant * length, y + length)
    ctx.stroke()
  }
  ctx.globalAlpha = 1
}

const streaks = { ...rain, alphaCap: worldTuning.day.rainCapAlpha }

export function drawRain(width: number, height: number, t: number, k = 1) {
  paintRainStreaks(drawing.currentContext, width, height, t, streaks, (state.weatherIntensity || 1) * k)
}

/** Draws drops on the glass. Each keeps its place, swells, slides down and fades. */
export function paintRainSplashes(ctx: Ctx, width: number, height: number, t: number, p: typeof splash, intensity = 1) {
  const force = drizzleToDownpour(intensity)
  const drops = Math.round(p.drops + p.dropsPerIntensity * force)
  ctx.fillStyle = `rgb(${p.rgb})`
  for (let i = 0; i < drops; i++) {
    const seed = 2.399 * i
    const age = (t / p.life + hash01(seed)) % 1
    const r = p.rMin + (p.rMax - p.rMin) * hash01(seed + 5.1)
    ctx.globalAlpha = p.alpha * (1 - age) ** 2 * Math.min(1, force)
    ctx.beginPath()
    ctx.ellipse(hash01(seed + 11.3) * width, hash01(seed + 27.7) * height + age * p.streak, r * (1 - 0.35 * age), r, 0, 0, 2 * Math.PI)
    ctx.fill()
  }
  ctx.globalAlpha = 1
}

export function drawRainSplashes(width: number, height: number, t: number, k = 1) {
  paintRainSplashes(drawing.currentContext, width, height, t, splash, k)
}
