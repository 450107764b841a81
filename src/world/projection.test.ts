import { expect, test } from 'vitest'
import { fixtureManifest } from '../../test/fixtureWorld.ts'
import type { WarpGrid } from './manifestTypes.ts'
import { createProjection } from './projection.ts'

const geo = { ax: 274091.4367, bx: 23276014.91, ay: -276349.3773, by: 2772393.71 }
const projectionWith = (...warp: WarpGrid[]) => createProjection({ ...fixtureManifest.meta, geo, warp })

/** A grid of two by two nodes, 100 px apart, around the place below. `dx` holds each node's shift; dy is always −1. */
const grid = (x: number, dx: [number, number, number, number]): WarpGrid => {
  const bytes = dx.flatMap((px) => [px & 255, (px >> 8) & 255, 255, 255])
  return { x, y: 17140.418, cols: 2, rows: 2, step: 100, d: btoa(String.fromCharCode(...bytes)) }
}

test.each([
  ['no grid', [], 33061.078, 17190.418],
  ['a grid without displacements', [{ x: 33000, y: 17000, cols: 9, rows: 9, step: 100 }], 33061.078, 17190.418],
  ['the middle of four nodes', [grid(33011.078, [10, -30, 16, 400])], 33061.078 + 99, 17189.418],
  ['the first of two grids', [grid(33011.078, [8, 8, 8, 8]), grid(33000, [90, 90, 90, 90])], 33069.078, 17189.418],
  ['a grid that ends west of the place', [grid(32900, [8, 8, 8, 8])], 33061.078, 17190.418],
] as [string, WarpGrid[], number, number][])('%s', (_, warp, x, y) => {
  expect(projectionWith(...warp)(9.97, -84.8)).toEqual({ x: expect.closeTo(x, 2), y: expect.closeTo(y, 2) })
})

test('a world without a projection places nothing by degrees', () => {
  expect(createProjection(fixtureManifest.meta)(9.97, -84.8)).toBeNull()
})
