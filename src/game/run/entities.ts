// One step of everything that lives in the town, in a run and behind the menus.
import { state } from '../state.ts'
import { stepTown } from '../town/town.ts'

/** Drops what is done, in place and in order: most frames drop nothing. */
function keep<T>(list: T[], lives: (entry: T) => boolean) {
  let kept = 0
  for (let i = 0; i < list.length; i++) if (lives(list[i])) list[kept++] = list[i]
  list.length = kept
}

function riseFloats(dt: number) {
  for (const float of state.floats) {
    float.t += dt
    float.y -= 16 * dt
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
  riseFloats(dt)
  driftParticles(dt)
  stepTown(dt, withPlayer)
}
