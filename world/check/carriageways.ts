// Proves that vehicles can drive on everything that is drawn as a carriageway.
import { Surface } from '../../src/world/enums.ts'
import { WALLS } from '../../src/world/surfaces.ts'
import { CELL } from '../build/frame.ts'
import { COLS, eachCellNear, type Ground } from '../build/ground/raster.ts'
import { pieceAround, scrapsOf } from '../build/ground/scraps.ts'
import { type BuiltWorld, worldGround } from '../build/output.ts'

const placeOf = (cell: number) => `${((cell % COLS) + 0.5) * CELL}, ${(Math.floor(cell / COLS) + 0.5) * CELL}`

/** The carriageway's outer px are skipped, since the cells under the kerb may belong to either side. */
const KERB_PX = 4
/** Half the width of a planted strip with its kerbs. */
const STRIP_PX = 14
/** Up to this many cells come from the rounding of a slanted kerb. */
const ROUNDING_CELLS = 10

/** The cells of carriageways that stop vehicles. */
function shutCells({ atlas, tiles }: BuiltWorld, ground: Ground): Set<number> {
  const shut = new Set<number>()
  for (const { cls, w, pts } of atlas.roads) {
    if (cls === 'pedestrian') continue
    eachCellNear(pts, w / 2 - KERB_PX, (cell) => {
      if (ground[cell] !== Surface.WATER && WALLS.includes(ground[cell])) shut.add(cell)
    })
  }
  for (const { pts } of tiles.flatMap(({ medians }) => medians)) eachCellNear(pts, STRIP_PX, (cell) => shut.delete(cell))
  return shut
}

export function* carriagewayFaults(world: BuiltWorld) {
  const ground = worldGround(world.tiles)
  for (const scrap of scrapsOf(ground)) yield `a scrap of kerb in the carriageway at ${placeOf(scrap[0])} stops vehicles`
  const shut = shutCells(world, ground)
  for (const cell of shut) {
    const piece = pieceAround(cell, (other) => shut.has(other))
    if (piece.length > ROUNDING_CELLS) yield `the carriageway at ${placeOf(cell)} is felt as a sidewalk (${piece.length} cells)`
    for (const done of piece) shut.delete(done)
  }
}
