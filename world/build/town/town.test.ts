// Tests the builder's rules on a small corner of the world.

import { expect, test } from 'vitest'
import { Surface } from '../../../src/world/enums.ts'
import { layYard } from '../../../src/world/lots.ts'
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../../src/world/polygon.ts'
import type { FileBuilding, FileRoad } from '../../../src/world/tileTypes.ts'
import { fits, flood, reachedWithin } from '../../check/reach.ts'
import { type AtlasRoad, type CoastRing, type Group, roadWidths } from '../atlas/read.ts'
import { cutLayers, type Features, nothing } from '../cut.ts'
import { paintCoast } from '../ground/coast.ts'
import { cutMedians } from '../ground/medians.ts'
import { paintDecks, paintMedians, paintStreets } from '../ground/paving.ts'
import { groundAt, makeGround, paintLine } from '../ground/raster.ts'
import { clearScraps } from '../ground/scraps.ts'
import { countIn, dealGroups } from './groups.ts'
import { dealHouses, oldHouses } from './houses.ts'
import { placeLamps } from './lamps.ts'
import { isFree, makeLattice, occupy, plotOfTile, SQUARE_PX, STANDING } from './lattice.ts'
import { lineNewStreets, makeRoom } from './newStreets.ts'
import { placePois } from './pois.ts'
import { layYards } from './yards.ts'

const street = (id: string, pts: number[], more: Partial<AtlasRoad> = {}): AtlasRoad => {
  const cls = more.cls ?? 'residential'
  const flags = { gravel: false, barro: false, bridge: false, elev: false, apart: false }
  return { id, cls, w: roadWidths[cls], pts, ...flags, dark: new Set(), isNew: false, at: id, ...more }
}
const ring = (kind: CoastRing['kind'], x0: number, y0: number, x1: number, y1: number, picture = false): CoastRing => ({
  id: kind,
  kind,
  picture,
  pts: [x0, y0, x1, y0, x1, y1, x0, y1],
})

// The test's town: an avenue from west to east, a street across it, and the sea in the south.
const avenue = street('avenue', [100, 500, 1900, 500], { cls: 'primary' })
const calle = street('calle', [1000, 100, 1000, 900])
const shore = [ring('land', 0, 0, 2000, 1000), ring('beach', 0, 960, 2000, 1040)]

function town(roads: AtlasRoad[]) {
  const ground = makeGround()
  paintCoast(ground, shore)
  paintStreets(ground, roads)
  return ground
}

test('land, water and sand lie over one another as they are drawn', () => {
  const ground = makeGround()
  paintCoast(ground, [
    ring('beach', 80, 0, 400, 100),
    ring('water', 0, 0, 100, 400),
    ring('land', 0, 0, 400, 400),
    ring('beach', 200, 20, 300, 60),
    ring('land', 400, 0, 800, 400, true),
  ])
  expect([50, 90, 150, 250, 500].map((x) => groundAt(ground, x, 50))).toEqual([
    Surface.WATER,
    Surface.BEACH,
    Surface.BEACH,
    Surface.LAND,
    Surface.WATER,
  ])
})

test('streets cross without a sidewalk between them', () => {
  const ground = town([avenue, calle])
  const along = [538, 542, 546, 550, 554].map((y) => groundAt(ground, 800, y))
  expect(along).toEqual([Surface.ROAD, Surface.ACERA, Surface.ACERA, Surface.ACERA, Surface.LAND])
  expect([440, 460, 500, 540, 560].map((y) => groundAt(ground, 1000, y))).toEqual(Array(5).fill(Surface.ROAD))
})

test('of streets and squares that overlap, the ground has what the picture shows on top', () => {
  const dirt = street('dirt', [400, 100, 400, 900], { barro: true })
  const side = street('side', [400, 300, 700, 300])
  const square = {
    id: 'square',
    use: 'paving' as const,
    ground: Surface.BOULEVARD,
    w: 0,
    ang: 0,
    pts: [1500, 500, 1600, 500, 1600, 700, 1500, 700],
  }
  const ground = makeGround()
  paintCoast(ground, shore)
  paintStreets(ground, [dirt, side, avenue], [square])
  const seen = {
    'an avenue across dirt': [400, 500],
    'dirt past a side street': [410, 300],
    'an avenue by a square': [1550, 510],
    'the square': [1550, 600],
  }
  expect(Object.values(seen).map(([x, y]) => groundAt(ground, x, y))).toEqual([
    Surface.ROAD,
    Surface.BARRO,
    Surface.ROAD,
    Surface.BOULEVARD,
  ])
})

test('a few cells of kerb between carriageways become asphalt, an island stays', () => {
  const ground = town([avenue])
  const kerb = (x: number, cells: number) => paintLine(ground, [x, 502, x + cells * 4, 502], 2.5, Surface.ACERA, true)
  kerb(400, 6)
  kerb(800, 20)
  clearScraps(ground, 120, 130)
  expect([410, 840].map((x) => groundAt(ground, x, 502))).toEqual([Surface.ROAD, Surface.ACERA])
})

test('a pier ends square and is just as wide as it is drawn', () => {
  const ground = makeGround()
  const pier = { id: 'pier', name: '', pts: [1024, 200, 1024, 600], w: 40, style: 'concrete', surface: 'bridge', seaEnd: 'last' }
  paintDecks(ground, [], [pier], [])
  const count = (at: (i: number) => [number, number]) =>
    Array.from({ length: 300 }, (_, i) => groundAt(ground, ...at(i * 4 + 2))).filter(Boolean).length
  expect(count((x) => [x, 400])).toBe(10)
  expect(count((y) => [1024, y])).toBe(100)
})

test('lamps stand on both sides in turn, and never on another carriageway', () => {
  const roads = [
    avenue,
    street('calle', [1000, 100, 1000, 900], { dark: new Set([2]) }),
    street('lane', [300, 700, 300, 900], { cls: 'service' }),
  ]
  const lamps = placeLamps(roads, [], town(roads))
  expect(lamps.filter(({ road }) => road.id === 'calle').map(({ lamp }) => [lamp.x, lamp.y])).toEqual([
    [974, 180],
    [974, 340],
    [1027, 420],
    [1027, 580],
    [974, 660],
    [1027, 740],
    [974, 820],
  ])
  expect(lamps[0].lamp).toEqual({ x: 180, y: 547, ang: 0, type: 'warm' })
  expect(lamps.some(({ road }) => road.id === 'lane')).toBe(false)
})

test('an avenue’s planted strip opens at its crossings', () => {
  const runs = cutMedians([{ id: 'strip', plants: 'paseo_median', pts: [200, 500, 1800, 500] }], [avenue, calle])
  expect(runs.map(({ median: { pts } }) => [pts[0], pts[pts.length - 2]])).toEqual([
    [200, 956],
    [1044, 1800],
  ])
  const ground = town([avenue, calle])
  paintMedians(ground, runs)
  expect([800, 1000].map((x) => groundAt(ground, x, 500))).toEqual([Surface.LAND, Surface.ROAD])

  // Between two strips side by side there must be no road: coins and customers would be out of reach there.
  const kerbs = [490, 510].map((y, i) => ({ id: `kerb-${i}`, plants: '' as const, pts: [200, y, 800, y] }))
  paintMedians(ground, cutMedians(kerbs, [calle]))
  expect([480, 500, 520].map((y) => groundAt(ground, 400, y))).toEqual([Surface.ROAD, Surface.LAND, Surface.ROAD])
})

test('houses are dealt in the number that a tile has, each on free land', () => {
  const ground = town([avenue, calle])
  const lattice = makeLattice(ground, [avenue, calle], [])
  const old = oldHouses({ id: 'old', use: 'casonas', w: 0, ang: 0, pts: [1100, 600, 1240, 600, 1240, 660, 1100, 660] }, lattice)
  const rows = [600, 620, 640].map((y) => old.filter(({ pts }) => pts[1] === y + 2))
  expect(rows.map((row) => row.reduce((sum, { pts }) => sum + pts[2] - pts[0] + 4, 0))).toEqual([140, 140, 140])
  expect(old[0].pts[2] - old[0].pts[0]).toBe(76)

  const free = makeLattice(ground, [avenue, calle], [])
  const houses = dealHouses(lattice, plotOfTile(0), 120)
  expect(houses).toHaveLength(120)
  const squares = [...old, ...houses].flatMap(({ pts: [x0, y0, x1, , , y1] }) => {
    const found: string[] = []
    for (let x = x0 - 2; x < x1; x += SQUARE_PX)
      for (let y = y0 - 2; y < y1; y += SQUARE_PX) found.push(`${x / SQUARE_PX} ${y / SQUARE_PX}`)
    return found
  })
  expect(new Set(squares).size).toBe(squares.length)
  expect(squares.every((square) => isFree(free, ...(square.split(' ').map(Number) as [number, number])))).toBe(true)
})

test('a group has its number of houses in its place, those that stand there already among them, and nobody else builds there', () => {
  const ground = town([avenue, calle])
  const lattice = makeLattice(ground, [avenue, calle], [])
  const place = [1100, 600, 1300, 600, 1300, 900, 1100, 900]
  const corner: FileBuilding = { pts: [1102, 602, 1138, 602, 1138, 638, 1102, 638], color: '', roof: '', wnd: 0 }
  occupy(lattice, corner.pts, STANDING)
  const standing = { buildings: [corner], trees: [], palms: [] }
  const group: Group = { id: 'corner', what: 'houses', n: 9, kinds: new Map([['56x36', 2]]), pts: place }
  dealGroups([group], lattice, standing, { sizes: new Map(), species: new Map() })
  expect(countIn(group, standing)).toBe(9)
  expect(standing.buildings.filter(({ pts: [x0, y0, x1, , , y1] }) => x1 - x0 === 56 && y1 - y0 === 36)).toHaveLength(2)
  expect(countIn(group, { buildings: dealHouses(lattice, plotOfTile(0), 400) })).toBe(0)
})

test('a new street gets houses and trees of its own, and only what stands in its way makes room', () => {
  const ground = town([avenue])
  const buildings = dealHouses(makeLattice(ground, [avenue], []), plotOfTile(0), 150)
  const trees = [
    { x: 1000, y: 300, s: 1 },
    { x: 300, y: 700, s: 1 },
  ]
  const roads = [avenue, { ...calle, isNew: true }]
  const grown = town(roads)
  const lattice = makeLattice(grown, roads, [])
  const left = makeRoom({ ...nothing, buildings, trees }, [], ground, grown)
  const lined = lineNewStreets(left, { ground: grown, lattice, lamps: placeLamps(roads, [], grown), medianRuns: [], ways: [] })

  const toStreet = ({ pts: [x0, y0, x1, , , y1] }: FileBuilding) => nearestOnPolyline(calle.pts, (x0 + x1) / 2, (y0 + y1) / 2).d
  const gone = buildings.filter((house) => !lined.buildings.includes(house))
  const come = lined.buildings.filter((house) => !buildings.includes(house))
  expect([gone.length > 0, gone.every((house) => toStreet(house) < 60)]).toEqual([true, true])
  expect([come.length > 20, come.every((house) => toStreet(house) > 40 && toStreet(house) < 110)]).toEqual([true, true])
  expect([lined.trees.includes(trees[0]), lined.trees.includes(trees[1]), lined.trees.length > 5]).toEqual([false, true, true])
})

test('a town block is laid out in yards wherever nothing else is, and the country around it in meadows', () => {
  // Four slanting streets around a block of some 560 × 400 px.
  const around = [
    street('north', [300, 260, 940, 300]),
    street('east', [940, 300, 900, 800]),
    street('south', [900, 800, 260, 760]),
    street('west', [260, 760, 300, 260]),
  ]
  const ground = town(around)
  const lattice = makeLattice(ground, around, [])
  const features = { ...nothing, buildings: dealHouses(lattice, plotOfTile(0), 90), trees: [{ x: 610, y: 530, s: 1 }] }
  const church = [480, 440, 560, 440, 560, 500, 480, 500]
  const yards = layYards(ground, features, [church])

  // Looks at every tenth px inside the block, except near the kerb.
  const found = { yard: 0, bare: 0, twice: 0 }
  for (let y = 320; y < 740; y += 10) {
    for (let x = 340; x < 860; x += 10) {
      const standing = [church, ...features.buildings.map(({ pts }) => pts)].filter((pts) => pointInFlatRing(x, y, pts)).length
      // A garden may lie on a lawn.
      const laid = yards.some(({ poly }) => pointInFlatRing(x, y, poly))
      if (standing + Number(laid) > 1) found.twice++
      else if (!standing) found[laid ? 'yard' : 'bare']++
    }
  }
  expect(found.twice).toBeLessThan(5)
  expect(found.yard).toBeGreaterThan(found.bare * 3)
  // Meadows and yards with a tree of the town get no garden.
  for (const [x, y] of [
    [610, 530],
    [1500, 100],
  ])
    expect(yards.filter(({ poly }) => pointInFlatRing(x, y, poly)).map(({ use }) => use)).toEqual(['lot'])
  expect(new Set(yards.map(({ id }) => id)).size).toBe(yards.length)
})

test('between two carriageways lies grass from kerb to kerb', () => {
  const around = [
    street('north', [300, 300, 900, 300]),
    street('south', [300, 385, 900, 385]),
    street('west', [300, 300, 300, 385]),
    street('east', [900, 300, 900, 385]),
  ]
  const ground = town(around)
  const yards = layYards(ground, nothing, [])
  const strip = yards.find(({ poly }) => pointInFlatRing(600, 342, poly))!
  for (const x of [400, 850]) expect(pointInFlatRing(x, 342, strip.poly)).toBe(true)
})

test('a yard goes on beneath the sidewalk of a slanting street, and its walls run up to it without leaning', () => {
  const slanting = street('slanting', [100, 260, 1300, 340])
  const ground = town([slanting])
  const house = [600, 344, 640, 344, 640, 380, 600, 380]
  const lawn = layYards(ground, { ...nothing, buildings: [{ pts: house } as FileBuilding] }, []).find(({ poly }) =>
    pointInFlatRing(400, 500, poly),
  )!
  const sidewalkEnd = slanting.w / 2 + 12
  for (let x = 200; x < 1200; x += 10) {
    const y = 260 + (x - 100) / 15 + sidewalkEnd - 2
    if (x < 580 || x > 660) expect(`${x} ${pointInFlatRing(x, y, lawn.poly)}`).toBe(`${x} true`)
  }
  const corners = lawn.poly.flatMap((x, i) => (i % 2 ? [] : [[x, lawn.poly[i + 1]]]))
  const besideHouse = corners.filter(([x, y]) => x > 580 && x < 660 && y < 400)
  // The outline runs up along one wall and down along the other.
  expect(besideHouse.map(([x]) => x)).toEqual([644, 596, 596, 640])
})

test('where two streets would put their lamps in one place, the second has its own across the street, or farther along', () => {
  const along = [300, 500, 460, 500]
  const roads = [street('there', along), street('back', [460, 553, 300, 553]), street('again', along), street('once-more', along)]
  expect(placeLamps(roads, [], town(roads)).map(({ lamp: { x, y } }) => [x, y])).toEqual([
    [380, 527],
    [380, 580],
    [380, 474],
    [404, 527],
  ])
})

test('houses and lamps keep off a railway, wherever it runs along the street or across it', () => {
  const track = { id: 'track', pts: [100, 547, 1380, 547, 1380, 300] }
  const lamps = placeLamps([avenue], [track], town([avenue]))
  expect(lamps.slice(0, 3).map(({ lamp: { x, y } }) => [x, y])).toEqual([
    [180, 555],
    [260, 454],
    [340, 555],
  ])
  expect(lamps.map(({ lamp }) => nearestOnPolyline(track.pts, lamp.x, lamp.y).d).filter((d) => d < 8)).toEqual([])
  const houses = dealHouses(makeLattice(town([avenue]), [avenue], [track]), plotOfTile(0), 200)
  expect(houses.filter(({ pts }) => pts[1] < 560 && pts[5] > 534 && pts[2] > 90 && pts[0] < 1390)).toEqual([])
})

test('a business has its name on a house, a park on a green, and the others where they are', () => {
  const house = (x: number): FileBuilding => ({ pts: [x, 400, x + 36, 400, x + 36, 416, x, 416], color: '', roof: '', wnd: 1 })
  const row = (name: string, cat: string, x: number, stall?: true) => ({ name, cat, pts: [x, 420], at: name, ...(stall && { stall }) })
  const rows = [
    row('Soda', 'amenity=restaurant', 150),
    row('Bar', 'amenity=bar', 150),
    row('Parque', 'leisure=park', 330),
    row('Bomba', 'amenity=fuel', 150),
    row('Copaluz', 'amenity=fast_food', 250, true),
    row('Taller', 'shop=car_repair', 900),
    row('Pizza', 'amenity=fast_food', 400),
  ]
  const green = layYard('grass', [180, 430, 240, 470], [180, 430, 240, 430, 240, 470, 180, 470])
  // Squares have no buildings, and schools have no green.
  const lot = (x: number, use: string) => ({ ...layYard('grass', [x, 400, x + 40, 440], [x, 400, x + 40, 400, x + 40, 440, x, 440]), use })
  const placed = placePois([], rows, [house(100), house(160), house(220)], [lot(380, 'plaza'), lot(310, 'school')], [green])
  expect(placed.map(({ name, x }) => [name, x])).toEqual([
    ['Soda', 178],
    ['Bar', 118],
    ['Parque', 210],
    ['Bomba', 150],
    ['Copaluz', 250],
    ['Taller', 900],
    ['Pizza', 238],
  ])
})

test('a feature stands whole in every tile that it touches, a point in one', () => {
  const road: FileRoad = { cls: 'residential', w: 41, pts: [3900, 500, 4000, 2500] }
  const tiles = cutLayers({
    ...nothing,
    roads: [road],
    lamps: [{ x: 4000, y: 1999, ang: 0, type: 'warm' }],
    mangroves: [{ x: 2010, y: 3000, r: 16 }],
  })
  const holding = (layer: keyof Features) => tiles.flatMap((tile, i) => (tile[layer] ? `${i % 40}_${Math.floor(i / 40)}` : []))
  expect([holding('roads'), holding('lamps'), holding('mangroves')]).toEqual([['1_0', '2_0', '1_1', '2_1'], ['2_0'], ['0_1', '1_1']])
  expect(tiles[1].roads![0]).toBe(road)
})

test('a hull gets only where it fits', () => {
  const lane = street('lane', [1000, 700, 1000, 950], { cls: 'service', w: 16 })
  const ground = town([avenue, street('calle', [400, 500, 400, 900]), lane])
  flood(ground, 200, 500, { street: 9.1, deck: 10.8 })
  expect([reachedWithin(ground, 1800, 500, 8), reachedWithin(ground, 400, 880, 8), reachedWithin(ground, 1000, 900, 8)]).toEqual([
    true,
    true,
    false,
  ])
  expect([fits(ground, 1000, 1100, 12, true), fits(ground, 1000, 1045, 12, true)]).toEqual([true, false])
})
