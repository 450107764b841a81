// One step of the town's life, the floating texts and the particles, in a run as well as behind the menus.
import { clamp } from '../../basics/clamp.ts'
import { state } from '../state.ts'
import { stepTown } from '../town/town.ts'

/** Removes finished entries from a list, in place, so that no frame makes a new one. */
function keep<T>(list: T[], lives: (entry: T) => boolean) {
  let kept = 0
  for (let i = 0; i < list.length; i++) if (lives(list[i])) list[kept++] = list[i]
  list.length = kept
}

/** The distance from the vehicle to the lowest line, in world px, and from one line to the next, in CSS px. */
const CLEARANCE = 6
const LINE_HEIGHT = 22
/** The height of a line's letters, in CSS px. */
const LETTERS = 17

function riseFloats(dt: number) {
  const { p, cam, veh, floats } = state
  const { zoom = 1, vh = Number.POSITIVE_INFINITY } = cam
  // The direction that is up on the screen, even on a turned map.
  const upX = -Math.sin(cam.rot ?? 0)
  const upY = -Math.cos(cam.rot ?? 0)
  const lowest = veh.w / 2 + CLEARANCE
  let highest = 1
  for (const { line = 0 } of floats) highest = Math.max(highest, line)
  // While the vehicle drives down the screen, the camera looks ahead of it and leaves less room above. On low screens the lines then
  // move closer together.
  const room = vh / 2 - zoom * ((p.x - cam.x) * upX + (p.y - cam.y) * upY + lowest) - LETTERS
  const lineHeight = clamp(room / highest, LETTERS, LINE_HEIGHT) / zoom
  for (const float of floats) {
    float.t += dt
    const { line } = float
    const from = line === undefined ? float : p
    const above = line === undefined ? 16 * dt : lowest + lineHeight * line
    float.x = from.x + upX * above
    float.y = from.y + upY * above
  }
  keep(floats, ({ t, ttl }) => t < ttl)
}

function driftParticles(dt: number) {
  for (const particle of state.particles) {
    particle.x += particle.vx * dt
    particle.y += particle.vy * dt
    particle.life -= dt
  }
  keep(state.particles, ({ life }) => life > 0)
}

/** Behind the menus `withPlayer` is false, and nothing in the town reacts to the player. */
export function stepWorldEntities(dt: number, withPlayer = true) {
  stepTown(dt, withPlayer)
  riseFloats(dt)
  driftParticles(dt)
}
