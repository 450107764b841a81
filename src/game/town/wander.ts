// Strolling about on some kinds of ground.
import { chance } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import type { Pedestrian } from '../figures.ts'

const TURNS = [0, Math.PI / 2, -Math.PI / 2, Math.PI]

/** Goes on, or turns where the ground ends. Whoever is shut in on all sides gives up. */
export function wanderOnClasses(person: Pedestrian, dt: number, classes: readonly number[], turnChance = 0.01): boolean {
  const step = person.v * dt
  for (const turn of TURNS) {
    const ang = person.ang + turn
    const x = person.x + Math.cos(ang) * step
    const y = person.y + Math.sin(ang) * step
    if (!classes.includes(world.surfaceAt(x, y))) continue
    person.x = x
    person.y = y
    person.ang = ang
    if (!turn && chance(turnChance, dt)) person.ang += (Math.random() - 0.5) * 0.6
    return true
  }
  person.dead = true
  return false
}
