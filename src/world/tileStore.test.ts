import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from './createWorld.ts'
import { encodeTile } from './tileFormat.ts'
import type { TileIndex } from './tileTypes.ts'

const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  warn.mockClear()
})

const sea = encodeTile({ tc: 0, tr: 0, x: 0, y: 0, cols: 500, rows: 500 }, { grid: new Uint8Array(250_000) })

/** The fixture's town, with tile files for the open sea around it too. */
function everywhere() {
  const town = fixtureTileIndex()
  const requests: string[] = []
  const index: TileIndex = {
    has: () => true,
    async load(tc, tr) {
      requests.push(`${tc}_${tr}`)
      return town.has(tc, tr) ? town.load(tc, tr) : sea
    },
  }
  return { requests, world: createWorld(fixtureManifest, index) }
}

test('the camera pulls in the tiles around it, its own first, and leaves the far ones behind', async () => {
  const { requests, world } = everywhere()
  world.update(100, 100)
  expect(requests.length).toBeLessThan(6)
  for (let frame = 0; frame < 40; frame++) world.update(100, 100)
  expect(requests).toHaveLength(16)
  expect(requests.slice(0, 3).sort()).toEqual(['0_0', '0_1', '1_0'])

  const at = (tc: number, tr: number) => world.tileResident(tc * 2000, tr * 2000)
  await Promise.all(
    [
      [26, 10],
      [20, 4],
      [25, 15],
    ].map(([tc, tr]) => world.loadTile(tc, tr)),
  )
  const changes = world.changes
  world.update(41000, 21000)
  expect([at(26, 10), at(20, 4), at(25, 15)]).toEqual([false, false, true])
  expect(world.changes).toBeGreaterThan(changes)
})

test('a tile is asked for once, and outside the grid there is none', async () => {
  const { requests, world } = everywhere()
  const loading = world.loadTile(10, 7)
  expect(world.loadTile(10, 7)).toBe(loading)
  expect(world.loadTile(10, 7)).toBe(world.loadTile(10, 7))
  expect(await loading).toBe(world.loadTile(10, 7))
  expect(requests).toEqual(['10_7'])
  expect([world.loadTile(40, 0), world.loadTile(0, -1)]).toEqual([null, null])
  expect(await world.ready(21000, 15000, 100, 100)).toHaveLength(8)
  expect(await world.ready(21000, 15000, 100, 100)).toEqual([])
})

test('a tile that fails is tried again after 2 s, then ever more rarely, with one warning', async () => {
  const index = fixtureTileIndex()
  const world = createWorld(fixtureManifest, index)
  index.absent.add('10_7')
  const tries = () => index.requests.filter((place) => place === '10_7').length
  const play = async (seconds: number, x = 23000) => {
    for (let frame = 0; frame < seconds * 10; frame++) {
      world.update(x, 15000)
      await vi.advanceTimersByTimeAsync(100)
    }
  }
  await play(1.9)
  expect(tries()).toBe(1)
  await play(28)
  expect(tries()).toBe(4)
  await play(270)
  expect(tries()).toBe(9)
  expect(warn).toHaveBeenCalledTimes(1)
  expect(warn.mock.calls[0][0]).toBe('[world2d] tile 10_7 failed')
  // First the network comes back, then the player stands on the very tile that fails.
  world.retryTiles()
  await play(0.1)
  expect(tries()).toBe(10)
  await play(100, 21000)
  expect(tries()).toBeGreaterThan(30)

  const known = () => [world.groundKnown(21000, 15000), world.groundKnown(100, 100)]
  expect(known()).toEqual([false, true])
  index.absent.clear()
  await world.loadTile(10, 7)
  expect(known()).toEqual([true, true])
})

test('an answer that is not a tile counts as a failure', async () => {
  const world = createWorld(fixtureManifest, { has: () => true, load: async () => ({ error: 'offline' }) as never })
  expect(await world.loadTile(10, 7)).toBeUndefined()
  expect(world.tileResident(21000, 15000)).toBe(false)
  expect(warn).toHaveBeenCalledTimes(1)
})

test('a burst of tiles is decoded one a frame, the nearest first', async () => {
  let frame = () => {}
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => {
    frame = run
  })
  const { world } = everywhere()
  world.update(21000, 15000)
  const counts: number[] = []
  for (let n = 0; n < 3; n++) {
    await vi.advanceTimersByTimeAsync(1)
    frame()
    await vi.advanceTimersByTimeAsync(1)
    counts.push(world.changes)
  }
  expect(counts).toEqual([1, 2, 3])
  expect(world.tileResident(21000, 15000)).toBe(true)
})

test('painters get the same list until a tile arrives', async () => {
  const { world } = everywhere()
  await Promise.all([world.loadTile(10, 7), world.loadTile(11, 7)])
  const tiles = world.visibleTiles(21999, 14000, 22000, 14010)
  expect(tiles.map((tile) => tile.tc)).toEqual([10, 11])
  expect(world.visibleTiles(21000, 14500, 22500, 15500)).toBe(tiles)
  expect(world.visibleTiles(-5000, -5000, -3000, -3000)).toEqual([])
  await world.loadTile(10, 8)
  expect(world.visibleTiles(21000, 14500, 22500, 16500)).toHaveLength(3)
})

test('a rectangle that ends at a lamp still finds it', async () => {
  const { world } = everywhere()
  await world.loadTile(10, 7)
  const onFirst = { x0: 20000, y0: 14000, x1: 20080, y1: 15100 }
  expect(world.lampsIn(onFirst)).toHaveLength(1)
  expect(world.lampsIn(onFirst, 80)).toHaveLength(2)
})
