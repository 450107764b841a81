import { beforeEach, expect, test, vi } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { carOn, type Pts, streetOf } from '../../../test/streets.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { EditorFeature } from '../../world/manifestTypes.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { footing } from '../drive/footing.ts'
import {
  animals,
  boats,
  type Driver,
  gullFlocks,
  gulls,
  pedestrians,
  placedVehicles,
  schools,
  type Train,
  traffic,
  trains,
  vendors,
} from '../figures.ts'
import { Game } from '../run/Game.ts'
import { state } from '../state.ts'
import { spawnAnimal, stepAnimal } from './animals.ts'
import { stepBus } from './buses.ts'
import { busStops, leadsToStop } from './busStops.ts'
import { spawnGullFlock, stepGullFlock } from './gulls.ts'
import { stepPerson } from './movements.ts'
import { newPerson } from './person.ts'
import { isWrongWay, waysOn } from './streets.ts'
import { setPopulationAnchor, spawnMin } from './surroundings.ts'
import { driveIntoFlock } from './touches.ts'
import { emptyTown, refreshPopulation, stepTown } from './town.ts'
import { placeInLane, spawnTraffic, stepTraffic } from './traffic.ts'
import { isTrainComing, newTrain } from './trains.ts'
import { spawnVendor } from './vendors.ts'
import { stepPedestrian, walkAlong } from './walkers.ts'

const baths = { x0: 20600, y0: 14600, x1: 20800, y1: 14800, cx: 20700, cy: 14700 }

beforeEach(() => playIn({ balneario: baths }, { peopled: true }))

const startAt = (x: number, y: number) => Game.startExplore({ x, y, weather: 'sunny' })

test('the town is full within a moment, everybody on ground of their own', () => {
  startAt(22300, 15000)
  drive(0.2)
  for (const group of [vendors, animals, gulls, boats]) expect(group.length).toBeGreaterThan(3)
  // Only one street is near, and no cars queue on it.
  expect(traffic.length).toBeGreaterThan(1)
  const walkers = pedestrians.filter((person) => person.moves === 'walk')
  expect(pedestrians.length).toBeGreaterThan(20)
  for (const { x, y } of walkers) expect([Surface.ACERA, Surface.ROAD]).toContain(world.surfaceAt(x, y))
  for (const { x, y } of traffic) expect(world.onRoad(x, y)).toBe(true)
})

test('a second run, too, begins among people', () => {
  startAt(22300, 15000)
  drive(2)
  startAt(22300, 15000)
  drive(0.2)
  expect(pedestrians.filter(({ x, y }) => Math.hypot(x - state.p.x, y - state.p.y) < spawnMin).length).toBeGreaterThan(3)
})

test('where a bus finds no room for long, there are cars all the same', async () => {
  // The only main street with a stop begins a little too far from the player.
  await playIn({ signs: [{ x: 21048, y: 16060, kind: 'bus', ang: Math.PI / 2, hw: 40.5 }] }, { peopled: true })
  startAt(21000, 15450)
  drive(1)
  expect(traffic.length).toBeGreaterThan(0)
})

test('a lonely road is not crowded: nobody sets out at the heels of another', () => {
  startAt(22300, 15000)
  drive(1 / 60)
  const walkers = pedestrians.filter((person) => person.moves === 'walk')
  const together = walkers.filter((one) =>
    walkers.some((other) => other !== one && other.where.road === one.where.road && Math.abs(other.where.s - one.where.s) < 55),
  )
  expect(together).toEqual([])
})

test('nobody is placed where the ground is still on its way', async () => {
  await playIn({ balneario: baths }, { loaded: false, peopled: true })
  startAt(21000, 15000)
  Game.setAttract(true)
  drive(1 / 60)
  expect([traffic, pedestrians, gulls, boats, animals].flat()).toEqual([])
})

test('a street that ends on the middle of another leads onto it, either way, and round the corner in a curve', () => {
  const pts: Pts = [20500, 14000, 20500, 15000]
  expect(waysOn(carOn(pts, 60)).map(({ road, s, dir }) => [road.name, s, dir])).toEqual([
    ['Avenida Uno', 500, 1],
    ['Avenida Uno', 500, -1],
  ])
  const seen = new Set<boolean>()
  for (let tries = 0; tries < 20; tries++) {
    const turning = carOn(pts, 60)
    turning.s = 800
    placeInLane(turning)
    let farthest = 0
    for (let step = 0; step < 480; step++) {
      stepTraffic(turning, 1 / 60, false)
      farthest = Math.max(farthest, turning.y)
    }
    const right = turning.x < 20500
    seen.add(right)
    expect(turning.y).toBeCloseTo(15000 + (right ? -10.25 : 10.25), 0)
    // A car that turns right stays on the near side all the way.
    if (right) expect(farthest).toBeLessThan(14995)
  }
  expect(seen.size).toBe(2)
})

test('a driver who has waited at a junction stays with the way that is free now', () => {
  const car = carOn([20500, 14000, 20500, 15000], 60)
  car.s = 900
  traffic.splice(0, 99, car)
  stepTraffic(car, 1 / 60, false)
  const { bend } = car
  car.held = 9
  stepTraffic(car, 1 / 60, false)
  expect(car.bend).toBe(bend)
})

const layStreets = (...roads: TileRoad[]) => setWorld({ ...world, visibleTiles: () => [{ roads, rails: [], medians: [] }] as never })

test('who comes to an avenue joins it, rather than turn back sharply into the next side street', () => {
  const avenue = streetOf([20000, 15000, 21000, 15000], { w: 81 })
  const sideStreet = streetOf([20500, 15030, 20200, 15130])
  const coming = { road: streetOf([20300, 15500, 20500, 15030]), dir: 1 } as const
  layStreets(sideStreet, avenue)
  expect(waysOn(coming).map(({ road }) => road)).toEqual([avenue, avenue])
  layStreets(sideStreet)
  expect(waysOn(coming).map(({ road }) => road)).toEqual([sideStreet])
})

test('a bus looks for its stop only once on streets that end beside each other', () => {
  const road = streetOf([20000, 15000, 20500, 15000])
  layStreets(road, streetOf([20505, 15400, 20505, 15010]))
  expect(leadsToStop({ road, s: 400, dir: 1 })).toBe(false)
})

test('a ramp runs with the near lane of the main road beside it', () => {
  const wrongWays = (y: number) => {
    const road = streetOf([20300, y, 20700, y], { cls: 'trunk_link', w: 70 })
    return ([1, -1] as const).filter((dir) => isWrongWay({ road, dir, s: 200 }))
  }
  layStreets(streetOf([21000, 15000, 20000, 15000], { cls: 'trunk', w: 93 }))
  expect([14940, 15060, 15300].map(wrongWays)).toEqual([[1], [-1], []])
})

test('two who meet where streets cross at a slant get by without a touch, the one on the greater street first', () => {
  const [one, two] = [carOn([20000, 15000, 21000, 15000], 60), carOn([20600, 15200, 20000, 14850], 60)]
  two.road.w = 34
  two.s = 25
  traffic.splice(0, 99, one, two)
  let closest = Number.POSITIVE_INFINITY
  for (let step = 0; step < 900; step++) {
    for (const car of [one, two]) stepTraffic(car, 1 / 60, false)
    closest = Math.min(closest, Math.hypot(one.x - two.x, one.y - two.y))
    expect(one.v).toBe(60)
  }
  expect(closest).toBeGreaterThan(15)
})

test('at a dead end a car turns round in a curve, within the street', () => {
  const lost = carOn([20500, 14000, 20500, 14500], 60)
  expect(waysOn(lost)).toEqual([])
  let { ang } = lost
  for (let step = 0; step < 900; step++) {
    stepTraffic(lost, 1 / 60, false)
    expect(Math.abs(shortestTurn(lost.ang - ang)) * 60).toBeLessThan(4)
    expect(Math.abs(lost.x - 20500)).toBeLessThan(20.5 - lost.h / 2)
    ang = lost.ang
  }
  expect(lost.y).toBeLessThan(14400)
  expect(lost.x).toBeCloseTo(20510.25, 0)
})

test('a bus halts level with the stop on its side, takes in who waits there, and drives on; nobody waits in side streets', async () => {
  // The second stop is for buses in the other direction.
  const places = [
    [20952, 16501],
    [21048, 16501],
    [20703, 15028],
  ]
  await playIn({ signs: places.map(([x, y]) => ({ x, y, kind: 'bus', ang: Math.PI / 2, hw: 40.5 })) })
  startAt(20900, 16000)
  drive(0.1)
  const waiting = () => busStops().map((stop) => pedestrians.filter((person) => person.moves === 'wait' && person.where === stop).length)
  expect(waiting()).toEqual([3, 3, 0])

  const bus: Driver = { ...carOn([21000, 16200, 21000, 17200], 80), kind: 'bus' }
  bus.road.w = 81
  placeInLane(bus)
  const halts = new Set<number>()
  for (let step = 0; step < 720; step++) {
    stepBus(bus, 1 / 60, false)
    if (bus.doors) halts.add(bus.y)
  }
  expect(halts.size).toBe(1)
  expect(Math.abs([...halts][0] - 16501)).toBeLessThanOrEqual(2)
  expect(bus.y).toBeGreaterThan(16550)
  drive(1)
  expect(waiting()).toEqual([0, 3, 0])
})

test('no car sets out where the customer waits', () => {
  startAt(22300, 15000)
  const customer = { id: 'ana', name: 'Ana', x: 22100, y: 15010, district: 'oeste', line: '' }
  state.carrying = { kioskId: 'kios_oeste', product: 'copaluz', customer, melt: 0, total: 99 }
  setPopulationAnchor(22300, 15000)
  traffic.length = 0
  const cars = Array.from({ length: 400 }, spawnTraffic).filter((car) => car !== undefined)
  expect(cars.length).toBeGreaterThan(50)
  expect(Math.min(...cars.map(({ x, y }) => Math.hypot(x - customer.x, y - customer.y)))).toBeGreaterThan(40)
})

test('most buses set out towards a stop', async () => {
  await playIn({ signs: [{ x: 20952, y: 16501, kind: 'bus', ang: Math.PI / 2, hw: 40.5 }] }, { peopled: true })
  setPopulationAnchor(21000, 16501)
  traffic.length = 0
  const buses = Array.from({ length: 400 }, spawnTraffic).filter((car) => car?.kind === 'bus')
  const coming = buses.filter((bus) => bus!.dir > 0 && bus!.y < 16501)
  expect(coming.length).toBeGreaterThan(0.7 * buses.length)
})

test.each([
  ['crosses a side street', 24, [20850, 21060]],
  ['turns back where the sidewalk ends', -24, [20810, 20850]],
])('a walker %s, and goes round a bend without a hop', (_, v, [from, to]) => {
  const { surfaceAt } = world
  setWorld({ ...world, surfaceAt: (x, y) => (x < 20800 ? Surface.ROAD : surfaceAt(x, y)) })
  const pts = [20500, 15000, 20900, 15000, 21400, 14995]
  const road = { ...carOn([20500, 15000, 21400, 15000], 0).road!, pts, cum: [0, 400, 900], len: 900 }
  const walker = newPerson('walk', walkAlong(road, 350, 1, 26.5), { x: 20850, y: 15026.5, v })
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.5)
  stepPedestrian(walker, 1 / 60)
  const reached: number[] = []
  for (let step = 0; step < 540; step++) {
    const { x, y } = walker
    stepPedestrian(walker, 1 / 60)
    expect(Math.hypot(walker.x - x, walker.y - y)).toBeLessThan(0.5)
    reached.push(walker.x)
  }
  luck.mockRestore()
  expect(Math.min(...reached)).toBeGreaterThan(from - 5)
  expect(v > 0 ? reached.at(-1)! : Math.max(...reached)).toBeGreaterThan(to)
})

test('a walker goes over a railway, but not along it', () => {
  const rails = [
    [20850, 14700, 20850, 15300],
    [21100, 15027, 21700, 15027],
  ].map((pts) => ({ pts }))
  setWorld({ ...world, visibleTiles: () => [{ roads: [], rails, medians: [] }] as never })
  const walker = newPerson('walk', walkAlong(streetOf([20500, 15000, 21400, 15000]), 300, 1, 26.5), { x: 20800, y: 15026.5, v: 24 })
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.5)
  let farthest = 0
  for (let step = 0; step < 900; step++) {
    stepPedestrian(walker, 1 / 60)
    farthest = Math.max(farthest, walker.x)
  }
  luck.mockRestore()
  expect(farthest).toBeGreaterThan(21060)
  expect(farthest).toBeLessThan(21092)
})

test('no cart stands on a railway, and no animal wanders onto it', () => {
  const rails = [{ pts: [18000, 15026, 24000, 15026] }]
  setWorld({ ...world, visibleTiles: () => [{ roads: [], rails, medians: [] }] as never })
  setPopulationAnchor(21000, 15026)
  const carts = Array.from({ length: 200 }).flatMap(() => spawnVendor() ?? [])
  const strays = Array.from({ length: 50 }).flatMap(() => spawnAnimal() ?? [])
  for (let step = 0; step < 300; step++) for (const stray of strays) stepAnimal(stray, 0.1)
  const nearest = (things: { y: number }[]) => Math.min(...things.map(({ y }) => Math.abs(y - 15026)))
  expect(nearest(carts)).toBeGreaterThan(14)
  expect(nearest(strays)).toBeGreaterThan(7)
})

test('no cart stands with its wheels in the sea', () => {
  setWorld({ ...world, surfaceAt: (_, y) => (y > 15026 ? Surface.WATER : Surface.BEACH), groundKnown: () => true })
  setPopulationAnchor(21000, 15026)
  const carts = Array.from({ length: 400 }).flatMap(() => spawnVendor() ?? [])
  expect(carts.length).toBeGreaterThan(100)
  expect(Math.max(...carts.map(({ y }) => y))).toBeLessThan(15015)
})

test('on a scrap of sidewalk nobody paces to and fro: they stand, and cross the street one day', () => {
  const { surfaceAt } = world
  setWorld({ ...world, surfaceAt: (x, y) => (y > 15000 && Math.abs(x - 20800) > 8 ? Surface.ROAD : surfaceAt(x, y)) })
  const walker = newPerson('walk', walkAlong(streetOf([20500, 15000, 21400, 15000]), 300, 1, 26.5), { x: 20800, y: 15026.5, v: 24 })
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.5)
  for (let step = 0; step < 60; step++) stepPedestrian(walker, 1 / 60)
  expect(walker.where.shutIn).toBe(true)
  luck.mockReturnValue(0)
  for (let step = 0; step < 84; step++) stepPedestrian(walker, 1 / 60)
  luck.mockRestore()
  expect(walker.y).toBeCloseTo(14973.5)
})

test('a train is waited for where it will be soon, and where it comes back from the end of its rail', () => {
  const rail = { pts: [0, 0, 2000, 0], cum: [0, 2000], len: 2000 }
  const seen = [1000, 1990].map((s) => {
    trains.splice(0, 9, newTrain(rail, s, 1, 60))
    return [180, 60, -60, -140].map((far) => isTrainComing(s + far, 0, 10))
  })
  trains.length = 0
  expect(seen).toEqual([
    [true, true, true, false],
    [false, false, true, true],
  ])
})

test('cars and walkers wait until a train has passed', () => {
  const rails = [{ pts: [20850, 14700, 20850, 15300] }]
  setWorld({ ...world, visibleTiles: () => [{ roads: [], rails, medians: [] }] as never })
  const car = carOn([20600, 15000, 21600, 15000], 60)
  traffic.splice(0, 99, car)
  const walker = newPerson('walk', walkAlong(streetOf([20500, 15000, 21400, 15000]), 300, 1, 26.5), { x: 20800, y: 15026.5, v: 24 })
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.5)
  const walkAndDrive = () => {
    for (let step = 0; step < 600; step++) {
      stepTraffic(car, 1 / 60, false)
      stepPedestrian(walker, 1 / 60)
    }
    return [car.x + car.w / 2, walker.x]
  }
  trains.splice(0, 9, { x: 20850, y: 15000, taken: [20850, 14900, 20850, 15100] } as Train)
  for (const x of walkAndDrive()) expect(x).toBeLessThan(20843)
  trains.length = 0
  for (const x of walkAndDrive()) expect(x).toBeGreaterThan(20900)
  luck.mockRestore()
})

test('fishers stay on their pier while the player drives to and fro', async () => {
  await playIn(
    {
      piers: [{ id: 'muelle', name: '', pts: [22600, 15560, 22600, 16190], w: 40, style: 'concrete', surface: 'bridge', seaEnd: null }],
    },
    { peopled: true },
  )
  setWorld({ ...world, surfaceAt: () => Surface.BRIDGE })
  const fishers = () => pedestrians.filter(({ moves }) => moves === 'fish')
  const seen = [22600, 21250, 22600, 20000, 22600].map((x) => {
    setPopulationAnchor(x, 15000)
    refreshPopulation()
    refreshPopulation()
    return fishers().length
  })
  expect(seen).toEqual([11, 11, 11, 0, 11])
  expect(fishers().map(({ x }) => x - 22600)).toEqual([13, -13, 13, -13, 13, -13, 13, -13, 13, -13, 13])
})

test('the panga of the baths turns before the shore, also where the baths reach farther', async () => {
  // The sea begins at 22000.
  await playIn({ balneario: { x0: 21900, y0: 15650, x1: 22200, y1: 15850, cx: 22100, cy: 15750 } }, { peopled: true })
  setPopulationAnchor(22100, 15500)
  refreshPopulation()
  const panga = boats.find(({ balneario }) => balneario)!
  const reached: number[] = []
  for (let step = 0; step < 1200; step++) {
    stepTown(0.1, false)
    reached.push(panga.x)
  }
  expect([Math.min(...reached), Math.max(...reached)]).toEqual([expect.closeTo(22024, -1), expect.closeTo(22176, -1)])
})

test('on a small pitch fans make room for each other without a hop', async () => {
  const footprint = [21000, 14700, 21084, 14700, 21084, 14744, 21000, 14744]
  const pitch = { x0: 21000, y0: 14700, x1: 21084, y1: 14744, cx: 21042, cy: 14722, ang: 0, footprint, outline: footprint }
  await playIn({ stadiums: [pitch] }, { peopled: true })
  setPopulationAnchor(21042, 14722)
  emptyTown()
  refreshPopulation()
  const fans = pedestrians.filter(({ moves }) => moves === 'cheer')
  const hops: number[] = []
  for (let step = 0; step < 1800; step++) {
    const before = fans.map(({ x, y }) => ({ x, y }))
    for (const fan of fans) stepPerson(fan, 1 / 60)
    hops.push(...fans.map(({ x, y }, n) => Math.hypot(x - before[n].x, y - before[n].y)))
  }
  expect(fans).toHaveLength(3)
  expect(Math.max(...hops)).toBeLessThan(2)
})

test('gulls settle where they leave a way past, and never wander into the middle of a street', () => {
  startAt(22300, 15000)
  drive(1 / 60)
  const flocks = Array.from({ length: 200 }).flatMap(() => spawnGullFlock() ?? [])
  expect(new Set(flocks.map(({ x, y }) => world.surfaceAt(x, y)))).toEqual(new Set([Surface.BEACH]))
  for (let seconds = 0; seconds < 300; seconds++) for (const flock of flocks) stepGullFlock(flock, 1)
  expect(flocks.filter(({ x, y }) => Math.abs(y - 15000) < 20 || Math.abs(x - 21000) < 20)).toEqual([])
})

const calm = { vx: 0, vy: 0, ph: 0, x: 21000, y: 14700 }

test('the town touches who drives into it, and nobody behind the menus', () => {
  startAt(21000, 14700)
  const player = { x: 21000, y: 14700, speed: 41 }
  const flock = { ...calm, r: 54, birds: [], spooked: 0 }
  const meet = (withPlayer: boolean) => {
    emptyTown()
    Object.assign(state, { particles: [], gullBlind: 0, vehicleKey: 'panga', runCoins: 0 })
    Object.assign(state.p, player)
    pedestrians.push(newPerson('stand', undefined, calm))
    gullFlocks.splice(0, 99, flock)
    schools.splice(0, 99, { ...calm, r: 50, fleet: [], taken: false })
    stepTown(1 / 60, withPlayer)
    stepTown(1 / 60, withPlayer)
    return [state.particles.length, state.gullBlind, state.runCoins]
  }
  expect(meet(false)).toEqual([0, 0, 0])
  expect(meet(true)).toEqual([12, 0.55, 40])
  player.speed = 40
  expect(meet(true)[0]).toBe(0)
  state.crossing.active = true
  expect(meet(true)[2]).toBe(0)
  expect(state.crossing.fish).toBe(6)
})

test('gulls steal no order beside the kiosk that has just handed it over, and none at sea', () => {
  startAt(21000, 14700)
  const flock = { ...calm, r: 54, birds: [], spooked: 0 }
  const keepsOrder = (kioskX: number) => {
    Object.assign(state, { carrying: { customer: {} }, nextKiosk: { x: kioskX, y: 14700 } })
    Object.assign(state.p, { x: 21000, y: 14700 })
    for (let seconds = 0; seconds < 30; seconds++) driveIntoFlock(flock, 1)
    return state.carrying !== null
  }
  expect([keepsOrder(21040), keepsOrder(21200)]).toEqual([true, false])
  footing.afloat = true
  expect(keepsOrder(21200)).toBe(true)
  footing.afloat = false
})

test('what the map editor placed is there once its ground is, and a slip in it does no harm', async () => {
  const at = (id: string, type: string, x: number, y: number, properties: Record<string, unknown>): EditorFeature => ({
    id,
    type,
    geometry: { kind: 'point', point: [x, y] },
    properties,
  })
  const editorFeatures: EditorFeature[] = [
    {
      id: 'ring',
      type: 'route',
      geometry: {
        kind: 'line',
        points: [
          [20300, 15000],
          [20400, 15000],
          [20400, 15010],
        ],
      },
    },
    at('lorry', 'placed-vehicle', 20300, 14900, { vehicleKey: 'pickup', vehicleBehavior: 'traffic', routeId: 'ring', speed: '50' }),
    at('lost', 'placed-vehicle', 20300, 14900, { vehicleKey: 'constructor', vehicleBehavior: 'traffic', routeId: 'none', angle: 90 }),
    at('vecina', 'npc', 20300, 15026, { npcType: 'resident' }),
    at('misplaced', 'npc', 20300, 15000, { npcType: 'resident' }),
    at('guide', 'npc', 20300, 15026, { npcType: 'tourist', routeId: 'ring' }),
  ]
  await playIn({ editorFeatures }, { peopled: true, loaded: false })
  startAt(20300, 14950)
  expect(pedestrians).toEqual([])
  await world.ready(20300, 14950, 3000, 2000)
  drive(1)
  expect(placedVehicles).toMatchObject([{ editorId: 'lost', vehicleKey: 'scooter', ang: Math.PI / 2 }])
  const lorry = traffic.find(({ editorId }) => editorId === 'lorry')!
  expect([lorry.x - 20300, lorry.y]).toEqual([expect.closeTo(50, 0), 15000])
  expect(pedestrians.flatMap(({ editorId }) => editorId ?? [])).toEqual(['vecina', 'guide'])
})
