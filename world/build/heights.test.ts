import { expect, test } from 'vitest'
import { TILE_COLS, TILE_ROWS } from './frame.ts'
import { raiseGround, SAMPLES } from './heights.ts'
import type { TileInventory } from './inventory.ts'

test('a known summit stands on a hill, not on a needle, and slopes down to its neighbours', () => {
  const tiles = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => ({ tile: `${i}`, heights: true }) as TileInventory)
  const summit = 12 * TILE_COLS + 20
  tiles[summit].zMax = 1200
  tiles[summit + 1].zMax = 500
  const ground = raiseGround([], tiles)
  const at = (tile: number, i: number, j: number) => ground[tile]![j * SAMPLES + i]
  const highest = Math.max(...ground[summit]!)
  expect([highest, Math.max(...ground[summit + 1]!)]).toEqual([1200, 500])

  let steepest = 0
  for (let j = 0; j < SAMPLES; j++) {
    for (let i = 0; i < SAMPLES; i++) {
      const east = i + 1 < SAMPLES ? at(summit, i + 1, j) : at(summit + 1, 0, j)
      const south = j + 1 < SAMPLES ? at(summit, i, j + 1) : at(summit + TILE_COLS, i, 0)
      steepest = Math.max(steepest, Math.abs(at(summit, i, j) - east), Math.abs(at(summit, i, j) - south))
    }
  }
  expect(steepest).toBeLessThan(100)
})

test('a known row of heights is kept, and the ground beside it follows', () => {
  const tiles = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => ({ tile: `${i}`, heights: true }) as TileInventory)
  const tile = 12 * TILE_COLS + 20
  tiles[tile].zMax = 90
  const row = { id: 'north', kind: 'row' as const, m: [2, 5, 9, 4], ramp: 160, pts: [40_000, 24_160] }
  const ground = raiseGround([row], tiles)[tile]!
  const heights = [0, 1, 2, 3, 4, 5].map((j) => [...ground.slice(j * SAMPLES, j * SAMPLES + 5)])
  expect(heights[2]).toEqual([20, 50, 90, 40, 0])
  expect(heights[3]).toEqual([13, 33, 60, 27, 0])
  expect([heights[5], Math.max(...ground)]).toEqual([[0, 0, 0, 0, 0], 90])
})
