import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { type DrawCall, installCanvasTypes, recordingContext } from '../../../../test/recordingContext.ts'
import { dayCycle } from '../../../game/sky/sky.ts'
import { state } from '../../../game/state.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import { drawing } from '../drawing.ts'
import { floorOutline } from '../plants/woods.ts'
import { paintGround } from './ground.ts'
import { ripples, spawnRipple } from './ripples.ts'
import { seaPalette } from './seaPalette.ts'
import { shoreRuns } from './shore.ts'
import { paintSwell } from './swell.ts'
import { landWaterPaths, OPEN_SEA, seaInView } from './waterBodies.ts'

// The beach lies west of the border between two tiles, the sea east of it.
const beach = [21500, 15650, 22005, 15650, 22005, 15900, 21500, 15900]
const baths = [20100, 14100, 20300, 14100, 20300, 14300, 20100, 14300]

beforeAll(installCanvasTypes)
beforeEach(() => {
  setWorld(createWorld({ ...fixtureManifest, beaches: [[1, 1], beach], waters: [baths] }, fixtureTileIndex()))
  Object.assign(state, { weather: 'sunny', tide: 0.5 })
})

const placeOf = ({ args, transform: [a, b, c, d, e, f] }: DrawCall) => {
  const [x, y] = args as number[]
  return [a * x + c * y + e, b * x + d * y + f]
}

test('a beach has its surf once the ground on both sides of its edge is there', async () => {
  const runs = () => shoreRuns(landWaterPaths().beach[0]).runs
  await world.loadTile(10, 7)
  expect(runs()).toEqual([])
  await world.loadTile(11, 7)
  expect(runs()).toMatchObject([{ pts: [22005, 15650, 22005, 15900] }])
  expect(runs()[0].nrm[0]).toBe(1)
})

test('no surf breaks on the inland side of a beach whose island is felt as water', async () => {
  const island = [21900, 15500, 22300, 15500, 22300, 16000, 21900, 16000]
  setWorld(createWorld({ ...fixtureManifest, beaches: [beach], waters: [], landPolys: [island] }, fixtureTileIndex()))
  await world.ready(22000, 15750, 400, 200)
  expect(shoreRuns(landWaterPaths().beach[0]).runs).toEqual([])
})

test('from low to high water the surf comes 26 px up the beach', async () => {
  await world.ready(22000, 15750, 400, 200)
  const surfAt = (tide: number) => {
    state.tide = tide
    const { ctx, calls, finish } = recordingContext()
    drawing.currentContext = ctx
    paintGround({ x0: 21900, y0: 15700, x1: 22100, y1: 15800 }, 3)
    finish()
    return calls.filter(({ name }) => name === 'lineTo').map((call) => placeOf(call)[0] - 22005)
  }
  const [, lowFoam, , lowEdge] = surfAt(0)
  const [, shallows, highFoam, , highEdge] = surfAt(1)
  expect(lowFoam - highFoam).toBeCloseTo(26)
  expect(lowEdge - highEdge).toBeCloseTo(26)
  // The water reaches from the beach's edge up to the high edge.
  expect(2 * shallows).toBeCloseTo(highEdge)
})

test('where two beaches touch the surf of one runs on as that of the other', async () => {
  const next = [21500, 15900, 22005, 15900, 21985, 16100, 21500, 16100]
  setWorld(createWorld({ ...fixtureManifest, beaches: [beach, next], waters: [] }, fixtureTileIndex()))
  await world.ready(22000, 15900, 400, 400)
  const [[upper], [lower]] = landWaterPaths().beach.map((outline) => shoreRuns(outline).runs)
  expect(upper.pts.slice(-2)).toEqual(lower.pts.slice(0, 2))
  expect(upper.nrm.slice(-2)).toEqual(lower.nrm.slice(0, 2))
  expect(lower.nrm[0]).toBeLessThan(1)
})

test('waves travel on without a jump', () => {
  const crests = (t: number) => {
    const { ctx, calls } = recordingContext()
    paintSwell(ctx, { x0: 30000, y0: 20000, x1: 30300, y1: 20200 }, t)
    return calls.filter(({ name }) => name === 'lineTo').map(placeOf)
  }
  const inTheMiddle = ([x, y]: number[]) => Math.hypot(x - 30150, y - 20100) < 100
  // After 5.2 s each crest is where the one before it was.
  for (let t = 60; t < 66; t += 0.2) {
    const later = crests(t + 0.01)
    const steps = crests(t)
      .filter(inTheMiddle)
      .map(([x, y]) => Math.min(...later.map(([u, v]) => Math.hypot(u - x, v - y))))
    expect(Math.max(...steps), `at ${t} s`).toBeLessThan(0.5)
  }
})

test('after a storm the wet sand has the colour of the day again', () => {
  const wet = () => seaPalette().wet
  const before = wet()
  dayCycle.storm = 1
  expect(wet()).not.toBe(before)
  dayCycle.storm = 0
  expect(wet()).toBe(before)
})

test('a boat leaves its rings on the water that it floats on, and the oldest go first', () => {
  spawnRipple({}, 20200, 14200, 0, 1, 0, 1)
  spawnRipple({}, 20200, 14400, 0, 1, 0, 1)
  expect(ripples.map(({ body }) => body)).toEqual([0, OPEN_SEA])
  const boat = {}
  for (let t = 0; t < 200; t += 0.1) spawnRipple(boat, 20200, 14400, 90, 1, t, 1)
  expect(ripples).toHaveLength(110)
  expect(ripples.some(({ body }) => body === 0)).toBe(false)
})

test('waves are drawn only where there may be water', async () => {
  await world.ready(21500, 15500, 1600, 900)
  expect(seaInView({ x0: 20500, y0: 14500, x1: 20900, y1: 14800 })).toBeNull()
  expect(seaInView({ x0: 22500, y0: 15500, x1: 22900, y1: 15800 })).toMatchObject({ y0: 15600, y1: 15800 })
})

test("a wood's floor reaches under the streets beside it, but not into the sea", () => {
  const island = [21000, 15000, 22000, 15000, 22000, 16000, 21000, 16000]
  setWorld(createWorld({ ...fixtureManifest, beaches: [], waters: [], landPolys: [island] }, fixtureTileIndex()))
  expect(floorOutline([21500, 15500, 21990, 15500, 21990, 15700, 21500, 15700])).toEqual([
    21484, 15484, 21990, 15500, 21990, 15700, 21484, 15716,
  ])
})
