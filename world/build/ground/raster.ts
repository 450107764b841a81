// The ground of the whole world, with one class per 4-px cell. A cell belongs to a shape if its centre does.
import { clamp } from '../../../src/basics/clamp.ts'
import type { Surface } from '../../../src/world/enums.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { CELL, WORLD_H, WORLD_W } from '../frame.ts'

export const COLS = WORLD_W / CELL
export const ROWS = WORLD_H / CELL

export type Ground = Uint8Array

export const makeGround = (): Ground => new Uint8Array(COLS * ROWS)

export const cellAt = (x: number, y: number) => Math.floor(y / CELL) * COLS + Math.floor(x / CELL)

export const groundAt = (ground: Ground, x: number, y: number): number =>
  x < 0 || y < 0 || x >= WORLD_W || y >= WORLD_H ? 0 : ground[cellAt(x, y)]

const firstCentre = (px: number, size = CELL) => Math.ceil((px - size / 2) / size)

type Span = (row: number, from: number, to: number) => void

/** Calls back for every run of lattice squares whose centres lie inside the rings, by the even-odd rule for all rings together. */
export function eachSpanOn(rings: FlatPoints[], size: number, cols: number, rows: number, span: Span) {
  const crossings = new Map<number, number[]>()
  for (const pts of rings) {
    for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
      let [xa, ya, xb, yb] = [pts[j], pts[j + 1], pts[i], pts[i + 1]]
      if (ya === yb) continue
      if (ya > yb) [xa, ya, xb, yb] = [xb, yb, xa, ya]
      const end = Math.min(firstCentre(yb, size), rows)
      for (let row = Math.max(firstCentre(ya, size), 0); row < end; row++) {
        const x = xa + ((row * size + size / 2 - ya) * (xb - xa)) / (yb - ya)
        const found = crossings.get(row)
        if (found) found.push(x)
        else crossings.set(row, [x])
      }
    }
  }
  for (const [row, xs] of crossings) {
    xs.sort((a, b) => a - b)
    for (let i = 0; i + 1 < xs.length; i += 2) {
      const from = clamp(firstCentre(xs[i], size), 0, cols)
      const to = clamp(firstCentre(xs[i + 1], size), 0, cols)
      if (from < to) span(row, from, to)
    }
  }
}

export const eachSpan = (rings: FlatPoints[], span: Span) => eachSpanOn(rings, CELL, COLS, ROWS, span)

export const fillRings = (ground: Ground, rings: FlatPoints[], mark: number) =>
  eachSpan(rings, (row, from, to) => ground.fill(mark, row * COLS + from, row * COLS + to))

export const eachCellIn = (pts: FlatPoints, cell: (index: number) => void) =>
  eachSpan([pts], (row, from, to) => {
    for (let index = row * COLS + from; index < row * COLS + to; index++) cell(index)
  })

/** Calls back for every cell whose centre lies within `half` px of the line. With `butt` the line's ends aren't rounded. */
export function eachCellNear(pts: FlatPoints, half: number, cell: (index: number) => void, butt = false) {
  for (let i = 2; i < pts.length; i += 2) {
    const [ax, ay, bx, by] = [pts[i - 2], pts[i - 1], pts[i], pts[i + 1]]
    const dx = bx - ax
    const dy = by - ay
    const square = dx * dx + dy * dy || 1
    const lowest = butt && i === 2 ? 0 : -Infinity
    const highest = butt && i === pts.length - 2 ? 1 : Infinity
    const lastRow = Math.min(firstCentre(Math.max(ay, by) + half), ROWS - 1)
    for (let row = Math.max(firstCentre(Math.min(ay, by) - half), 0); row <= lastRow; row++) {
      const y = row * CELL + CELL / 2
      // Only this part of the line is near enough to the row.
      const t0 = dy ? clamp((y - half - ay) / dy, 0, 1) : 0
      const t1 = dy ? clamp((y + half - ay) / dy, 0, 1) : 1
      const xa = ax + t0 * dx
      const xb = ax + t1 * dx
      const to = Math.min(firstCentre(Math.max(xa, xb) + half), COLS - 1)
      for (let col = Math.max(firstCentre(Math.min(xa, xb) - half), 0); col <= to; col++) {
        const x = col * CELL + CELL / 2
        const along = ((x - ax) * dx + (y - ay) * dy) / square
        if (along < lowest || along > highest) continue
        const t = clamp(along, 0, 1)
        const ex = x - ax - t * dx
        const ey = y - ay - t * dy
        if (ex * ex + ey * ey <= half * half) cell(row * COLS + col)
      }
    }
  }
}

/** Whether `holds` is true for every cell that `walk` calls back for. The two functions above are such walks. */
export function everyCell(walk: (cell: (index: number) => void) => void, holds: (index: number) => boolean): boolean {
  let all = true
  walk((index) => (all &&= holds(index)))
  return all
}

export const paintLine = (ground: Ground, pts: FlatPoints, half: number, surface: Surface, butt = false) =>
  eachCellNear(pts, half, (index) => (ground[index] = surface), butt)
