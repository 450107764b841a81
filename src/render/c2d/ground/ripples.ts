// The rings that boats leave on the water. A ring is only drawn on the body of water where it began.
import { clamp } from '../../../basics/clamp.ts'
import { boats } from '../../../game/figures.ts'
import { state } from '../../../game/state.ts'
import type { Ctx, ViewRect } from '../drawing.ts'
import { drawing } from '../drawing.ts'
import { pointInBox, traceCircle } from '../shapes.ts'
import { seaIntensity, seaPalette } from './seaPalette.ts'
import { strokeWith } from './swell.ts'
import { waterBodyAt } from './waterBodies.ts'

interface Ripple {
  x: number
  y: number
  /** The number of the body of water, or OPEN_SEA. */
  body: number
  r: number
  /** The growth of the radius, in px per second. */
  grow: number
  age: number
  /** The ring's lifetime in seconds. */
  ttl: number
  /** The opacity and the line's width at the beginning. */
  a0: number
  w: number
}

const MOST = 110

/** All rings, the oldest first. */
export const ripples: Ripple[] = []
const nextSpawn = new WeakMap<object, number>()
let clock = -1

export function spawnRipple(source: object, x: number, y: number, speed: number, size: number, t: number, intensity: number) {
  const due = nextSpawn.get(source) ?? t
  // If the clock was set back, the next ring is due at once.
  if (t < due && due <= t + 5) return
  const haste = Math.min(1, speed / 90)
  nextSpawn.set(source, t + 0.62 - 0.4 * haste)
  if (ripples.length >= MOST) ripples.shift()
  ripples.push({
    x,
    y,
    body: waterBodyAt(x, y),
    r: 2.5 + 2 * size,
    grow: 15 + 26 * haste + 8 * intensity,
    age: 0,
    ttl: 1.5 + 0.8 * size + 0.5 * haste,
    a0: 0.2 + 0.22 * haste,
    w: 1.5 + 0.7 * size,
  })
}

export function updateRipples(t: number, view: ViewRect) {
  const dt = clock < 0 ? 0 : clamp(t - clock, 0, 0.1)
  clock = t
  let kept = 0
  for (const ripple of ripples) {
    ripple.age += dt
    ripple.r += ripple.grow * dt
    if (ripple.age < ripple.ttl) ripples[kept++] = ripple
  }
  ripples.length = kept

  const { p, veh, attract } = state
  const intensity = seaIntensity()
  if (!attract && veh.medium === 'water' && pointInBox(p.x, p.y, view, 120)) spawnRipple(p, p.x, p.y, p.speed, 1.35, t, intensity)
  for (const boat of boats) {
    const { x, y, vx, vy = 0, kind } = boat
    if (pointInBox(x, y, view, 120)) spawnRipple(boat, x, y, 3 * Math.hypot(vx, vy), kind === 'ferry' ? 1.8 : 1, t, intensity)
  }
}

export function paintRipples(view: ViewRect, body: number) {
  if (!ripples.length) return
  const ctx = drawing.currentContext
  const inks = seaPalette()
  for (const { x, y, r, age, ttl, a0, w, body: home } of ripples) {
    if (home !== body || !pointInBox(x, y, view, r)) continue
    const spent = age / ttl
    const alpha = a0 * (1 - spent) ** 2
    ring(ctx, x, y, r, inks.ripple, alpha, Math.max(0.6, w * (1 - 0.55 * spent)))
    if (r > 9) ring(ctx, x, y, 0.86 * r, inks.trough, 0.55 * alpha, 1.1)
  }
  ctx.globalAlpha = 1
}

export function ring(ctx: Ctx, x: number, y: number, r: number, ink: string, alpha: number, width: number) {
  traceCircle(ctx, x, y, r)
  strokeWith(ctx, ink, alpha, width)
}
