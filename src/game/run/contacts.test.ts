import { beforeEach, expect, test, vi } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { populationTargets } from '../data/npcTypes.ts'
import { probeHull } from '../drive/hull.ts'
import { restingBody } from '../drive/placeBody.ts'
import { type TrafficCar, traffic, trains } from '../figures.ts'
import { type Barrier, newCrossing, state } from '../state.ts'
import { newTrain } from '../town/trains.ts'
import { collideBuilding, holdAtBarriers } from './contacts.ts'
import { Game } from './Game.ts'

const ride = { id: 'tazas', name: 'Tazas', kind: 'cups', x: 20500, y: 15000, r: 24 }
const reach = 24 * 0.72 + 9

beforeEach(() => playIn({ attractions: [ride] }))

const carry = (total: number) => {
  const customer = { id: 'ana', name: 'Ana', x: 0, y: 0, district: 'oeste', line: '' }
  state.carrying = { kioskId: 'kios_oeste', product: 'copaluz', customer, melt: 0, total }
  return state.carrying
}

test('a fair ride throws the scooter back and shakes the order, once per bump', () => {
  const bump = vi.spyOn(SoundEngine, 'play')
  Game.startExplore({ x: 20500 - reach - 1, y: 15000 })
  drive(1 / 60)
  const order = carry(28)
  Object.assign(state.p, { vx: 101.8, speed: 101.8 })
  drive(1 / 60)
  expect(state.p.vx).toBeCloseTo(-62, 0)
  expect(order.melt).toBeCloseTo(1.12, 1)
  drive(0.2)
  expect(order.melt).toBeLessThan(1.5)
  expect(bump.mock.calls).toEqual([['bump']])
  bump.mockRestore()
})

test('leaning against a ride costs the same on a fast screen', () => {
  const costAt = (dt: number) => {
    Game.startExplore({ x: 20500 - reach, y: 15000 })
    drive(dt, [], dt)
    const order = carry(1000)
    for (let t = 0; t < 0.3; t += dt) {
      Object.assign(state.p, { x: 20500 - reach + 0.01, vx: 0, vy: 0 })
      drive(dt, [], dt)
    }
    return order.melt
  }
  expect(costAt(1 / 120) / costAt(1 / 60)).toBeCloseTo(1, 1)
})

test.each([
  ['beside the wall', { x: 105, y: 50, vx: -100, vy: 30 }, { x: 109, y: 50, vx: -5, vy: 30 }],
  ['inside, near the east wall', { x: 90, y: 50, vx: -100, vy: 0 }, { x: 109, y: 50, vx: -5, vy: 0 }],
])('a building holds a vehicle off: %s', (_, at, after) => {
  const body = Object.assign(restingBody(0, 0, 0), at)
  expect(collideBuilding(body, { pts: [0, 0, 100, 0, 100, 100, 0, 100] })).toBe(true)
  expect(body.x).toBeCloseTo(after.x)
  expect(body.y).toBeCloseTo(after.y)
  expect(body.vx).toBeCloseTo(after.vx)
  expect(body.vy).toBeCloseTo(after.vy)
})

const line: Barrier = { district: 'este', x: 21000, requiredStage: 2 }
const wall: Barrier = { district: 'este', mvp: true, x0: 21000, x1: 21500, y0: 14000, y1: 16000 }
test.each([
  ['a line stops who comes from the west', line, { x: 20990, vx: 200 }, { x: 20986, vx: -80 }, 'ESTE'],
  ['a line lets out who is behind it', line, { x: 21005, vx: -200 }, { x: 21005, vx: -200 }, ''],
  ['a walled district throws out over its nearest side', wall, { x: 21497, vx: -50 }, { x: 21514, vx: 20 }, '.'],
])('%s', (_, barrier, from, to, tip) => {
  Object.assign(state, { barriers: [barrier], storyTip: '', crossing: newCrossing() })
  const body = Object.assign(restingBody(0, 15000, 0), from)
  holdAtBarriers(body)
  expect(body).toMatchObject(to)
  expect(state.storyTip).toContain(tip)
})

test('nothing is fast enough to jump over a closed district’s line, even at 20 frames per second', () => {
  for (let offset = 0; offset < 24; offset++) {
    Game.startExplore({ x: 20600 + offset, y: 15000 })
    state.barriers = [line]
    Game.setVehicle('kart')
    Object.assign(state.veh, { top: 470, accel: 2000 })
    let farthest = 0
    for (let step = 0; step < 40; step++) {
      drive(0.05, ['up'], 0.05)
      farthest = Math.max(farthest, state.p.x)
    }
    expect(farthest).toBeGreaterThan(20900)
    expect(farthest).toBeLessThanOrEqual(20986)
  }
})

test('who pauses in the middle of a blow sees a picture that keeps still', () => {
  Game.startExplore({ x: 20600, y: 15000 })
  Object.assign(state, { paused: true, cam: { ...state.cam, shake: 8 } })
  drive(0.1)
  expect(state.cam.shake).toBe(0)
})

/** Parks the only car in town. It "follows" a route that leads nowhere. */
function park(x: number, y: number, ang: number) {
  const car: TrafficCar = {
    x,
    y,
    ang,
    v: 0,
    w: 27,
    h: 13,
    color: '',
    kind: 'car',
    persistent: true,
    route: {
      points: [
        [x, y],
        [x + 900 * Math.cos(ang), y + 900 * Math.sin(ang)],
      ],
      next: 1,
      loops: false,
    },
  }
  populationTargets.traffic = 1
  traffic.splice(0, 99, car)
  return car
}

test.each([0.05, 1 / 60])('a car is solid, and a blow spoils an order once (%f s a frame)', (dt) => {
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.34)
  Game.startExplore({ x: 21200, y: 15000 })
  park(21400, 15000, 0)
  drive(0.9, ['up'], dt)
  carry(1000)
  expect(state.p.speed).toBeGreaterThan(100)
  drive(0.8, ['up'], dt)
  expect(state.carrying).toBeNull()
  expect(state.cam.shake).toBeGreaterThan(0)
  // Leaning on the car has no further effect.
  carry(1000)
  drive(3, ['up'], dt)
  expect(state.p.x).toBeLessThan(21400)
  expect(state.carrying).not.toBeNull()
  luck.mockRestore()
})

test('an order outlasts a push into the back of a car that drives on', () => {
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0)
  Game.startExplore({ x: 21200, y: 15000, vehicleKey: 'scooter' })
  park(21300, 15000, 0).v = 90
  drive(1 / 60)
  carry(1000)
  drive(3, ['up'])
  expect(state.p.speed).toBeLessThan(110)
  expect(state.carrying).not.toBeNull()
  luck.mockRestore()
})

test('a car shoves a vehicle at rest along, and passes through where a wall leaves no room', () => {
  const shove = (y: number, ang: number) => {
    Game.startExplore({ x: 20200, y, angle: ang })
    drive(1 / 60)
    carry(1000)
    const car = park(20200 - 80 * Math.cos(ang), y - 80 * Math.sin(ang), ang)
    car.v = 80
    drive(2)
    expect([state.carrying === null, state.cam.shake]).toEqual([false, 0])
    return { x: state.p.x - 20200, y: state.p.y - y }
  }
  expect(shove(15000, 0).x).toBeGreaterThan(50)
  expect(shove(15012, Math.PI / 2).y).toBeLessThan(8)
})

/** Sends a train, on a track of its own, that reaches the place in a second. */
function sendTrain(x: number, y: number, ang: number) {
  const [cos, sin] = [1000 * Math.cos(ang), 1000 * Math.sin(ang)]
  const rail = { pts: [x - cos, y - sin, x + cos, y + sin], cum: [0, 2000], len: 2000 }
  const train = newTrain(rail, 920, 1, 60)
  populationTargets.trains = 1
  trains.splice(0, 9, train)
  return train
}

test.each([
  ['at a crossing', 'scooter', 20402, 15000, 1 / 60],
  ['at a crossing, at few frames per second', 'tuktuk', 20398, 15000, 1 / 20],
  ['beside the kerb, to the side that has room', 'scooter', 20400, 15010, 1 / 60],
  ['in a street that is too narrow for both, onto the kerb', 'pickup', 20400, 15002, 1 / 60],
])('a train pushes the player off the track %s, and may break the order', (_, vehicleKey, x, y, dt) => {
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.34)
  const sound = vi.spyOn(SoundEngine, 'play')
  Game.startExplore({ x, y, vehicleKey })
  drive(dt, [], dt)
  carry(1000)
  const crosses = x !== 20400
  const track = y === 15010 ? 15011 : 15000
  const train = sendTrain(20400, track, crosses ? Math.PI / 2 : 0)
  const place = () => (crosses ? [state.p.y - 15000, state.p.x - 20400] : [state.p.x - 20400, state.p.y - track])
  drive(2, [], dt)
  const [along, aside] = place()
  expect(Math.abs(along)).toBeLessThan(12)
  expect(Math.abs(aside)).toBeGreaterThan(13)
  // The vehicle stands still beside the wagons, and is back on the street when they are gone.
  drive(0.5, [], dt)
  expect(place()).toEqual([expect.closeTo(along, 0), expect.closeTo(aside, 0)])
  drive(2, [], dt)
  expect(probeHull(state.p.x, state.p.y)).toBeNull()
  expect(train.s).toBeCloseTo(920 + 4.5 * 60)
  expect(state.carrying).toBeNull()
  expect(sound.mock.calls.flat()).toEqual(['melt_fail'])
  sound.mockRestore()
  luck.mockRestore()
})

test('a train stops the vehicle that drives into its side, and touches no boat under the bridge', () => {
  Game.startExplore({ x: 20300, y: 15000, vehicleKey: 'scooter' })
  drive(1 / 60)
  sendTrain(20400, 15050, Math.PI / 2)
  drive(1.9, ['up'])
  expect(state.p.x).toBeLessThan(20390)
  Game.setVehicle('panga')
  const afloat = { x: 23000, y: 15800, vx: 0, vy: 0 }
  Object.assign(state.p, afloat)
  sendTrain(23000, 15800, 0)
  drive(2)
  expect(state.p).toMatchObject(afloat)
})
