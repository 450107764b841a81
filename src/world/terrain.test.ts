import { beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from './createWorld.ts'
import { Surface } from './enums.ts'

const world = createWorld(fixtureManifest, fixtureTileIndex())
beforeAll(() => world.ready(23000, 15000, 6000, 1000))

test.each([
  ['the carriageway', 20500, 15000, Surface.ROAD],
  ['its last cell', 20500, 15019, Surface.ROAD],
  ['the sidewalk', 20500, 15026, Surface.ACERA],
  ['a block', 20500, 15200, Surface.LAND],
  ['the sand', 22500, 15500, Surface.BEACH],
  ['the sea', 22500, 15700, Surface.WATER],
  ['a tile that has no file', 30000, 15000, Surface.WATER],
  ['west of the world', -1, 15000, Surface.WATER],
  ['east of the world', 79400, 15000, Surface.WATER],
])('%s', (_, x, y, surface) => {
  expect(world.surfaceAt(x, y)).toBe(surface)
})

test('a hill rises by one metre every 40 px', () => {
  // Samples stand 80 px apart from 24040 on, the first 1 m high.
  expect(world.groundZAt(24040, 15000)).toBeCloseTo(1)
  expect(world.groundZAt(24080, 15000)).toBeCloseTo(2)
  expect(world.groundGradeAt(25000, 15000)).toEqual({ dzdx: expect.closeTo(0.0625), dzdy: 0 })
  expect(world.groundZAt(21000, 15000)).toBe(0)
})

test('at the edge of the world the ground stays as high as it is there', async () => {
  const cut = createWorld({ ...fixtureManifest, meta: { ...fixtureManifest.meta, W: 24_500 } }, fixtureTileIndex())
  await cut.ready(24_300, 15_000, 400, 400)
  expect([24_499, 24_600].map((x) => cut.groundZAt(x, 15_000))).toEqual([expect.closeTo(12.5, 1), expect.closeTo(12.5, 1)])
  expect(cut.groundGradeAt(24_490, 15_000).dzdx).toBeGreaterThan(0)
})

test('the deck of a raised street reaches 4 px beyond its carriageway', () => {
  expect([44, 45].map((off) => world.onElevated(21000 + off, 17000))).toEqual([true, false])
  expect(world.onElevated(21000, 15000)).toBe(false)
})

test('buildings are found from 12 px away', () => {
  expect(world.buildingsNear(20530, 14900)).toHaveLength(1)
  expect(world.buildingsNear(20300, 14900)).toEqual([])
  expect(world.buildingsNear(-1, 10)).toBe(world.buildingsNear(-5000, 10))
})

test('the nearest centre of landmarks and customers names the district, not its rectangle', () => {
  // The places of "oeste" stand at x 20400 and 21040, those of "este" at 22600 to 25000.
  expect([20720, 22000, 22200].map((x) => world.districtAt(x, 14900).id)).toEqual(['oeste', 'oeste', 'este'])
})

test('a reachable point lies on a road, near, and where it is wanted', () => {
  for (let n = 0; n < 50; n++) {
    const { x, y } = world.reachablePointNear(20500, 14900, 480, (px) => px < 20400)
    expect(world.onRoad(x, y)).toBe(true)
    expect(Math.hypot(x - 20500, y - 14900)).toBeLessThanOrEqual(480)
    expect(x).toBeLessThan(20400)
  }
  // This point lies at sea; the nearest street runs 1,180 px north of it.
  const ashore = world.reachablePointNear(22500, 16200, 300)
  expect(Math.hypot(ashore.x - 22500, ashore.y - 16200)).toBeLessThan(1180 + 24)
  expect(world.reachablePointNear(50000, 40000, 480, () => false)).toEqual({ x: 50000, y: 40000 })
})

test('a relief waits for its neighbours and is made once', async () => {
  const growing = createWorld(fixtureManifest, fixtureTileIndex())
  const hill = { x0: 24100, y0: 14100, x1: 24200, y1: 14200 }
  await growing.loadTile(12, 7)
  expect(growing.residentElevationTiles(hill)).toEqual([])
  await growing.ready(24100, 14100)
  const [mesh] = growing.residentElevationTiles(hill)
  expect(mesh).toMatchObject({ key: 7 * 40 + 12, size: 2000, segments: 25, side: 26 })
  expect(mesh.heightsM).toHaveLength(676)
  expect(mesh.heightsM[5 * 26 + 2]).toBeCloseTo(growing.groundZAt(24160, 14400))
  expect(growing.residentElevationTiles(hill)[0]).toBe(mesh)
})
