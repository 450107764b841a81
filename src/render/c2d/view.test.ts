import { beforeEach, expect, test } from 'vitest'
import { state } from '../../game/state.ts'
import { computeView, setCameraViewport, worldToScreen } from './view.ts'

const steady = () => 0.5
beforeEach(() => {
  state.cam = { x: 1000, y: 2000, shake: 0 }
})

test.each([
  [1600, 4],
  [880, 2.2],
  [600, 2.2],
])('a window %d px wide shows the world at zoom %d', (width, zoom) => expect(setCameraViewport(width, 900)).toBeCloseTo(zoom, 9))

test('the view rectangle holds the turned screen and its margin', () => {
  setCameraViewport(1600, 1000)
  state.cam.rot = Math.PI / 2
  const { view } = computeView({ random: steady })
  expect(view.x1 - view.x0).toBeCloseTo(330, 6)
  expect(view.y1 - view.y0).toBeCloseTo(480, 6)
})

test('a turned world point lands where the map turns it', () => {
  setCameraViewport(1600, 1000)
  state.cam.rot = Math.PI / 2
  const view = computeView({ random: steady })
  expect(worldToScreen(view, 1000, 2000)).toEqual([expect.closeTo(800, 6), expect.closeTo(500, 6)])
  expect(worldToScreen(view, 1100, 2000)).toEqual([expect.closeTo(800, 6), expect.closeTo(900, 6)])
})

test('a shake moves the centre by half its size at most', () => {
  state.cam.shake = 10
  const { x, y } = computeView({ viewportWidth: 800, viewportHeight: 400, random: () => 0 })
  expect([x, y]).toEqual([995, 1995])
})
