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
