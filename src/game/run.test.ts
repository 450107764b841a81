import { beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from '../world/createWorld.ts'
import { setWorld, world } from '../world/current.ts'
import { holdKey } from './controls.ts'
import { Game } from './Game.ts'
import { state } from './state.ts'
import { stepRun } from './step.ts'

const keys = { up: 'w', down: 's', left: 'a', right: 'd', brake: ' ', boost: 'x' }
type Control = keyof typeof keys

function drive(steps: number, held: Control[] = [], dt = 1 / 60) {
  for (const control in keys) holdKey(keys[control as Control], held.includes(control as Control))
  for (let i = 0; i < steps; i++) stepRun(dt)
}

beforeEach(async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.ready(21000, 15000, 4000, 4000)
})

test('a scooter reaches its top speed on an open street', () => {
  Game.startExplore({ x: 20300, y: 15000 })
  drive(60, ['up'])
  expect(state.p.speed).toBeCloseTo(201, 1)
  drive(9, ['up'])
  expect(state.p.speed).toBeCloseTo(230, 1)
  expect(state.p.y).toBeCloseTo(15000)
})
