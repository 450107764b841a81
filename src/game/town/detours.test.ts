import { beforeEach, expect, test, vi } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { carOn, streetOf } from '../../../test/streets.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { setWorld, world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { type Driver, pedestrians, type Train, traffic, trains } from '../figures.ts'
import { Game } from '../run/Game.ts'
import { state } from '../state.ts'
import { placeAhead, turnRound } from './bends.ts'
import { newPerson } from './person.ts'
import { placeInLane, stepTraffic } from './traffic.ts'
import { crossStreet, stepPedestrian, walkAlong } from './walkers.ts'

beforeEach(() => playIn())

interface Box {
  x: number
  y: number
  w: number
  h: number
  ang?: number
}

/** Whether the car touches the box. */
function touches(car: Driver, { x, y, w, h, ang = 0 }: Box): boolean {
  const cos = Math.cos(car.ang)
  const sin = Math.sin(car.ang)
  for (let along = -1; along <= 1; along += 0.25) {
    for (const across of [-1, 0, 1]) {
      const px = car.x + (cos * along * car.w - sin * across * car.h) / 2
      const py = car.y + (sin * along * car.w + cos * across * car.h) / 2
      const dx = (px - x) * Math.cos(ang) + (py - y) * Math.sin(ang)
      const dy = (py - y) * Math.cos(ang) - (px - x) * Math.sin(ang)
      if (Math.abs(dx) < w / 2 && Math.abs(dy) < h / 2) return true
    }
  }
  return false
}

/** Puts the player at a place. The only car comes along Avenida Uno from the west. */
function meet(player: { x: number; y: number; across?: boolean }, car = carOn([21300, 15000, 22300, 15000], 70)) {
  const { x, y, across } = player
  Game.startExplore({ x, y, angle: across ? Math.PI / 2 : 0, vehicleKey: 'pickup', weather: 'sunny' })
  drive(1 / 60)
  Object.assign(state.p, { x, y })
  traffic.splice(0, 99, car)
  const { w, h } = state.veh
  return { car, standing: { x, y, w: across ? h : w, h: across ? w : h } }
}

/** Drives the car for some seconds, and returns what can be seen meanwhile. */
function watch(car: Driver, seconds: number, things: Box[], withPlayer = true) {
  const seen = { touched: false, sharpestTurn: 0, slid: 0, waited: 0, offStreet: false }
  for (let step = 0; step < 60 * seconds; step++) {
    const { x, y, ang } = car
    stepTraffic(car, 1 / 60, withPlayer)
    seen.touched ||= things.some((thing) => touches(car, thing))
    seen.sharpestTurn = Math.max(seen.sharpestTurn, Math.abs(shortestTurn(car.ang - ang)) * 60)
    seen.slid = Math.max(seen.slid, Math.abs((car.y - y) * Math.cos(car.ang) - (car.x - x) * Math.sin(car.ang)) * 60)
    seen.waited = Math.max(seen.waited, car.held)
    seen.offStreet ||= world.surfaceAt(car.x, car.y) !== Surface.ROAD
  }
  return seen
}

const groundIs = (surface: Surface, where: (x: number, y: number) => boolean) => {
  const { surfaceAt } = world
  setWorld({ ...world, surfaceAt: (x, y) => (where(x, y) ? surface : surfaceAt(x, y)) })
}

test('a car drives round a player who stands in its lane, in a curve and without a stop, and back into the lane', () => {
  const { car, standing } = meet({ x: 21500, y: 15010 })
  const seen = watch(car, 9, [standing])
  expect(seen).toMatchObject({ touched: false, waited: 0, offStreet: false })
  expect(seen.sharpestTurn).toBeLessThan(2)
  expect(seen.slid).toBeLessThan(25)
  expect(car.x).toBeGreaterThan(21600)
  expect(car.y).toBeCloseTo(15010.25, 0)
})

test('a car makes way for a player who comes towards it in its lane', () => {
  const { car, standing } = meet({ x: 21800, y: 15010 })
  for (; standing.x > 21300; standing.x--) {
    Object.assign(state.p, { x: standing.x, a: Math.PI, speed: 60 })
    expect(watch(car, 1 / 60, [standing]).touched).toBe(false)
  }
})

test('round a bend, too, nobody pulls out before a car that comes towards them', () => {
  groundIs(Surface.ROAD, (x) => x > 0)
  const pts = [21300, 15000, 21500, 15000, 21660, 15120, 22300, 15120]
  const bent = { pts, cum: [0, 200, 400, 1040], len: 1040 }
  for (let away = 100; away < 400; away += 20) {
    const { car, standing } = meet({ x: 21470, y: 15010 }, carOn([21300, 15000, 22300, 15000], 70, bent))
    const oncoming: Driver = { ...carOn([21300, 15000, 22300, 15000], 70, bent), s: 70 + away, dir: -1 }
    car.s = 70
    placeInLane(car)
    placeInLane(oncoming)
    traffic.push(oncoming)
    for (let step = 0; step < 60 * 20; step++) {
      stepTraffic(oncoming, 1 / 60, true)
      expect(watch(car, 1 / 60, [standing, oncoming]).touched).toBe(false)
    }
    expect(car.x).toBeGreaterThan(21600)
  }
})

test('behind the menus nobody sees the player', () => {
  const { car, standing } = meet({ x: 21500, y: 15010 })
  expect(watch(car, 9, [standing], false).touched).toBe(true)
})

test('whoever waits for the player with a ring around them is driven round, too', () => {
  const { car } = meet({ x: 21500, y: 15200 })
  const customer = { id: 'ana', name: 'Ana', x: 21500, y: 15012, district: 'oeste', line: '' }
  state.carrying = { kioskId: 'kios_oeste', product: 'copaluz', customer, melt: 0, total: 99 }
  expect(watch(car, 9, [{ ...customer, w: 8, h: 8 }]).touched).toBe(false)
  expect(car.x).toBeGreaterThan(21600)
})

test('a player who pushes from behind keeps no car from going round somebody, and back into its lane', () => {
  const { car } = meet({ x: 21300, y: 15010 })
  const customer = { id: 'ana', name: 'Ana', x: 21500, y: 15012, district: 'oeste', line: '' }
  state.carrying = { kioskId: 'kios_oeste', product: 'copaluz', customer, melt: 0, total: 99 }
  for (let step = 0; step < 60 * 9; step++) {
    Object.assign(state.p, { x: car.x - 22, y: car.y, a: car.ang, speed: car.v })
    stepTraffic(car, 1 / 60, true)
  }
  expect(car.x).toBeGreaterThan(21600)
  expect(car.y).toBeCloseTo(15010.25, 0)
})

test.each([
  ['beside it', 21300],
  ['just behind its end', 21450],
  ['just before its end', 21530],
])('no car goes round over a planted median, with the player %s', (_, from) => {
  const avenue = carOn([21300, 15000, 22300, 15000], 70, { w: 81 })
  groundIs(Surface.ACERA, (_, y) => Math.abs(y - 15000) < 52)
  groundIs(Surface.ROAD, (_, y) => Math.abs(y - 15000) < 40)
  groundIs(Surface.LAND, (x, y) => x > from && Math.abs(y - 15000) < 5)
  const { car, standing } = meet({ x: 21500, y: 15020 }, avenue)
  const hedge = { x: from + 500, y: 15000, w: 1000, h: 6 }
  expect(watch(car, 15, [standing, hedge])).toMatchObject({ touched: false, offStreet: false })
  expect(car.x).toBeGreaterThan(21600)
})

test('a bus goes round a player shortly before the end of its street', () => {
  const bus = { ...carOn([21380, 15000, 21600, 15000], 70), w: 41, h: 14 }
  const { standing } = meet({ x: 21500, y: 15010 }, bus)
  expect(watch(bus, 6, [standing]).touched).toBe(false)
  expect(bus.x).toBeGreaterThan(21540)
})

test('with a vehicle across a narrow street a car takes the sidewalk, past those who stand there', () => {
  const { car, standing } = meet({ x: 21500, y: 15000, across: true })
  const people = [15024, 15030].map((y) => ({ x: 21500, y, w: 4, h: 4 }))
  for (const { x, y } of people) pedestrians.push(newPerson('stand', undefined, { x, y, v: 0 }))
  const seen = watch(car, 20, [standing, ...people])
  expect(seen.touched).toBe(false)
  expect(car.x).toBeGreaterThan(21600)
  expect(car.y).toBeCloseTo(15010.25, 0)
})

test('a car that somebody stops close before backs up to get round', () => {
  const { car, standing } = meet({ x: 21500, y: 15010 })
  car.s = 173
  car.v = 0
  stepTraffic(car, 1 / 60, false)
  expect(touches(car, standing)).toBe(false)
  expect(watch(car, 15, [standing]).touched).toBe(false)
  expect(car.x).toBeGreaterThan(21600)
})

test('without any way past a car turns round', () => {
  groundIs(Surface.LAND, (_, y) => Math.abs(y - 15000) > 20)
  const { car, standing } = meet({ x: 21600, y: 15000, across: true })
  Object.assign(state.veh, { w: 40 })
  for (let second = 0; second < 30 && car.dir > 0; second++) expect(watch(car, 1, [{ ...standing, h: 40 }]).touched).toBe(false)
  expect(car.dir).toBe(-1)
})

test('a car that turns round beside its lane begins where it is', () => {
  const car = { ...carOn([21300, 15000, 22300, 15000], 70), aside: -16, detour: -16 }
  car.bend = turnRound(car, car.s + 20)
  const { x, y } = placeAhead(car, 20)
  const next = placeAhead(car, 20.1)
  expect(Math.hypot(next.x - x, next.y - y)).toBeLessThan(1)
})

test('nothing jams for good: a car gets by another that never drives on', () => {
  const car = carOn([21300, 15000, 22300, 15000], 70)
  traffic.splice(0, 99, car, { ...carOn([21500, 15000, 21600, 15000], 0), kind: 'bus' })
  watch(car, 45, [], false)
  expect(car.x).toBeGreaterThan(21550)
})

test.each([
  ['comes up from behind', { x: -32, y: 0, a: 0, speed: 70 }],
  ['leans on its side', { x: 5, y: -15, a: Math.PI / 2, speed: 5 }],
])('a car drives on if the player %s', (_, { x, y, ...player }) => {
  const { car } = meet({ x: 21300, y: 15010 })
  for (let step = 0; step < 120; step++) {
    Object.assign(state.p, { x: car.x + x, y: car.y + y, ...player })
    stepTraffic(car, 1 / 60, true)
  }
  expect(car.v).toBe(70)
})

test.each([
  ['in the lane', 15004],
  ['on the middle of the street', 15000],
])('where a track runs %s, a car makes way for the train', (_, y) => {
  const car = carOn([20600, 15000, 21600, 15000], 60)
  traffic.splice(0, 99, car)
  const train = { x: 0, y, taken: [0, 0, 0, 0] }
  for (train.x = 21100; train.x > 20500; train.x--) {
    train.taken = [train.x - 180, y, train.x + 100, y]
    trains.splice(0, 9, train as Train)
    expect(watch(car, 1 / 60, [{ x: train.x + 40, y, w: 120, h: 14 }], false).touched).toBe(false)
  }
  trains.length = 0
  watch(car, 2, [], false)
  expect(car.y).toBeCloseTo(15010.25, 0)
})

/** Somebody who walks east on the southern sidewalk of the street, which cars drive along. */
const walkerAt = (x: number) =>
  newPerson('walk', walkAlong(streetOf([20500, 15000, 21400, 15000]), x - 20500, 1, 26.5), { x, y: 15026.5, ang: 0, v: 24 })

test('cars and walkers who cross the street let each other by', () => {
  for (let away = 30; away < 120; away += 10) {
    const car = carOn([20500, 15000, 21400, 15000], 70)
    car.s = 300 - away
    placeInLane(car)
    const walker = walkerAt(20800)
    traffic.splice(0, 99, car)
    pedestrians.splice(0, 99, walker)
    crossStreet(walker)
    for (let step = 0; step < 300 && walker.where.crossing; step++) {
      stepPedestrian(walker, 1 / 60)
      expect(watch(car, 1 / 60, [{ x: walker.x, y: walker.y, w: 4, h: 4 }], false).touched).toBe(false)
    }
    expect(walker.y).toBeCloseTo(14973.5)
    watch(car, 5, [], false)
    expect(car.x).toBeGreaterThan(20900)
  }
})

test('nobody walks into a car that stands on the sidewalk', () => {
  const car = { ...carOn([20500, 15000, 21400, 15000], 0), x: 20850, y: 15026 }
  const walker = walkerAt(20800)
  traffic.splice(0, 99, car)
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.5)
  for (let step = 0; step < 600; step++) {
    stepPedestrian(walker, 1 / 60)
    expect(touches(car, { x: walker.x, y: walker.y, w: 4, h: 4 })).toBe(false)
  }
  luck.mockRestore()
})
