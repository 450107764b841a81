import { expect, test } from 'vitest'
import { buildingHeightM, sunLight, sunShadowRgba } from './shadows.ts'

test('shadows are short and dark at noon, long and pale when the sun is low', () => {
  expect(sunLight({ alt: 1 })).toEqual({ reach: 0.18, shadowAlpha: 1 })
  expect(sunLight({ alt: 0 })).toEqual({ reach: 0.95, shadowAlpha: 0.45 })
  expect(sunShadowRgba(0.5, 0.4)).toBe('rgba(0,0,0,0.200)')
})

test.each<[number, 0 | 1, number]>([
  [20, 1, 3.2],
  [20, 0, 1.984],
  [100, 1, 12.8],
  [130, 1, 16],
])('a building of %d px square with windows %d is %d m high', (side, wnd, height) => {
  expect(buildingHeightM({ aabb: { x0: 0, y0: 0, x1: side, y1: side }, wnd })).toBeCloseTo(height)
})
