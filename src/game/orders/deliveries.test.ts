import { beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { RemoteContent } from '../../services/content.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld, world } from '../../world/current.ts'
import { playerSettings } from '../data/playerSettings.ts'
import { footing } from '../drive/footing.ts'
import { loadProgress } from '../garage/progress.ts'
import { type CarriedOrder, type PendingOrder, state } from '../state.ts'
import { deliverOrder, pickUpOrder, spoilOrder, spoilRate, stepCombo, stepOrders } from './deliveries.ts'
import { nextOrder } from './orders.ts'

const customer = (x: number): PendingOrder => ({
  id: 'ana',
  name: 'Ana',
  x,
  y: 15000,
  district: 'oeste',
  line: 'Un copaluz para mi abuelita, gracias',
})
const order = (more: Partial<CarriedOrder> = {}): CarriedOrder => ({
  kioskId: 'kios_oeste',
  product: 'copaluz',
  customer: customer(20700),
  melt: 0,
  total: 100,
  ...more,
})
const kiosk = { id: 'kios_oeste', name: '', type: 'kiosk', district: 'oeste', x: 20400, y: 15000 }

beforeEach(() => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  Object.assign(footing, { onRoad: true, afloat: false })
  Object.assign(state, { mode: 'arcade', stage: null, timeLeft: 60, score: 0, combo: 1, maxCombo: 1, deliveries: 0, perfect: 0 })
  Object.assign(state, {
    carrying: null,
    pendingOrder: null,
    barriers: [],
    floats: [],
    icepackT: 0,
    weather: 'sunny',
    veh: { melt: 1, w: 20, h: 13 },
  })
  Object.assign(state, { over: false, won: false, runCoins: 0, progress: loadProgress(), editorBoosts: {} })
  state.p = { x: 20700, y: 15000, a: 0, vx: 0, vy: 0, speed: 0, drift: 0 }
})

test.each([
  [
    { speed: 50, melt: 10, combo: 2 },
    { score: 1440, runCoins: 75, combo: 3, maxCombo: 3, perfect: 1, timeLeft: 70 },
  ],
  [
    { speed: 79, melt: 39, combo: 8 },
    { score: 4696, runCoins: 50, combo: 8, maxCombo: 8, perfect: 0, timeLeft: 70 },
  ],
  [
    { speed: 0, melt: 25, combo: 1 },
    { score: 625, runCoins: 50, combo: 2, maxCombo: 2, perfect: 0, timeLeft: 70 },
  ],
  [
    { speed: 0, melt: 40, combo: 5 },
    { score: 2750, runCoins: 50, combo: 5, maxCombo: 5, perfect: 0, timeLeft: 65 },
  ],
])('a delivery with %o pays', ({ speed, melt, combo }, result) => {
  state.carrying = order({ melt })
  state.p.speed = speed
  state.combo = combo
  state.lastCustomerId = 'ana'
  deliverOrder()
  expect(state).toMatchObject({ ...result, deliveries: 1, carrying: null })
  expect(state.progress!.coins).toBe(result.runCoins)
  expect(state.floats.map(({ text }) => text)).toContain('Un copaluz para mi abuelit')
  expect(state.pendingOrder?.id).not.toBe('ana')
})

test.each([
  [1000, 'copaluz', 1, 28],
  [3600, 'copaluz', 1, 50],
  [3600, 'vigoron', 1, 80],
  [3600, 'copaluz', 0.7, 71.4],
  [3600, 'nobody knows it', 1, 50],
])('an order %i px away of %s, at speed setting %f, may take %f s', (way, product, speed, seconds) => {
  playerSettings.speed = speed
  state.pendingOrder = customer(kiosk.x + way)
  pickUpOrder({ ...kiosk, product })
  expect(state.carrying!.total).toBeCloseTo(seconds, 1)
  expect(state.carrying!.product).toBe(product)
  playerSettings.speed = 1
})

test.each([
  ['copaluz', true, 0.7, 0.7],
  ['copaluz', false, 1, 1.25],
  ['papicarne', false, 0.7, 0.78 * 0.865],
  ['vigoron', false, 1, 0.62 * 1.5],
])('%s, on a road: %s, at heat %f, spoils by %f a second', (product, onRoad, heat, rate) => {
  state.carrying = order({ product })
  expect(spoilRate(1, onRoad, heat)).toBeCloseTo(rate)
})

test('an order is taken and handed over in passing, but only slowly and close by', () => {
  const pass = (x: number, speed: number) => {
    Object.assign(state.p, { x, y: 14990, speed })
    stepOrders(0)
    return state.carrying !== null
  }
  const { x } = world.LANDMARKS[0]
  nextOrder()
  // The scooter's nose reaches 10 px ahead.
  expect([pass(x - 48, 0), pass(x, 60), pass(x - 47, 59)]).toEqual([false, false, true])
  state.carrying = order({ customer: { ...customer(20700), y: 14990 } })
  expect([pass(20736, 0), pass(20700, 80), pass(20735, 79)]).toEqual([true, true, false])
})

test('an order melts away unless ice, a ferry or a boost keeps it, and more slowly in a bought cooler', () => {
  const kept = order({ customer: customer(23000), total: 2.5 })
  const melted = () => Math.round(kept.melt * 100) / 100
  state.carrying = kept
  state.icepackT = 1.5
  stepOrders(1)
  expect(melted()).toBe(0)
  stepOrders(1)
  expect(melted()).toBe(1)
  footing.afloat = true
  stepOrders(1)
  footing.afloat = false
  state.editorBoosts = { cooler: { effect: 'melt-freeze', value: 1, remaining: 1 } }
  stepOrders(1)
  expect(melted()).toBe(1)
  state.editorBoosts = {}
  state.progress!.upgrades.cooler = 3
  stepOrders(1)
  expect(melted()).toBe(1.7)
  state.combo = 4
  stepOrders(1.5)
  expect(state).toMatchObject({ carrying: null, pendingOrder: null, combo: 1 })
})

test('a combo outlasts the longest ride to a customer, and the way back to a kiosk by seven seconds', () => {
  state.p.x = world.LANDMARKS[0].x - 1500
  state.carrying = order({ melt: 10 })
  deliverOrder()
  stepCombo(16.9)
  state.carrying = order()
  stepCombo(60)
  expect(state.combo).toBe(2)
  deliverOrder()
  expect(state.combo).toBe(3)
  stepCombo(16.9)
  expect(state.combo).toBe(3)
  stepCombo(0.2)
  expect(state.combo).toBe(1)
})

test.each([
  ['blow', '¡SE CAYÓ!', 'Con el golpe'],
  ['gulls', '¡SE LO LLEVARON LAS GAVIOTAS!', 'Las gaviotas'],
  ['melt', '¡SE DERRITIÓ!', 'Volvé al kiosco'],
] as const)('whoever loses an order reads why: %s', (cause, float, tip) => {
  state.carrying = order()
  spoilOrder(cause)
  expect(state.floats.map(({ text }) => text)).toEqual([float])
  expect(state.storyTip).toContain(tip)
})

test('customers in the sea or beyond the world give way to others, also when the order is on its way', async () => {
  const landPolys = [[18_000, 13_000, 38_000, 13_000, 38_000, 17_000, 18_000, 17_000]]
  setWorld(createWorld({ ...fixtureManifest, landPolys }, fixtureTileIndex()))
  const strangers = [
    { ...customer(-600), id: 'srv_beyond' },
    // This place lies so far out that the ground there is never loaded.
    { ...customer(23000), id: 'srv_ocean', y: 25000 },
    { ...customer(23000), id: 'srv_sea', y: 17400 },
  ]
  RemoteContent.npcs.push(...strangers)
  for (let n = 0; n < 20; n++) {
    nextOrder()
    expect(state.pendingOrder?.id).toBe('srv_sea')
  }
  pickUpOrder(kiosk)
  state.carrying!.melt = 20
  await world.loadTile(11, 8)
  stepOrders(0)
  expect(state).toMatchObject({ carrying: { product: 'copaluz', melt: 0 }, pendingOrder: null })
  expect(fixtureManifest.customers.map(({ id }) => id)).toContain(state.carrying!.customer.id)
  for (let n = 0; n < 20; n++) {
    nextOrder()
    expect(state.pendingOrder?.id).not.toContain('srv')
  }
  RemoteContent.npcs.length = 0
})
