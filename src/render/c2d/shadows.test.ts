import { expect, test } from 'vitest'
import { buildingHeightM, shadowForHeight, sunLight, sunShadowRgba } from './shadows.ts'

test('shadows are short and dark at noon, long and pale when the sun is low', () => {
  const [noon, dusk] = [sunLight({ alt: 1 }), sunLight({ alt: 0 })]
  expect(dusk.reach).toBeGreaterThan(3 * noon.reach)
  expect(dusk.shadowAlpha).toBeLessThan(0.6 * noon.shadowAlpha)
  expect(sunShadowRgba(0.5, 0.4)).toBe('rgba(0,0,0,0.200)')
})

test('large buildings are higher than small ones, and sheds without windows lower', () => {
  const height = (side: number, wnd: 0 | 1) => buildingHeightM({ aabb: { x0: 0, y0: 0, x1: side, y1: side }, wnd })
  const heights = [height(20, 0), height(20, 1), height(100, 1), height(130, 1), height(900, 1)]
  expect(heights).toEqual(heights.toSorted((a, b) => a - b))
  expect(heights[0]).toBeGreaterThan(1.5)
  expect(heights[2]).toBeGreaterThan(2 * heights[1])
  expect(heights[4]).toBeLessThan(20)
})

test.each([1, -2, Math.PI])('what is turned by %f throws its shadow where its neighbours do', (turned) => {
  const { dx, dy } = shadowForHeight(10, turned)
  const onMap = { dx: dx * Math.cos(turned) - dy * Math.sin(turned), dy: dx * Math.sin(turned) + dy * Math.cos(turned) }
  const { dx: east, dy: south } = shadowForHeight(10)
  expect(onMap).toEqual({ dx: expect.closeTo(east), dy: expect.closeTo(south) })
})
