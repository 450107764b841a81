import { beforeEach, expect, test, vi } from 'vitest'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { controls } from '../drive/controls.ts'
import { state } from '../state.ts'
import { resetTutorialState, stepTutorial, tutorialDone, tutorialStepKey } from './tutorial.ts'

beforeEach(() => {
  vi.stubGlobal('localStorage', memoryStorage())
  Object.assign(state, { carrying: null, deliveries: 0, over: false, won: false })
  Object.assign(state.p, { x: 0, y: 0, a: 3, speed: 0 })
  resetTutorialState()
})

const hint = () => tutorialStepKey()

test('each lesson asks for what it teaches, and the last one ends the run', () => {
  state.p.x = 300
  stepTutorial(0.1)
  expect(hint()).toBe('tut.steer.keys')
  state.p.a = -1.6
  stepTutorial(0.1)
  expect(hint()).toBe('tut.speed.keys')

  state.p.speed = 171
  stepTutorial(0.5)
  state.p.speed = 100
  stepTutorial(5)
  expect(hint()).toBe('tut.speed.keys')
  state.p.speed = 171
  stepTutorial(0.31)
  expect(hint()).toBe('tut.turbo.keys')

  controls.boost = 1
  stepTutorial(0.3)
  stepTutorial(0.31)
  controls.boost = 0
  controls.brake = 1
  state.p.speed = 0
  stepTutorial(3)
  expect(hint()).toBe('tut.brake.keys')
  // A brake at rest doesn't count, even if the vehicle was fast before.
  controls.brake = 0
  for (const speed of [71, 40, 0]) {
    state.p.speed = speed
    stepTutorial(0.5)
  }
  controls.brake = 1
  stepTutorial(3)
  expect(hint()).toBe('tut.brake.keys')
  // Braking counts while the vehicle still rolls, since the steering thumb needs time. On a slow phone one frame may stop it.
  controls.brake = 0
  for (const speed of [71, 40]) {
    state.p.speed = speed
    stepTutorial(0.5)
  }
  controls.brake = 1
  state.p.speed = 14
  stepTutorial(0.41)
  controls.brake = 0
  expect(hint()).toBe('tut.pickup')

  state.carrying = { kioskId: '', product: '', customer: null as never, melt: 0, total: 1 }
  stepTutorial(0.1)
  expect(hint()).toBe('tut.deliver')
  state.deliveries = 1
  stepTutorial(0.1)
  stepTutorial(4)
  expect([state.won, tutorialDone()]).toEqual([false, false])
  stepTutorial(0.1)
  expect([state.won, tutorialDone()]).toEqual([true, true])
})
