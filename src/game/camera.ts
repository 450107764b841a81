// The camera looks a little ahead of the vehicle and follows it softly.
import { clamp } from '../basics/clamp.ts'
import { state } from './state.ts'

/** Shakes the picture by `strength` px, or goes on with a stronger shake that is still under way. */
export function shakeCamera(strength: number) {
  state.cam.shake = Math.max(state.cam.shake, strength)
}

export function followCamera(dt: number) {
  const { p, cam } = state
  const halfWidth = cam.zoom ? (cam.vw ?? 0) / cam.zoom / 2 : 160
  const halfHeight = cam.zoom ? (cam.vh ?? 0) / cam.zoom / 2 : 100
  const lookAhead = Math.min(40, 0.35 * halfHeight)
  // After the last delivery the camera looks up the screen, where the thanks are.
  const direction = state.won ? -Math.PI / 2 - (cam.rot ?? 0) : p.a
  const share = Math.min(1, 4 * dt)
  // The camera first moves as far as the vehicle did. If it only followed, it would fall behind a fast one by more than it
  // looks ahead.
  cam.x += p.vx * dt + (p.x + lookAhead * Math.cos(direction) - cam.x) * share
  cam.y += p.vy * dt + (p.y + lookAhead * Math.sin(direction) - cam.y) * share
  cam.x = clamp(cam.x, p.x - 0.35 * halfWidth, p.x + 0.35 * halfWidth)
  cam.y = clamp(cam.y, p.y - 0.35 * halfHeight, p.y + 0.35 * halfHeight)
  cam.shake = Math.max(0, cam.shake - 22 * dt)
}
