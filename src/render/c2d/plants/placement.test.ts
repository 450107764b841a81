/*
 * Checks where trees, woods and mangroves are placed, and that mangroves and palms reach the
 * screen as often as they should. Tests that need ground open a new world and then load tiles by
 * hand, since placement reads the surface from loaded tiles. The painting tests put a recording
 * context into the shared `drawing.currentContext` and count or compare the calls it notes. Many
 * expected numbers are pinned results of the hashes, so a changed hash input or spacing shows up
 * here.
 */
import { beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../../test/recordingContext.ts'
import { flora } from '../../../assets/flora.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import { layLot } from '../../../world/lots.ts'
import type { Cuadra, Parcel } from '../../../world/manifestTypes.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { drawing } from '../drawing.ts'
import { touchesHouse } from './footing.ts'
import { mangroveSpecies, paintMangroves } from './mangroves.ts'
import { paintPalms } from './palms.ts'
import { roadsideTrees } from './roadsideTrees.ts'
import { ontoMedians } from './townTrees.ts'
import { woodSpecies, woodTrees } from './woods.ts'

beforeAll(installCanvasTypes)

/**
 * Replaces the current world, which the placing code reads through `world`. Tiles have to be
 * loaded again afterwards, and plants that an earlier call put into a tile are gone.
 */
const openWorld = (cuadras: Cuadra[] = [], parcels: Parcel[] = []) =>
  setWorld(createWorld({ ...fixtureManifest, cuadras, parcels }, fixtureTileIndex()))

/**
 * A straight road along y = 15000, so its angle is 0 and the sidewalk trees differ from it only in
 * y. The cast is needed because just the fields that the placing reads are filled in.
 */
const road = (x0: number, x1: number) =>
  ({ cls: 'residential', w: 41, pts: [x0, 15000, x1, 15000], cum: [0, x1 - x0], len: x1 - x0, bridge: 0 }) as unknown as TileRoad

test('almendros stand on the sidewalks of a street, but not of a bridge or a short end', async () => {
  openWorld()
  await world.loadTile(10, 7)
  const trees = roadsideTrees(road(21000, 21500))
  expect(trees).toHaveLength(9)
  // The first tree stands 28.93 px above the road's middle: half the width of 41 gives 20.5, and
  // the rest comes from the sidewalk share and the tree's own chance.
  expect(trees[0].x).toBeCloseTo(21078.91, 2)
  expect(trees[0].y).toBeCloseTo(14971.07, 2)
  expect(trees[0].s).toBeCloseTo(0.7213, 4)
  // This road is 69 px long, one less than the shortest that gets trees.
  expect(roadsideTrees(road(21100, 21169))).toEqual([])
  expect(roadsideTrees({ ...road(21000, 21500), bridge: 1 })).toEqual([])
})

test('a sidewalk gets its trees when its ground has arrived', async () => {
  openWorld()
  await world.loadTile(10, 7)
  // One road object is used throughout, because the last line expects the very same array for it
  // while no new tile arrives.
  const street = road(21500, 22500)
  const before = roadsideTrees(street).length
  await world.loadTile(11, 7)
  expect(roadsideTrees(street).length).toBeGreaterThan(before)
  expect(roadsideTrees(street)).toBe(roadsideTrees(street))
})

test('trees near a planted avenue stand in one row, 24 px apart or more', () => {
  const pairs = [{ centre: [0, 100, 1000, 100], sep: 20, w: 10 }]
  const tree = (x: number, y: number) => ({ x, y, s: 1, k: 'higueron' })
  const trees = [tree(500, 119), tree(200, 119.1), tree(476, 90), tree(523.9, 100)]
  // A tree 19 px from the centre line is moved onto it, one 19.1 px away stays put. On the line,
  // 476 and 500 are 24 px apart and both remain, while 523.9 is only 23.9 px from 500 and is
  // dropped.
  expect(ontoMedians(trees, pairs)).toEqual([tree(200, 119.1), tree(476, 100), tree(500, 100)])
})

test('a wood keeps to its outline, hides neither house nor church, and stands once where the boxes of two overlap', async () => {
  const block = (id: string, poly: number[]): Cuadra => {
    const box = { x0: 20400, y0: 14600, x1: 20900, y1: 14960 }
    return { id, name: id, poly, ...box, cx: 0, cy: 0, surfaceClass: 'LAND', groundPreset: 'cuadra', wood: 'monte' }
  }
  // The two triangles share a diagonal and fill the same box, so a search by box alone would plant
  // both woods over the whole of it.
  const west = [20400, 14600, 20900, 14600, 20400, 14960]
  const east = [20900, 14600, 20900, 14960, 20400, 14960]
  const churchyard = [20620, 14640, 20720, 14640, 20720, 14730, 20620, 14730]
  openWorld([block('west', west), block('east', east)], [layLot({ id: 'iglesia', name: 'Iglesia', use: 'church', poly: churchyard })])
  await world.loadTile(10, 7)
  const trees = woodTrees({ x0: 20000, y0: 14000, x1: 21000, y1: 15000 })
  expect(new Set(trees.map(({ x }) => x)).size).toBe(trees.length)
  expect(trees.length).toBeGreaterThan(50)
  for (const { x, y } of trees) expect(pointInFlatRing(x, y, west) || pointInFlatRing(x, y, east)).toBe(true)
  expect(trees.filter(({ x, y }) => x >= 20500 && x <= 20560 && y >= 14860)).toEqual([])
  // The bare strip goes on to y = 14755, 25 px below the churchyard's lower edge at 14730, because
  // a tree rises up the screen from its foot and would cover what stands behind it.
  expect(trees.filter(({ x, y }) => x >= 20620 && x <= 20720 && y >= 14640 && y < 14755)).toEqual([])
  expect(woodSpecies(flora.mixes.monte, 500, 300)).toBe('cedro_amargo')
})

test('a trunk stands beside a house, not on its wall', async () => {
  openWorld()
  await world.loadTile(10, 7)
  // The blocked stretch is even around y = 14900: 43 px to either side still touches the house, 50
  // px no longer does.
  expect([14850, 14857, 14900, 14943, 14950].map((y) => touchesHouse(20498, y))).toEqual([false, true, true, true, false])
})

test('a mangrove that two tiles hold is drawn once', async () => {
  const shownWith = async (copies: number) => {
    openWorld()
    await world.ready(22000, 14500, 400, 200)
    const view = { x0: 21800, y0: 14400, x1: 22200, y1: 14600 }
    const tiles = world.visibleTiles(view.x0, view.y0, view.x1, view.y1)
    expect(tiles).toHaveLength(2)
    // Both tiles get an object of their own, so the double can be recognised by its position but
    // not by identity.
    for (const tile of tiles.slice(0, copies)) tile.mangroves = [{ x: 22000, y: 14500, r: 30 }]
    const { ctx, named } = recordingContext()
    drawing.currentContext = ctx
    paintMangroves(view, 0)
    return named('drawImage').length
  }
  expect(await shownWith(1)).toBe(1)
  expect(await shownWith(2)).toBe(1)
})

test('a mangrove without a species gets one by its place', () => {
  expect(mangroveSpecies({ x: 20500, y: 14800 })).toBe(flora.species.mangle_pinuela)
  // An id that is given but unknown throws; the mix steps in only when `k` is empty.
  expect(() => mangroveSpecies({ x: 0, y: 0, k: 'sauce' })).toThrow('unknown mangrove species: sauce')
})

test('a palm is painted once while it is in view, and its crown follows the wind', async () => {
  openWorld()
  await world.loadTile(10, 7)
  const [tile] = world.visibleTiles(20000, 14000, 21000, 15000)
  tile.palms = [{ x: 100, y: 100, s: 1, sway: 0 }]
  const view = { x0: 0, y0: 0, x1: 200, y1: 200 }
  const { ctx, calls, named } = recordingContext()
  drawing.currentContext = ctx
  const crownAt = (t: number, sway = 0) => {
    calls.length = 0
    tile.palms[0].sway = sway
    paintPalms([tile], view, t)
    // No fill lands on this context: the crown is filled on its own bitmap and arrives as one
    // `drawImage`, and the trunk is a stroke.
    expect(named('fill')).toEqual([])
    return named('drawImage')[0].args
  }
  const [picture, x, y] = crownAt(0)
  // A quarter of the sway's period later the palm leans 2 px to the side.
  expect(crownAt(Math.PI / 2)).toEqual([picture, (x as number) + 2, y])
  // With the right edge at 50 the palm at x = 100 is out of view, and the album lets its picture
  // go. The next call therefore has to paint another.
  paintPalms([tile], { ...view, x1: 50 }, 0)
  const [another, leaning] = crownAt(0, Math.PI / 2)
  expect(another).not.toBe(picture)
  expect(leaning).toBe((x as number) + 2)
  const drawn = (bitmap: unknown) => (bitmap as { recording: { calls: unknown } }).recording.calls
  // The second picture was asked for at a phase of a quarter turn, yet holds the same calls as the
  // first, because crowns are painted with no sway and the lean is added when the picture is
  // placed.
  expect(drawn(another)).toEqual(drawn(picture))
})
