// What follows from a city block's outline.
import type { Cuadra } from './manifestTypes.ts'
import { centreOf } from './polygon.ts'
import { flatBounds } from './tileFormat.ts'
import type { FlatPoints } from './tileTypes.ts'

/** More than the world's squares in a row. */
const ROW = 2 ** 15

/** Blocks are numbered from 0 in the order of their first squares, at which their outlines begin. */
export function layBlock(number: number, poly: FlatPoints, wood: string | undefined, cell: number): Cuadra {
  const [cx, cy] = centreOf(poly)
  return {
    id: `cuadra_${((poly[1] / cell) * ROW + poly[0] / cell).toString(36).padStart(7, '0')}`,
    name: `Cuadra ${number + 1}`,
    poly,
    cx,
    cy,
    ...flatBounds(poly),
    surfaceClass: 'land',
    groundPreset: 'cuadra',
    ...(wood && { wood }),
  }
}
