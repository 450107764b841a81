// Stray dogs and cats, which wander and stop to look around.
import { anyAngle, chance, randomIn } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { StrayAnimal } from '../figures.ts'
import { randomPointOnClasses, spawnRadius } from './surroundings.ts'
import { isOnTrack } from './trains.ts'

const ANIMAL_CLASSES: Surface[] = [Surface.ACERA, Surface.ROAD, Surface.BEACH]

export function spawnAnimal(): StrayAnimal | undefined {
  const place = randomPointOnClasses(ANIMAL_CLASSES, 120, spawnRadius)
  if (!place || isOnTrack(place.x, place.y)) return
  return { ...place, ang: anyAngle(), pause: Math.random() * 3, cat: Math.random() < 0.4, ph: Math.random() * 6, v: 26 }
}

export function stepAnimal(animal: StrayAnimal, dt: number) {
  animal.ph += 5 * dt
  if (animal.pause > 0) {
    animal.pause -= dt
    return
  }
  const x = animal.x + Math.cos(animal.ang) * animal.v * dt
  const y = animal.y + Math.sin(animal.ang) * animal.v * dt
  if (ANIMAL_CLASSES.includes(world.surfaceAt(x, y)) && !isOnTrack(x, y)) {
    animal.x = x
    animal.y = y
    if (!chance(0.02, dt)) return
    animal.ang += Math.random() - 0.5
    animal.pause = Math.random() * 3
  } else {
    animal.ang += Math.PI * randomIn([0.5, 1.5])
    animal.pause = randomIn([0.3, 1.3])
  }
}
