import { beforeEach, expect, test } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { EditorFeature } from '../../world/manifestTypes.ts'
import { animals, boats, gullFlocks, gulls, pedestrians, placedVehicles, schools, type TrafficCar, traffic, vendors } from '../figures.ts'
import { Game } from '../run/Game.ts'
import { state } from '../state.ts'
import { busStops } from './busStops.ts'
import { setPopulationAnchor } from './surroundings.ts'
import { emptyTown, refreshPopulation, stepTown } from './town.ts'
import { nextRoadFor, stepTraffic } from './traffic.ts'

const baths = { x0: 20600, y0: 14600, x1: 20800, y1: 14800, cx: 20700, cy: 14700 }

beforeEach(() => playIn({ balneario: baths }, { peopled: true }))

const startAt = (x: number, y: number) => Game.startExplore({ x, y, weather: 'sunny' })

test('the town is full within a moment, everybody on ground of their own', () => {
  startAt(22300, 15000)
  drive(0.2)
  expect([vendors, animals, gulls, boats].map(({ length }) => length)).toEqual([10, 8, 16, 6])
  // There is one street only.
  expect(traffic.length).toBeGreaterThan(8)
  const walkers = pedestrians.filter(({ road }) => road)
  expect(pedestrians.length).toBeGreaterThan(20)
  for (const { x, y } of walkers) expect([Surface.ACERA, Surface.ROAD]).toContain(world.surfaceAt(x, y))
  for (const { x, y } of traffic) expect(world.onRoad(x, y)).toBe(true)
})

test('a lonely road is not crowded: nobody sets out at the heels of another', () => {
  startAt(22300, 15000)
  drive(1 / 60)
  const walkers = pedestrians.filter(({ road }) => road)
  const together = walkers.filter((one) =>
    walkers.some((other) => other !== one && other.road === one.road && Math.abs(other.s! - one.s!) < 55),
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

const carOn = (pts: [number, number, number, number], v: number): TrafficCar => {
  const len = Math.hypot(pts[2] - pts[0], pts[3] - pts[1])
  const none = { x0: 0, y0: 0, x1: 0, y1: 0 }
  const road = { cls: 'residential', w: 41, bridge: 0, barro: 0, gravel: 0, elev: 0, pts, cum: [0, len], len, aabb: none } as const
  return {
    road: { ...road, cum: [0, len] },
    s: len,
    dir: 1,
    lane: 10.25,
    v,
    x: pts[2],
    y: pts[3],
    ang: 0,
    color: '',
    w: 23,
    h: 12,
    kind: 'car',
  }
}

test('a street that ends on the middle of another leads onto it, either way; a dead end turns back', () => {
  const car = carOn([20500, 14000, 20500, 15000], 60)
  const ways = new Set(Array.from({ length: 40 }, () => nextRoadFor(car)).map((way) => `${way?.road.name} ${way?.s} ${way?.dir}`))
  expect([...ways].sort()).toEqual(['Avenida Uno 500 -1', 'Avenida Uno 500 1'])
  // Who turns right stays on the near side all the way, and ends up in its lane.
  for (let tries = 0; tries < 20; tries++) {
    const turning = { ...carOn([20500, 14000, 20500, 15000], 60), s: 940 }
    let farthest = 0
    for (let step = 0; step < 180; step++) {
      stepTraffic(turning, 1 / 60)
      farthest = Math.max(farthest, turning.y)
    }
    const right = turning.x < 20500
    expect(turning.y).toBeCloseTo(15000 + (right ? -10.25 : 10.25), 0)
    if (right) expect(farthest).toBeLessThan(14995)
  }

  const lost = carOn([20500, 14000, 20500, 14500], 60)
  expect(nextRoadFor(lost)).toBeUndefined()
  for (let step = 0; step < 120; step++) stepTraffic(lost, 1 / 60)
  expect(lost.y).toBeLessThan(14400)
  expect(lost.x).toBeCloseTo(20510.25, 0)
})

test('a bus halts beside the stop on its side, takes in who waits there, and drives on', async () => {
  // The second is the other direction's.
  const signs = [15028, 14980].map((y) => ({ x: 22703, y, kind: 'bus', ang: 0, hw: 20.5 }))
  await playIn({ signs }, { peopled: true })
  startAt(22600, 14900)
  drive(0.1)
  const waiting = () => busStops().map((stop) => pedestrians.filter((person) => person.phase === 'wait' && person.stop === stop).length)
  expect(waiting()).toEqual([3, 3])

  const road = traffic.find((car) => car.road?.name === 'Avenida Uno')!.road
  const bus: TrafficCar = { ...carOn([0, 0, 1, 0], 80), road, s: 2400, x: 22400, y: 15010, kind: 'bus' }
  traffic.push(bus)
  const halts = new Set<number>()
  for (let second = 0; second < 12; second += 0.1) {
    drive(0.1)
    if (bus.doors) halts.add(bus.x)
  }
  expect(halts.size).toBe(1)
  expect(Math.abs([...halts][0] - 22703)).toBeLessThanOrEqual(15)
  expect(bus.x).toBeGreaterThan(22750)
  expect(waiting()).toEqual([0, 3])
})

test('fishers stay on their pier while the player drives to and fro', async () => {
  await playIn(
    {
      piers: [{ id: 'muelle', name: '', pts: [22600, 15560, 22600, 16190], w: 40, style: 'concrete', surface: 'bridge', seaEnd: null }],
    },
    { peopled: true },
  )
  setWorld({ ...world, surfaceAt: () => Surface.BRIDGE })
  const fishers = () => pedestrians.filter(({ pier }) => pier === 'muelle')
  const seen = [22600, 21250, 22600, 20000, 22600].map((x) => {
    setPopulationAnchor(x, 15000)
    refreshPopulation()
    refreshPopulation()
    return fishers().length
  })
  expect(seen).toEqual([11, 11, 11, 0, 11])
  expect(fishers().map(({ face }) => face)).toEqual([-1, 1, -1, 1, -1, 1, -1, 1, -1, 1, -1])
})

const calm = { vx: 0, vy: 0, ph: 0, x: 21000, y: 14700 }

test('the town touches who drives into it, and nobody behind the menus', () => {
  startAt(21000, 14700)
  const player = { x: 21000, y: 14700, speed: 41 }
  const flock = { ...calm, r: 54, birds: [], spooked: 0 }
  const meet = (withPlayer: boolean) => {
    emptyTown()
    Object.assign(state, { particles: [], gullBlind: 0, hitT: 0, vehicleKey: 'panga', runCoins: 0 })
    Object.assign(state.p, player, { vx: 0 })
    traffic.push({ ...carOn([0, 0, 1, 0], 0), x: 21010, y: 14700, editorRoute: [] })
    pedestrians.push({ ...calm, ang: 0, v: 0, hue: 0, stationary: true })
    gullFlocks.splice(0, 99, flock)
    schools.splice(0, 99, { ...calm, r: 50, fleet: [], taken: false })
    stepTown(1 / 60, withPlayer)
    stepTown(1 / 60, withPlayer)
    return [state.p.vx, state.particles.length, state.gullBlind, state.hitT, state.runCoins]
  }
  expect(meet(false)).toEqual([0, 0, 0, 0, 0])
  expect(meet(true)).toEqual([-7, 12, 0.55, 1.5, 40])
  player.speed = 40
  expect(meet(true)[1]).toBe(0)
  state.crossing.active = true
  expect(meet(true)[4]).toBe(0)
  expect(state.crossing.fish).toBe(6)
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
