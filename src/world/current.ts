// The world that is being played: the shipped one in the game, a small one in tests.
import type { World } from './world.ts'

export let world: World

export function setWorld(next: World) {
  world = next
}
