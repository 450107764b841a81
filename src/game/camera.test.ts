import { beforeEach, expect, test } from 'vitest'
import { followCamera } from './camera.ts'
import { state } from './state.ts'

beforeEach(() => {
  state.cam = { x: 1000, y: 1000, shake: 0, zoom: 2.2, vw: 844, vh: 390 }
})

test.each([0, 90, 260])('at %i px/s the camera shows more of what lies ahead than of what lies behind', (speed) => {
  state.p = { x: 1000, y: 1000, a: -Math.PI / 2, vx: 0, vy: -speed, speed, drift: 0 }
  for (let frame = 0; frame < 120; frame++) {
    state.p.y -= speed / 60
    followCamera(1 / 60)
  }
  expect(state.p.y - state.cam.y).toBeCloseTo(31, 0)
})

test('after the last delivery the vehicle comes to rest under the thanks, however the map is turned', () => {
  state.cam.rot = Math.PI / 2
  state.p = { x: 1000, y: 1000, a: 0, vx: 0, vy: 0, speed: 0, drift: 0 }
  state.won = true
  for (let frame = 0; frame < 120; frame++) followCamera(1 / 60)
  state.won = false
  expect([state.p.x - state.cam.x, state.p.y - state.cam.y].map(Math.round)).toEqual([31, 0])
})
