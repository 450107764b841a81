/*
 * Checks raiseGround through the lattices it returns, with tiles that have nothing but heights and
 * limits. The first test lets the limits alone shape the ground; the others add atlas steps, given
 * in metres while results are decimetres. Each tile's samples lie row by row, so j * SAMPLES
 * begins row j.
 */
import { expect, test } from 'vitest'
import type { TileNumbers } from '../atlas/numbers.ts'
import type { HeightStep } from '../atlas/read.ts'
import { TILE_COLS, TILE_ROWS } from '../frame.ts'
import { raiseGround, SAMPLES } from './heights.ts'

test('a tile’s summit stands on a hill, not on a needle, and slopes down to its neighbours', () => {
  const tiles = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => ({ tile: `${i}`, heights: true }) as TileNumbers)
  const summit = 12 * TILE_COLS + 20
  tiles[summit].zMax = 1200
  // This limit caps the hill next door, whose radius of 64 samples (1200 / 30 × 1.6) reaches well
  // past its own tile.
  tiles[summit + 1].zMax = 500
  const ground = raiseGround([], tiles)
  const at = (tile: number, i: number, j: number) => ground[tile]![j * SAMPLES + i]
  const highest = Math.max(...ground[summit]!)
  expect([highest, Math.max(...ground[summit + 1]!)]).toEqual([1200, 500])

  let steepest = 0
  for (let j = 0; j < SAMPLES; j++) {
    for (let i = 0; i < SAMPLES; i++) {
      // Past the last column the next tile's first sample counts, so seams are measured too.
      const east = i + 1 < SAMPLES ? at(summit, i + 1, j) : at(summit + 1, 0, j)
      const south = j + 1 < SAMPLES ? at(summit, i, j + 1) : at(summit + TILE_COLS, i, 0)
      steepest = Math.max(steepest, Math.abs(at(summit, i, j) - east), Math.abs(at(summit, i, j) - south))
    }
  }
  expect(steepest).toBeLessThan(100)
})

test('a row of heights is kept, and the ground beside it follows', () => {
  const tiles = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => ({ tile: `${i}`, heights: true }) as TileNumbers)
  const tile = 12 * TILE_COLS + 20
  // The row's 9 m sample already meets this limit, so no other hill is raised.
  tiles[tile].zMax = 90
  const row = { id: 'north', kind: 'row' as const, m: [2, 5, 9, 4], ramp: 160, pts: [40_000, 24_160] }
  const ground = raiseGround([row], tiles)[tile]!
  const heights = [0, 1, 2, 3, 4, 5].map((j) => [...ground.slice(j * SAMPLES, j * SAMPLES + 5)])
  expect(heights[2]).toEqual([20, 50, 90, 40, 0])
  // A 160-px ramp reaches two samples with shares 2/3 and 1/3: 90 gives 60 here, and row 5 stays
  // at 0.
  expect(heights[3]).toEqual([13, 33, 60, 27, 0])
  expect([heights[5], Math.max(...ground)]).toEqual([[0, 0, 0, 0, 0], 90])
})

test('a plain stays level beside a row of heights, a hill stands where it was put, and a bank is steep at its foot', () => {
  const tiles = Array.from({ length: TILE_COLS * TILE_ROWS }, (_, i) => ({ tile: `${i}`, heights: true }) as TileNumbers)
  const tile = 12 * TILE_COLS + 20
  Object.assign(tiles[tile], { zMin: 0, zMax: 753 })
  // Order matters: the hill and the bank reshape what the plain laid, but row samples stay fixed.
  const steps: HeightStep[] = [
    { id: 'north', kind: 'row', m: Array(SAMPLES).fill(60), ramp: 960, pts: [40_040, 24_040] },
    { id: 'plain', kind: 'plain', m: [50], ramp: 0, pts: [40_000, 24_000, 42_000, 24_000, 42_000, 26_000, 40_000, 26_000] },
    { id: 'hill', kind: 'plain', m: [75.3], ramp: 240, pts: [41_920, 25_920, 42_000, 25_920, 42_000, 26_000, 41_920, 26_000] },
    { id: 'sea', kind: 'bank', m: [0], ramp: 905, pts: [39_000, 25_080, 40_040, 25_080, 41_000, 26_040, 39_000, 26_040] },
  ]
  const ground = raiseGround(steps, tiles)[tile]!
  const row = (j: number) => [...ground.slice(j * SAMPLES, (j + 1) * SAMPLES)]
  expect([row(0), row(1).slice(5)]).toEqual([Array(SAMPLES).fill(600), Array(SAMPLES - 5).fill(500)])
  expect([ground.indexOf(753), Math.max(...ground)]).toEqual([SAMPLES * SAMPLES - 1, 753])
  // The bank's edge runs at 45°, so each column is 56.6 px farther away, a sixteenth of the ramp:
  // 0.162 × 500 = 81, then 0.31 × 500 = 155.
  expect(row(13).slice(0, 17)).toEqual([0, 81, 155, 229, 288, 346, 385, 424, 446, 468, 478, 489, 493, 497, 498, 499, 500])
})
