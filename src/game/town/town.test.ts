import { beforeEach, expect, test } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { animals, boats, gulls, pedestrians, type TrafficCar, traffic, vendors } from '../figures.ts'
import { Game } from '../run/Game.ts'
import { nextRoadFor, stepTraffic } from './traffic.ts'

const baths = { x0: 20600, y0: 14600, x1: 20800, y1: 14800, cx: 20700, cy: 14700 }

beforeEach(() => playIn({ balneario: baths }, { peopled: true }))

const startAt = (x: number, y: number) => Game.startExplore({ x, y, weather: 'sunny' })

test('the town is full within a moment, everybody on ground of their own', () => {
  startAt(22300, 15000)
  drive(0.2)
  expect([traffic, vendors, animals, gulls, boats].map(({ length }) => length)).toEqual([14, 10, 8, 16, 6])
  const walkers = pedestrians.filter(({ road }) => road)
  expect(pedestrians.length).toBeGreaterThanOrEqual(64)
  for (const { x, y } of walkers) expect(world.surfaceAt(x, y)).toBe(Surface.ACERA)
  for (const { x, y } of traffic) expect(world.onRoad(x, y)).toBe(true)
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

  const lost = carOn([20500, 14000, 20500, 14500], 60)
  expect(nextRoadFor(lost)).toBeUndefined()
  for (let step = 0; step < 120; step++) stepTraffic(lost, 1 / 60)
  expect(lost.y).toBeLessThan(14400)
  expect(lost.x).toBeCloseTo(20510.25, 0)
})
