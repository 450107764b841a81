import { beforeEach, expect, test } from 'vitest'
import { drive, playIn } from '../../../test/playRun.ts'
import { world } from '../../world/current.ts'
import type { FerryRoute } from '../../world/manifestTypes.ts'
import { Game } from '../run/Game.ts'
import { bearingTo } from '../run/needle.ts'
import { nextStop } from '../run/nextStop.ts'
import { state } from '../state.ts'
import { ferryAt, ferryList, stepFerries } from './ferries.ts'

// One ferry sails from the beach out to sea, the other across the bay.
const barca: FerryRoute = { id: 'barca', name: 'Barca', berth: [22200, 15628], ang: Math.PI / 2, route: [22200, 15600, 22200, 16200] }
const lancha: FerryRoute = {
  id: 'lancha',
  name: 'Lancha',
  berth: [22600, 15560],
  ang: 0,
  dockS: 0,
  oneWay: true,
  route: [22600, 15560, 22600, 16400],
}

beforeEach(() => playIn({ ferries: [barca, lancha] }))

test('a ferry sails with who has waited on it, comes back, and rests for the run', () => {
  Game.startExplore({ x: 22210, y: 15630, weather: 'sunny' })
  const [ferry] = ferryList()
  drive(6.9)
  expect(ferry.phase).toBe('docked')
  drive(0.2)
  expect(ferry.phase).toBe('out')
  expect(state.floats.map(({ text }) => text)).toEqual(['⛴️ BARCA'])
  let jolt = 0
  for (let step = 0; step < 180; step++) {
    drive(1 / 60)
    jolt = Math.max(jolt, state.cam.shake)
  }
  expect(jolt).toBe(0)
  expect(state.p.x - ferry.x).toBeCloseTo(10)
  expect(state.p.y - ferry.y).toBeCloseTo(2)
  drive(2 * (600 / 82))
  expect(ferry).toMatchObject({ phase: 'docked', used: true })
  expect(state.p.y).toBeCloseTo(15630, 0)
  drive(8)
  expect(ferry.phase).toBe('docked')
})

test('a ferry turns bit by bit, and its riders keep their place on the deck', async () => {
  await playIn({ ferries: [{ ...barca, route: [22200, 15600, 22200, 15800, 22800, 15800] }] })
  Game.startExplore({ x: 22210, y: 15640, weather: 'sunny' })
  const [ferry] = ferryList()
  const place = () => {
    const [x, y] = [state.p.x - ferry.x, state.p.y - ferry.y]
    return [x * Math.cos(ferry.a) + y * Math.sin(ferry.a), y * Math.cos(ferry.a) - x * Math.sin(ferry.a)].map(Math.round)
  }
  drive(1)
  const before = place()
  let sharpest = 0
  for (let step = 0; step < 600; step++) {
    drive(1 / 60)
    sharpest = Math.max(sharpest, Math.abs(ferry.da))
  }
  expect(sharpest).toBeLessThan(0.05)
  expect(ferry.a).toBe(0)
  expect(place()).toEqual(before)
})

test.each([
  [-60, -20],
  [-55, 20],
])('a ferry takes along who has only driven halfway onto its deck, %i px ahead and %i px aside', (ahead, aside) => {
  const [, boat] = ferryList()
  Game.startExplore({ x: 22600 + aside, y: 15560 + ahead, angle: 0, weather: 'sunny' })
  drive(9)
  expect(boat.phase).toBe('out')
  expect(ferryAt(state.p.x, state.p.y)).toBe(boat)
})

test('the needle leads off a docked ferry, not across the sea', () => {
  Game.startExplore({ x: 22200, y: 15640, weather: 'sunny' })
  drive(1)
  expect(bearingTo({ x: 22800, y: 16400 })).toBeCloseTo(-Math.PI / 2)
})

test("a closed district's line doesn't throw a rider off the deck", () => {
  Game.startExplore({ x: 22210, y: 15630, weather: 'sunny' })
  drive(8)
  state.barriers = [{ district: 'este', x: 22215 }]
  drive(2)
  const [ferry] = ferryList()
  expect(state.p.x - ferry.x).toBeCloseTo(10)
})

test('who steps off the docked ferry starts the wait anew', () => {
  const [ferry] = ferryList()
  stepFerries(6, ferry)
  stepFerries(0.1, undefined)
  stepFerries(6, ferry)
  expect(ferry.phase).toBe('docked')
  stepFerries(1, ferry)
  expect(ferry.phase).toBe('out')
})

test('a one-way ferry waits at the far end and can be sailed back', () => {
  const [, boat] = ferryList()
  stepFerries(7, boat)
  stepFerries(11, boat)
  expect(boat).toMatchObject({ phase: 'docked', far: true, y: 16400 })
  stepFerries(7, boat)
  stepFerries(11, boat)
  expect(boat).toMatchObject({ phase: 'docked', far: false, y: 15560, used: false })
})

test('a ferry that turns round at the far shore leaves its rider facing it', () => {
  const [, boat] = ferryList()
  Game.startExplore({ x: 22600, y: 15580, angle: Math.PI / 2, weather: 'sunny' })
  drive(19)
  expect(boat).toMatchObject({ phase: 'docked', far: true, y: 16400 })
  expect(state.p.y).toBeCloseTo(16420, 0)
  expect(state.p.a).toBeCloseTo(Math.PI / 2)
})

test('a one-way ferry comes back to either shore for a rider who drove ashore just as it left', () => {
  const [, boat] = ferryList()
  const leftBehind = () => {
    stepFerries(7, boat)
    expect(boat.phase).not.toBe('docked')
    stepFerries(0.1, undefined)
    stepFerries(11, undefined)
    return boat
  }
  expect(leftBehind()).toMatchObject({ phase: 'docked', far: false, y: 15560 })
  stepFerries(7, boat)
  stepFerries(11, boat)
  expect(leftBehind()).toMatchObject({ phase: 'docked', far: true, y: 16400 })
})

test('a boat is offered to who stops beside it, not again after a no, and again after a walk', () => {
  Game.startExplore({ x: 22600, y: 15500 })
  const offerAt = (y: number, speed = 0) => {
    Object.assign(state.p, { y, vx: speed })
    drive(1 / 60)
    return state.lanchaOffer
  }
  expect(offerAt(15500, 60)).toBeNull()
  expect(offerAt(15500, 30)).toBe('lancha')
  Game.declineLancha()
  expect(offerAt(15510)).toBeNull()
  expect(offerAt(15400)).toBeNull()
  expect(offerAt(15500)).toBe('lancha')
})

test('a player who sails with the launch isn’t told to take it any more', () => {
  Game.startExplore({ x: 22600, y: 15560 })
  state.storyTip = 'Tomar la lancha'
  drive(7.1)
  expect(ferryList()[1].phase).toBe('out')
  expect(state.storyTip).toBe('')
})

test('the boat takes the player across, gives the land vehicle back on a street, and waits to take them home', () => {
  Game.startExplore({ x: 22600, y: 15500, vehicleKey: 'bici', weather: 'sunny' })
  drive(0.1)
  state.storyTip = 'Tomar la lancha'
  expect(Game.acceptLancha()).toBe(true)
  expect(state.storyTip).toBe('')
  expect(state).toMatchObject({ vehicleKey: 'panga', landVehicleKey: 'bici', p: { x: 22600, y: 15630 }, crossing: { active: true } })
  drive(8, ['up'])
  expect(state).toMatchObject({ vehicleKey: 'bici', landVehicleKey: null, crossing: { active: false, done: 'landed' } })
  expect(ferryList()[1]).toMatchObject({ phase: 'docked', far: true, y: 16400 })
  expect(Game.acceptLancha()).toBe(false)
  state.nextKiosk = world.LANDMARKS[0]
  expect(nextStop()).toBe(ferryList()[1])

  const { x, y } = ferryList()[1]
  Object.assign(state.p, { x, y, vx: 0, vy: 0 })
  drive(7.1)
  expect(state.floats.map(({ text }) => text)).toEqual(['⛴️ VELAMAR'])
  state.nextKiosk = world.LANDMARKS[0]
  expect(nextStop()).toBe(state.nextKiosk)
  drive(12)
  expect(ferryList()[1]).toMatchObject({ phase: 'docked', far: false })
  expect(state).toMatchObject({ p: { x: 22600 }, lanchaOffer: null })
})

test('a boat that is taken right at a start faces the water', () => {
  Game.startExplore({ x: 22600, y: 15500 })
  state.lanchaOffer = 'lancha'
  Game.acceptLancha()
  drive(1 / 60)
  expect(state.p.a).toBeCloseTo(Math.PI / 2)
})

test('a player who quits on the boat finds their land vehicle in the menu', () => {
  Game.startExplore({ x: 22600, y: 15500, vehicleKey: 'bici' })
  state.lanchaOffer = 'lancha'
  Game.acceptLancha()
  Game.quit()
  expect(state.vehicleKey).toBe('bici')
})

test('a start forgets the boat of the run before', () => {
  Object.assign(state, { lanchaOffer: 'lancha', lanchaDeclined: 'lancha', landVehicleKey: 'bici' })
  Game.startArcade()
  expect(state).toMatchObject({ lanchaOffer: null, lanchaDeclined: null, landVehicleKey: null })
})
