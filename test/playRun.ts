// Drives the engine without a page: a small world, held keys, and steps of any length.
import { driveKeys } from '../src/assets/keys.ts'
import { populationTargets } from '../src/game/data/npcTypes.ts'
import { holdKey } from '../src/game/drive/controls.ts'
import { stepRun } from '../src/game/run/step.ts'
import { createWorld } from '../src/world/createWorld.ts'
import { setWorld, world } from '../src/world/current.ts'
import type { Manifest } from '../src/world/manifestTypes.ts'
import { fixtureManifest, fixtureTileIndex } from './fixtureWorld.ts'

export type Control = keyof typeof driveKeys

const townsfolk = { ...populationTargets }
const nobody = Object.fromEntries(Object.keys(townsfolk).map((kind) => [kind, 0]))

/** Sets the fixture's world with a test's additions. Traffic and gulls only come with `peopled`, since they bump and steal. */
export async function playIn(additions: Partial<Manifest> = {}, { loaded = true, peopled = false } = {}) {
  Object.assign(populationTargets, peopled ? townsfolk : nobody)
  setWorld(createWorld({ ...fixtureManifest, ...additions }, fixtureTileIndex()))
  if (loaded) await world.ready(22000, 15000, 6000, 4000)
}

/** Steps the run while the keys of these controls are held, then releases them. */
export function drive(seconds: number, held: Control[] = [], dt = 1 / 60) {
  for (const control of held) holdKey(driveKeys[control][0], true)
  for (let step = 0; step < Math.round(seconds / dt); step++) stepRun(dt)
  for (const control of held) holdKey(driveKeys[control][0], false)
}
