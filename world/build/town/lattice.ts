// The lattice of 20-px squares on which houses and trees are dealt. It knows which squares are free, and their distance to a kerb.

import { Surface } from '../../../src/world/enums.ts'
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { AtlasRail, AtlasRoad } from '../atlas/read.ts'
import { CELL, TILE_PX, tileFrame, WORLD_H, WORLD_W } from '../frame.ts'
import { COLS, eachCellNear, eachSpan, eachSpanOn, type Ground } from '../ground/raster.ts'

export const SQUARE_PX = 20
export const TILE_SQUARES = TILE_PX / SQUARE_PX
const CELLS = SQUARE_PX / CELL
export const SQUARE_COLS = WORLD_W / SQUARE_PX
const SQUARE_ROWS = WORLD_H / SQUARE_PX

/** The least distance from the middle of a track to things beside it. */
export const TRACK_PX = 16

/** The distance of squares that are far from all kerbs. */
const FAR_PX = 255

/** Marks for squares that aren't free, as bits: something stands there, or some kinds of things may not be dealt there. */
export const STANDING = 1
export const NO_HOUSES = 2
export const NO_TREES = 4
export const NO_PALMS = 8

/** The kinds of ground that are neither carriageway nor sand nor water. */
export const FIRM_GROUND: readonly number[] = [Surface.LAND, Surface.ACERA, Surface.MALECON]

/** The number of the square that holds a cell. */
export const squareOf = (cell: number) => Math.floor(cell / COLS / CELLS) * SQUARE_COLS + Math.floor((cell % COLS) / CELLS)

export interface Lattice {
  ground: Ground
  /** For each square the px from its centre to the nearest kerb; 0 on a carriageway. */
  kerb: Uint8Array
  /** The marks of each square; 0 if it's free. */
  taken: Uint8Array
}

export function makeLattice(ground: Ground, roads: AtlasRoad[], rails: AtlasRail[]): Lattice {
  const kerb = new Uint8Array(SQUARE_COLS * SQUARE_ROWS).fill(FAR_PX)
  const reach = 120
  for (const { pts, w } of roads) {
    for (let k = 2; k < pts.length; k += 2) {
      const [ax, ay, bx, by] = [pts[k - 2], pts[k - 1], pts[k], pts[k + 1]]
      const segment = [ax, ay, bx, by]
      const far = w / 2 + reach
      const lastRow = Math.min(SQUARE_ROWS - 1, Math.floor((Math.max(ay, by) + far) / SQUARE_PX))
      const lastCol = Math.min(SQUARE_COLS - 1, Math.floor((Math.max(ax, bx) + far) / SQUARE_PX))
      for (let j = Math.max(0, Math.floor((Math.min(ay, by) - far) / SQUARE_PX)); j <= lastRow; j++) {
        for (let i = Math.max(0, Math.floor((Math.min(ax, bx) - far) / SQUARE_PX)); i <= lastCol; i++) {
          const distance = Math.max(0, nearestOnPolyline(segment, (i + 0.5) * SQUARE_PX, (j + 0.5) * SQUARE_PX).d - w / 2)
          const at = j * SQUARE_COLS + i
          if (distance < reach && distance < kerb[at]) kerb[at] = distance
        }
      }
    }
  }
  const taken = new Uint8Array(SQUARE_COLS * SQUARE_ROWS)
  for (const { pts } of rails) eachCellNear(pts, TRACK_PX, (cell) => (taken[squareOf(cell)] |= STANDING))
  return { ground, kerb, taken }
}

export const isTakenAt = ({ taken }: Lattice, square: number) => (taken[square] & STANDING) > 0
export const isTaken = (lattice: Lattice, i: number, j: number) => isTakenAt(lattice, j * SQUARE_COLS + i)
export function take({ taken }: Lattice, i: number, j: number) {
  taken[j * SQUARE_COLS + i] |= STANDING
}

/** Marks every square that the polygon touches. */
export function occupy(lattice: Lattice, pts: FlatPoints, mark: number) {
  eachSpan([pts], (row, from, to) => {
    const j = Math.floor(row / CELLS)
    for (let i = Math.floor(from / CELLS); i * CELLS < to; i++) lattice.taken[j * SQUARE_COLS + i] |= mark
  })
}

/** The squares in which something is dealt: those of a tile, or those whose centre lies in a polygon. */
export interface Plot {
  squares: { i: number; j: number }[]
  holds(i: number, j: number): boolean
}

export function plotOfTile(tile: number): Plot {
  const { x, y } = tileFrame(tile)
  const [i0, j0] = [x / SQUARE_PX, y / SQUARE_PX]
  const [i1, j1] = [Math.min(i0 + TILE_SQUARES, SQUARE_COLS), Math.min(j0 + TILE_SQUARES, SQUARE_ROWS)]
  const squares: Plot['squares'] = []
  for (let j = j0; j < j1; j++) for (let i = i0; i < i1; i++) squares.push({ i, j })
  return { squares, holds: (i, j) => i >= i0 && i < i1 && j >= j0 && j < j1 }
}

/** The plot that consists of these squares, which are given by their numbers. */
export const plotOf = (squares: ReadonlySet<number>): Plot => ({
  squares: [...squares].map((at) => ({ i: at % SQUARE_COLS, j: Math.floor(at / SQUARE_COLS) })),
  holds: (i, j) => squares.has(j * SQUARE_COLS + i),
})

export function plotIn(pts: FlatPoints): Plot {
  const inside = new Set<number>()
  eachSpanOn([pts], SQUARE_PX, SQUARE_COLS, SQUARE_ROWS, (j, from, to) => {
    for (let i = from; i < to; i++) inside.add(j * SQUARE_COLS + i)
  })
  return plotOf(inside)
}

/** The distance from the kerb to the second row of houses. */
const SECOND_ROW_PX = 42

/** Makes the polygon's squares count as the second row of a street, so that houses are dealt there. */
export function settle({ kerb }: Lattice, pts: FlatPoints) {
  eachSpanOn([pts], SQUARE_PX, SQUARE_COLS, SQUARE_ROWS, (j, from, to) => {
    for (let at = j * SQUARE_COLS + from; at < j * SQUARE_COLS + to; at++) kerb[at] = Math.min(kerb[at], SECOND_ROW_PX)
  })
}

/** Whether the whole square is plain land with nothing on it. */
export function isFree({ ground, taken }: Lattice, i: number, j: number, forHouse = true): boolean {
  if (i < 0 || j < 0 || i >= SQUARE_COLS || j >= SQUARE_ROWS) return false
  if (taken[j * SQUARE_COLS + i] & (forHouse ? STANDING | NO_HOUSES : STANDING)) return false
  for (let row = 0; row < CELLS; row++) {
    const start = (j * CELLS + row) * COLS + i * CELLS
    for (let col = 0; col < CELLS; col++) if (ground[start + col] !== Surface.LAND) return false
  }
  return true
}
