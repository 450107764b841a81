import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { RemoteContent } from '../../services/content.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld, world } from '../../world/current.ts'
import type { Customer } from '../../world/manifestTypes.ts'
import { loadProgress } from '../garage/progress.ts'
import { state } from '../state.ts'
import { buildBarriers, clearDeliveryStage } from '../story/districts.ts'
import { chooseKiosk, nextOrder, snapOrder } from './orders.ts'

const customer = (id: string, x: number, district: string): Customer => ({ id, name: id, x, y: 14600, district, line: '' })

/** A town with these customers, whose ground isn't loaded yet. */
function town(...customers: Customer[]) {
  setWorld(createWorld({ ...fixtureManifest, customers }, { ...fixtureTileIndex(), has: () => true }))
  buildBarriers()
}

/** All customers that are chosen in the course of many orders. */
function served() {
  const ids = new Set<string>()
  for (let n = 0; n < 60; n++) {
    nextOrder()
    ids.add(state.pendingOrder!.id)
  }
  return [...ids].sort().join()
}

beforeEach(() => {
  Object.assign(state, { mode: 'arcade', stage: null, stageIdx: 0, lastCustomerId: null, progress: loadProgress(), floats: [] })
  state.progress!.unlocked = ['oeste', 'este']
  state.p = { x: 20400, y: 14990, a: 0, vx: 0, vy: 0, speed: 0, drift: 0 }
})

test('customers near a kiosk come first, and nobody twice in a row', () => {
  town(customer('near', 21000, 'oeste'), customer('nearToo', 23500, 'este'), customer('far', 27000, 'este'))
  expect(served()).toBe('near,nearToo')
  const { lastCustomerId } = state
  nextOrder()
  expect(state.pendingOrder!.id).not.toBe(lastCustomerId)
  town(customer('only', 21000, 'oeste'))
  expect(served()).toBe('only')
})

test.each([
  ['tutorial', 'block,corner'],
  ['arcade', 'block,corner,town'],
  ['explore', 'block,corner,farAway,town'],
] as const)('from the same spot the %s serves %s', (mode, customers) => {
  town(
    customer('corner', 26000, 'este'),
    customer('block', 27000, 'este'),
    customer('town', 30000, 'este'),
    customer('farAway', 37000, 'este'),
  )
  Object.assign(state, { mode })
  state.p.x = 24000
  expect(served()).toBe(customers)
})

test('an explorer gets no order from a closed district, nor from behind its wall', () => {
  state.mode = 'explore'
  state.progress!.unlocked = ['oeste']
  town(customer('here', 21000, 'oeste'), customer('closed', 22600, 'este'), customer('beyond', 22900, 'oeste'))
  expect(state.barriers).toEqual([{ district: 'este', x: 22004, requiredStage: 1 }])
  expect(served()).toBe('here')
  state.p.x = 23500
  expect(served()).toBe('beyond,here')
})

test("the publisher's customers are served, unless all of them live behind closed doors", () => {
  state.mode = 'explore'
  town(customer('own', 21000, 'oeste'))
  RemoteContent.npcs.push(customer('srv_1', 23500, 'este'))
  const withAll = served()
  state.progress!.unlocked = ['oeste']
  const atFirst = served()
  RemoteContent.npcs.length = 0
  expect([withAll, atFirst]).toEqual(['srv_1', 'own'])
})

test('between two kiosks that are equally far the player is sent to one of them', () => {
  const [kiosk] = fixtureManifest.landmarks
  const landmarks = [20000, 21000].map((x) => ({ ...kiosk, id: `kios_${x}`, x }))
  setWorld(createWorld({ ...fixtureManifest, landmarks }, fixtureTileIndex()))
  const sentTo = [20400, 20510, 20490, 20520, 20540, 20490].map((x) => {
    state.p.x = x
    chooseKiosk()
    return state.nextKiosk!.x
  })
  expect(sentTo).toEqual([20000, 20000, 20000, 20000, 21000, 21000])
})

test('an order waits at the door until the streets have arrived, then on a street', async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  state.mode = 'tutorial'
  nextOrder()
  const order = state.pendingOrder!
  expect(order).toMatchObject({ id: 'ana', x: 21040, y: 14600 })
  await world.loadTile(10, 7)
  snapOrder(order)
  expect(world.onRoad(order.x, order.y)).toBe(true)
  expect(Math.hypot(order.x - 21040, order.y - 14600)).toBeLessThanOrEqual(481)
})

test('without a network, an order for a street that was never loaded passes to somebody else, once', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const tiles = fixtureTileIndex()
  tiles.absent.add('10_7')
  setWorld(createWorld({ ...fixtureManifest, customers: [customer('cutOff', 21060, 'oeste')] }, tiles))
  nextOrder()
  const order = state.pendingOrder!
  const accepted = [snapOrder(order)]
  for (let tries = 0; tries < 3; tries++) {
    await world.loadTile(10, 7)
    accepted.push(snapOrder(order))
  }
  accepted.push(snapOrder(order))
  expect(accepted).toEqual([true, true, true, false, true])
  vi.unstubAllGlobals()
})

test('a cleared stage opens its district and the next one, once', () => {
  const [stage] = fixtureManifest.stages
  const stages = [stage, { ...stage, id: 's2', unlock: 'norte' }]
  setWorld(createWorld({ ...fixtureManifest, stages }, fixtureTileIndex()))
  Object.assign(state, { mode: 'story', stage, score: 900, over: false, won: false })
  state.progress!.unlocked = ['oeste']
  clearDeliveryStage()
  clearDeliveryStage()
  expect(state.won).toBe(true)
  expect(state.progress).toMatchObject({ unlocked: ['oeste', 'este', 'norte'], clearedStages: ['s1'], best: 900 })
  expect(state.floats.map(({ text }) => text)).toEqual([expect.stringContaining('ESTE'), expect.stringContaining('NORTE')])
  buildBarriers()
  expect(state.barriers).toEqual([])
})
