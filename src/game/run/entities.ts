// One step of everything that lives in the town, in a run and behind the menus.
import { state } from '../state.ts'
import { stepTown } from '../town/town.ts'

/** Drops what is done, in place and in order: most frames drop nothing. */
function keep<T>(list: T[], lives: (entry: T) => boolean) {
  let kept = 0
  for (let i = 0; i < list.length; i++) if (lives(list[i])) list[kept++] = list[i]
  list.length = kept
}

/** From the vehicle to the lowest line in world px, and from one line to the next in CSS px. */
const CLEARANCE = 6
const LINE_HEIGHT = 22

function riseFloats(dt: number) {
  const { p, cam, veh } = state
  // Up on the screen, however the map is turned.
  const upX = -Math.sin(cam.rot ?? 0)
  const upY = -Math.cos(cam.rot ?? 0)
  for (const float of state.floats) {
    float.t += dt
    const { line } = float
    const from = line === undefined ? float : p
    const above = line === undefined ? 16 * dt : veh.w / 2 + CLEARANCE + (LINE_HEIGHT * line) / (cam.zoom ?? 1)
    float.x = from.x + upX * above
    float.y = from.y + upY * above
  }
  keep(state.floats, ({ t, ttl }) => t < ttl)
}

function driftParticles(dt: number) {
  for (const particle of state.particles) {
    particle.x += particle.vx * dt
    particle.y += particle.vy * dt
    particle.life -= dt
  }
  keep(state.particles, ({ life }) => life > 0)
}

/** Without the player the town touches nobody. */
export function stepWorldEntities(dt: number, withPlayer = true) {
  stepTown(dt, withPlayer)
  riseFloats(dt)
  driftParticles(dt)
}
