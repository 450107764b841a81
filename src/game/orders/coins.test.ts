import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { EditorFeature, SportsField } from '../../world/manifestTypes.ts'
import { pedestrians } from '../figures.ts'
import { loadProgress } from '../garage/progress.ts'
import { state } from '../state.ts'
import { newPerson } from '../town/person.ts'
import { stepCoins } from './coins.ts'

async function townWith(...editorFeatures: EditorFeature[]) {
  setWorld(createWorld({ ...fixtureManifest, editorFeatures }, fixtureTileIndex()))
  await world.ready(21000, 15000, 2000, 2000)
}

beforeEach(() => {
  Object.assign(state, { arcadeCoins: [], editorCoinCooldown: {}, rainWait: 0, runCoins: 0, floats: [], progress: loadProgress() })
  Object.assign(state.cam, { x: 21000, y: 15000 })
  state.p = { x: 21000, y: 15000, a: 0, vx: 0, vy: 0, speed: 300, drift: 0 }
})

test('coins lie on the streets around the camera, and are taken at any speed', async () => {
  await townWith()
  for (let frame = 0; frame < 60; frame++) stepCoins(0.02)
  const coins = state.arcadeCoins
  expect(coins).toHaveLength(18)
  for (const { x, y } of coins) {
    expect(world.onRoad(x, y)).toBe(true)
    expect(Math.hypot(x - 21000, y - 15000)).toBeGreaterThanOrEqual(130)
  }
  coins[3].x = 21000 + 22
  coins[5].x = 21000 + 21
  coins[3].y = coins[5].y = 15000
  stepCoins(0.02)
  expect([state.runCoins, state.progress!.coins, state.floats[0].text]).toEqual([10, 10, '+₡10'])
})

test('no coin lies where no vehicle gets to', async () => {
  await townWith()
  const ground = vi.spyOn(world, 'surfaceAt').mockReturnValue(Surface.MALECON)
  stepCoins(0.02)
  expect(state.arcadeCoins).toEqual([])
  ground.mockReturnValue(Surface.BOULEVARD)
  stepCoins(0.02)
  expect(state.arcadeCoins).toHaveLength(18)
})

test('coins keep apart where the only street near is a short pier', async () => {
  await townWith()
  const isPier = (x: number, y: number) => Math.abs(x - 21300) < 15 && Math.abs(y - 15000) < 150
  vi.spyOn(world, 'surfaceAt').mockImplementation((x, y) => (isPier(x, y) ? Surface.BRIDGE : Surface.WATER))
  for (let frame = 0; frame < 600; frame++) stepCoins(0.02)
  const along = state.arcadeCoins.map(({ y }) => y).sort((a, b) => a - b)
  expect(along.length).toBeGreaterThan(2)
  for (let i = 1; i < along.length; i++) expect(along[i] - along[i - 1]).toBeGreaterThan(50)
})

test("the map editor's coins come back some seconds after one was taken", async () => {
  const geometry = { kind: 'point' as const, point: [21400, 15000] as [number, number] }
  await townWith({ id: 'purse', type: 'coin-spawn', geometry, properties: { count: 250, coinValue: '25', respawnSeconds: 2 } })
  stepCoins(0.02)
  expect(state.arcadeCoins).toHaveLength(100)
  const [coin] = state.arcadeCoins
  state.arcadeCoins.splice(1)
  Object.assign(state.p, { x: coin.x, y: coin.y })
  stepCoins(0.02)
  Object.assign(state.p, { x: 20000, y: 14000 })
  const mine = () => state.arcadeCoins.filter(({ editorSpawnId }) => editorSpawnId).length
  stepCoins(1)
  expect([mine(), state.runCoins]).toEqual([0, 25])
  stepCoins(1)
  expect(mine()).toBe(100)
})

test('silver rains on fans in the stands, then not for half a minute, and only on a field that can be driven on', async () => {
  await townWith()
  const ground = vi.spyOn(world, 'surfaceAt').mockReturnValue(Surface.LAND)
  const field = { x0: 20900, y0: 14900, x1: 21100, y1: 15100, footprint: [] as number[] } as SportsField
  world.FIELDS.push(field)
  for (let n = 0; n < 25; n++) pedestrians.push(newPerson('cheer', { field, inset: 0 }, { x: 21300, y: 15000 }))
  const silver = () => state.arcadeCoins.filter((coin) => coin.silver)
  stepCoins(0.02)
  expect(silver()).toHaveLength(0)
  ground.mockReturnValue(Surface.ROAD)
  stepCoins(0.02)
  expect(silver().map(({ v }) => v)).toEqual(Array(25).fill(12))
  stepCoins(11)
  expect(silver()).toHaveLength(0)
  stepCoins(19)
  expect(silver()).toHaveLength(0)
  stepCoins(1)
  expect(silver()).toHaveLength(25)
  pedestrians.length = 0
})
