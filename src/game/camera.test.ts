import { expect, test } from 'vitest'
import { followCamera } from './camera.ts'
import { state } from './state.ts'

test.each([0, 90, 260])('at %i px/s the camera shows more of what lies ahead than of what lies behind', (speed) => {
  state.cam = { x: 1000, y: 1000, shake: 0, zoom: 2.2, vw: 844, vh: 390 }
  state.p = { x: 1000, y: 1000, a: -Math.PI / 2, vx: 0, vy: -speed, speed, drift: 0 }
  for (let frame = 0; frame < 120; frame++) {
    state.p.y -= speed / 60
    followCamera(1 / 60)
  }
  expect(state.p.y - state.cam.y).toBeCloseTo(31, 0)
})
