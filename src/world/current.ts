// The world that is being played. The game plays the shipped one; tests put another in its place.
import type { World } from './world.ts'

export let world: World

export function setWorld(next: World) {
  world = next
}
