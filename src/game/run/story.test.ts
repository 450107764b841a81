import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest } from '../../../test/fixtureWorld.ts'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { type Control, drive, playIn } from '../../../test/playRun.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { loadProgress } from '../garage/progress.ts'
import { Game } from './Game.ts'

const { state } = Game
const [kiosk] = fixtureManifest.landmarks
const [stage] = fixtureManifest.stages
const [ana] = fixtureManifest.customers

const town = {
  landmarks: [{ ...kiosk, id: 'kios_paseo1' }],
  customers: [ana, { ...ana, id: 'dora', name: 'Dora', x: 21700, y: 15000 }],
  stages: [{ ...stage, kiosks: ['kios_paseo1'], customers: ['ana', 'dora'], targetDeliveries: 2 }],
}

const near = (way: number) => Math.max(-40, Math.min(40, way))

/** Drives along a street to the place as a player would: in the middle, clear of the kerbs, and slowing down in time. */
function rideTo(x: number, y: number) {
  for (let tries = 0; tries < 3000 && !state.over; tries++) {
    const { p } = state
    const way = Math.hypot(x - p.x, y - p.y)
    if (way < 20) return
    const turn = shortestTurn(Math.atan2(near(y - p.y), near(x - p.x)) - p.a)
    const held: Control[] = []
    if (Math.abs(turn) > 0.1) held.push(turn < 0 ? 'left' : 'right')
    if (p.speed > Math.max(50, way)) held.push('brake')
    else if (Math.abs(turn) < 0.8) held.push('up')
    drive(1 / 60, held)
  }
}

/** Drives to the customer: along the avenida, and round the corner if they wait in the calle. */
function deliver() {
  const { x, y } = state.carrying!.customer
  const aside = Math.abs(y - 15000) > 30
  rideTo(aside ? 21000 : x, 15000)
  rideTo(x, y)
  if (aside && !state.over) rideTo(21000, 15000)
}

beforeEach(async () => {
  vi.stubGlobal('localStorage', memoryStorage())
  await playIn(town)
  Game.resetProgress()
})

test('a story stage: two orders are delivered, the next district opens, and it is still open tomorrow', () => {
  Game.startStage(0, 'scooter')
  drive(0.1)
  expect(state).toMatchObject({ pendingOrder: null, carrying: { product: 'copaluz', kioskId: 'kios_paseo1' } })
  deliver()
  expect(state).toMatchObject({ deliveries: 1, over: false, carrying: null })
  rideTo(kiosk.x, kiosk.y)
  deliver()
  expect(state).toMatchObject({ deliveries: 2, over: true, won: true })
  expect(state.score).toBeGreaterThan(1000)
  const tomorrow = loadProgress()
  expect(tomorrow).toMatchObject({ clearedStages: ['s1'], best: state.score, coins: state.runCoins })
  expect(tomorrow.unlocked).toContain('este')
  expect(tomorrow.coins).toBeGreaterThanOrEqual(100)
})

test('arcade: who dawdles loses the order and the combo, and the next one is for somebody else', () => {
  Game.startArcade({ vehicleKey: 'scooter' })
  drive(0.1)
  const first = state.carrying!.customer.id
  state.combo = 4
  state.comboTimer = 60
  drive(state.carrying!.total)
  expect(state).toMatchObject({ combo: 1, deliveries: 0 })
  expect(state.carrying?.customer.id).not.toBe(first)
  drive(200)
  expect(state).toMatchObject({ over: true, won: false, timeLeft: 0 })
})

test('explore: a delivery pays, and a closed district stays closed', () => {
  state.progress!.unlocked = ['oeste']
  Game.startExplore({ x: kiosk.x, y: kiosk.y, vehicleKey: 'scooter', weather: 'sunny' })
  drive(0.1)
  deliver()
  expect(loadProgress().coins).toBeGreaterThanOrEqual(50)
  rideTo(22300, 15000)
  expect(state.p.x).toBeLessThan(22004)
})

test('the tutorial: who can drive fetches a copaluz, at no other kiosk, and another if that one is lost', async () => {
  await playIn({ ...town, landmarks: [...town.landmarks, { ...kiosk, id: 'next_door', product: 'vigoron', x: kiosk.x + 140 }] })
  Game.startTutorial({ vehicleKey: 'scooter' })
  rideTo(kiosk.x, kiosk.y)
  drive(1, ['right', 'brake'])
  expect(state.carrying).toBeNull()
  rideTo(21900, 15000)
  drive(0.7, ['boost'])
  drive(1, ['up'])
  expect(Game.tutorialStepKey()).toBe('tut.brake.keys')
  drive(0.5, ['brake'])
  expect(Game.tutorialStepKey()).toBe('tut.pickup')

  rideTo(kiosk.x + 140, kiosk.y)
  drive(1, ['brake'])
  expect(state.carrying).toBeNull()
  rideTo(kiosk.x, kiosk.y)
  drive(1, ['brake'])
  expect(Game.tutorialStepKey()).toBe('tut.deliver')
  // No customer is west of the kiosk.
  rideTo(20100, 15000)
  state.carrying!.melt = state.carrying!.total
  drive(0.1)
  expect(Game.tutorialStepKey()).toBe('tut.pickup')

  rideTo(kiosk.x, kiosk.y)
  deliver()
  expect(state.deliveries).toBe(1)
  expect(state.floats.some(({ text }) => text === '+₡50' || text === '+₡75')).toBe(false)
  drive(0.1)
  expect(state).toMatchObject({ storyTip: '', nextKiosk: null })
  drive(5)
  expect(state).toMatchObject({ over: true, won: true })
  expect(Game.tutorialDone()).toBe(true)
})
