// People who stay on one kind of ground: bathers on the sand, strollers on the promenade.
import { chance } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { npcHostClasses, npcSpeed, surfaceCrowdKinds } from '../data/npcTypes.ts'
import { type Pedestrian, pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { isAtTheWater, randomPointOnClasses, spawnMin, streetSpawnRadius } from './surroundings.ts'

/** Nobody lies down within this many px of the sea, or the towel would be in it. */
const TOWEL_PX = 10

const crowds = surfaceCrowdKinds.map(([kind, target, sitting]) => ({ kind, target, sitting, cls: npcHostClasses(kind) }))

export function fillSurfaceCrowds() {
  for (const { kind, target, sitting, cls } of crowds) {
    let there = 0
    for (const person of pedestrians) if (person.kind === kind) there++
    for (; there < target; there++) {
      const place = randomPointOnClasses(cls, spawnMin, streetSpawnRadius)
      if (!place) break
      const sits = Math.random() < sitting && !isAtTheWater(place, TOWEL_PX)
      pedestrians.push(
        sits ? newPerson('stand', undefined, { ...place, kind }) : newPerson('stroll', cls, { ...place, v: npcSpeed(kind), kind }),
      )
    }
  }
}

const TURNS = [0, Math.PI / 2, -Math.PI / 2, Math.PI]
const TURNS_PER_FRAME = 0.03

/** Walks on, or turns where the ground ends. People who can't go anywhere are removed. */
export function stroll(person: Pedestrian<'stroll'>, dt: number) {
  person.ph += 6 * dt
  const step = person.v * dt
  for (const turn of TURNS) {
    const ang = person.ang + turn
    const x = person.x + Math.cos(ang) * step
    const y = person.y + Math.sin(ang) * step
    if (!person.where.includes(world.surfaceAt(x, y))) continue
    person.x = x
    person.y = y
    person.ang = ang
    if (!turn && chance(TURNS_PER_FRAME, dt)) person.ang += (Math.random() - 0.5) * 0.6
    return
  }
  person.dead = true
}
