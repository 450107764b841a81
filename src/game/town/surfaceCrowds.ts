// People who belong to a kind of ground: bathers on the sand, strollers on the promenade.
import { npcHostClasses, npcSpeed, surfaceCrowdKinds } from '../data/npcTypes.ts'
import { pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { randomPointOnClasses, spawnMin, streetSpawnRadius } from './surroundings.ts'

const crowds = surfaceCrowdKinds.map(([kind, target, sitting]) => ({ kind, target, sitting, cls: npcHostClasses(kind) }))

export function fillSurfaceCrowds() {
  for (const { kind, target, sitting, cls } of crowds) {
    let there = 0
    for (const person of pedestrians) if (person.kind === kind) there++
    for (; there < target; there++) {
      const place = randomPointOnClasses(cls, spawnMin, streetSpawnRadius)
      if (!place) break
      const stationary = Math.random() < sitting
      pedestrians.push(newPerson({ ...place, v: stationary ? 0 : npcSpeed(kind), kind, cls, stationary }))
    }
  }
}
