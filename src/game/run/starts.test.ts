import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest } from '../../../test/fixtureWorld.ts'
import { drive, playIn } from '../../../test/playRun.ts'
import { weathers } from '../../assets/weathers.ts'
import { world } from '../../world/current.ts'
import type { EditorFeature, FerryRoute, Stage } from '../../world/manifestTypes.ts'
import { dayCycle } from '../sky/sky.ts'
import { currentTornado } from '../sky/tornado.ts'
import { state } from '../state.ts'
import { Game } from './Game.ts'
import { nextStop } from './nextStop.ts'

const [first] = fixtureManifest.stages
const crossing = { ...first, id: 's2', kind: 'crossing', ferry: 'lancha', kiosks: [], customers: [] } as Stage
const stormy: Stage = { ...first, id: 's3', weather: 'storm', rotate: 90, timeLimit: undefined }
const lancha: FerryRoute = {
  id: 'lancha',
  name: 'Lancha',
  berth: [22600, 15700],
  ang: 0,
  oneWay: true,
  route: [22600, 15700, 22600, 17700],
}

beforeEach(() => playIn({ stages: [first, crossing, stormy], ferries: [lancha] }))

test('a delivered stage is won, also in the last instant of its clock', () => {
  Game.startStage(0)
  drive(1 / 60)
  expect(state.carrying?.kioskId).toBe('kios_oeste')
  state.stageDeliveries = 2
  const { x, y } = state.carrying!.customer
  expect(world.onRoad(x, y)).toBe(true)
  Object.assign(state.p, { x, y })
  state.timeLeft = 0.001
  drive(1 / 60)
  expect(state).toMatchObject({ over: false, won: true })
})

test('the last delivery is celebrated: the vehicle rolls out, nothing counts, and then the run is over', () => {
  Game.startStage(0)
  drive(1 / 60)
  state.stageDeliveries = 2
  // Chance has chosen the customer's place, so both are moved to a street along which the vehicle can roll.
  const [x, y] = [22000, 15000]
  Object.assign(state.carrying!.customer, { x, y })
  Object.assign(state.p, { x, y, a: 0, vx: 60, vy: 0 })
  drive(1 / 60)
  const { score, timeLeft, runCoins } = state
  state.arcadeCoins.push({ x, y, t: 0 })
  drive(1.5, ['up', 'right'])
  expect(state).toMatchObject({ over: false, score, timeLeft, runCoins, p: { speed: 0 } })
  expect(Math.hypot(state.p.x - x, state.p.y - y)).toBeGreaterThan(5)
  expect(nextStop()).toBeNull()
  drive(1)
  expect(state).toMatchObject({ over: true, won: true })
})

test('a storm stage storms to its end, and the tutorial after it is calm', () => {
  Game.startStage(2)
  expect(state).toMatchObject({ weather: 'storm', timeLeft: 180 })
  expect(state.cam.rot).toBeCloseTo(Math.PI / 2)
  drive(100, [], 0.05)
  expect(dayCycle.storm).toBe(1)
  state.gullBlind = 0.7
  Game.startTutorial()
  expect(state).toMatchObject({ weather: 'sunny', gullBlind: 0, timeLeft: null, cam: { rot: 0 }, tutorial: { step: 0 } })
  drive(11, [], 0.05)
  expect([dayCycle.storm, state.weather]).toEqual([0, 'sunny'])
})

test("a run doesn't begin in the last one's tornado", () => {
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.99)
  Game.startArcade({ weather: 'storm' })
  drive(0.1)
  expect(currentTornado()).not.toBeNull()
  Game.startArcade({ weather: 'storm' })
  expect(currentTornado()).toBeNull()
  luck.mockRestore()
})

test.each([
  ['explore without a wish runs the day', () => Game.startExplore(), { on: true, storm: 0 }],
  ['explore under a chosen sky keeps it', () => Game.startExplore({ weather: 'night' }), { on: false, storm: 0 }],
  ['arcade in a storm storms to its end', () => Game.startArcade({ weather: 'storm' }), { on: false, storm: 1, stormLeft: Infinity }],
  ['arcade can run the day from a given hour', () => Game.startArcade({ cycle: true, dayAt: 0.7 }), { on: true, t: 420 }],
])('%s', (_, start, sky) => {
  dayCycle.storm = 0
  start()
  expect(dayCycle).toMatchObject(sky)
})

test('a weather that the game does not know leaves the sky as it was', () => {
  const told = vi.spyOn(console, 'warn').mockReturnValue()
  Game.startArcade({ weather: 'fog' })
  expect(state.weather).toBe('sunny')
  Game.setWeather('night')
  Game.setWeather('fog')
  expect(state.weather).toBe('night')
  expect(told).toHaveBeenCalledExactlyOnceWith(`[weather] "fog" is not one of ${weathers.join(', ')}`)
  told.mockRestore()
})

test('a crossing begins in a boat on its route, with its ferry at the far end', () => {
  Game.startStage(1, 'scooter')
  expect(state).toMatchObject({ vehicleKey: 'panga', p: { x: 22600, y: 15770 }, pendingOrder: null })
  drive(1 / 60)
  expect(Game.offeredLancha()).toBeNull()
  expect(state.p).toMatchObject({ x: 22600, y: 15770 })
})

test('a start without a heading looks down a street that leads on, and toward the goal', () => {
  const lookingFrom = (x: number, y: number, angle?: number) => {
    Game.startExplore({ x, y, angle })
    drive(1 / 60)
    return [Math.cos(state.p.a), Math.sin(state.p.a)].map((part) => Math.round(part) || 0)
  }
  state.progress!.unlocked = ['oeste']
  // The kiosk stands at 20400, 14990. At x 21000 a calle crosses the kiosk's avenida.
  expect(lookingFrom(20900, 15000)).toEqual([-1, 0])
  expect(lookingFrom(21000, 14500)).toEqual([0, 1])
  expect(lookingFrom(21000, 14500, 0)).toEqual([1, 0])

  const { x } = state.p
  drive(3, ['up'])
  expect(state.p.x - x).toBeLessThan(40)
  Game.startExplore({ x: 21000, y: 14500 })
  drive(3, ['up'])
  expect(state.p.y).toBeGreaterThan(14800)
})

test('the map editor places the player for a mode, in its own vehicle', async () => {
  const spawn = (playerMode: string, x: number): EditorFeature => ({
    id: `spawn_${x}`,
    type: 'spawn',
    geometry: { kind: 'point', point: [x, 15000] },
    properties: { playerMode, angle: 90, vehicleKey: 'bici' },
  })
  await playIn({ editorFeatures: [spawn('story', 20900), spawn('explore', 21900)] })
  Game.startExplore()
  expect(state).toMatchObject({ vehicleKey: 'bici', p: { x: 21900, a: Math.PI / 2 } })
  Game.startExplore({ x: 20500, y: 15000, angle: 1, vehicleKey: 'kart' })
  expect(state).toMatchObject({ p: { x: 20500, a: 1 } })
  expect(state.vehicleKey).not.toBe('kart')
})
