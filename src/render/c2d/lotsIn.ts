// Finds the lots in a part of the world. There are thousands, and the town is painted square by square, so they are indexed.
import { oncePer } from '../../basics/oncePer.ts'
import { world } from '../../world/current.ts'
import type { Parcel } from '../../world/manifestTypes.ts'
import type { ViewRect } from './drawing.ts'
import { boxesOverlap } from './shapes.ts'

const CELL_PX = 512
const cellOf = (px: number) => Math.floor(px / CELL_PX)
const keyOf = (column: number, row: number) => column * 4096 + row

/** For each cell the numbers of the lots that touch it. */
const cellsOf = oncePer((lots: readonly Parcel[]) => {
  const cells = new Map<number, number[]>()
  for (const [i, { x0, y0, x1, y1 }] of lots.entries()) {
    for (let column = cellOf(x0); column <= cellOf(x1); column++) {
      for (let row = cellOf(y0); row <= cellOf(y1); row++) {
        const key = keyOf(column, row)
        const cell = cells.get(key)
        if (cell) cell.push(i)
        else cells.set(key, [i])
      }
    }
  }
  return cells
})

/** The lots in the order of the world's list, which is the drawing order. */
export function lotsIn(view: ViewRect, margin = 0): Parcel[] {
  const cells = cellsOf(world.PARCELS)
  const found = new Set<number>()
  for (let column = cellOf(view.x0 - margin); column <= cellOf(view.x1 + margin); column++) {
    for (let row = cellOf(view.y0 - margin); row <= cellOf(view.y1 + margin); row++) {
      for (const i of cells.get(keyOf(column, row)) ?? []) if (boxesOverlap(world.PARCELS[i], view, margin)) found.add(i)
    }
  }
  return [...found].sort((a, b) => a - b).map((i) => world.PARCELS[i])
}
