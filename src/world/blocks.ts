// Everything about a city block that can be worked out from its outline.
import type { Cuadra } from './manifestTypes.ts'
import { centreOf } from './polygon.ts'
import { flatBounds } from './tileFormat.ts'
import type { FlatPoints } from './tileTypes.ts'

/** More than the number of squares in one row of the world, so that no two squares share a number. */
const ROW = 2 ** 15

/** A block's outline begins at its first square. Blocks are numbered from 0 in the order of these squares. */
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
