// Trees in the blocks and along the avenues, palms on the sand and along the world's edges, mangroves on the banks.
import { flora } from '../../src/assets/flora.ts'
import { Surface } from '../../src/world/enums.ts'
import { PX_PER_M, toPx, worldScale } from '../../src/world/scale.ts'
import type { Mangrove, Palm, Tree } from '../../src/world/tileTypes.ts'
import { hundredths, pickWeighted, roll, seedOf } from './dice.ts'
import { CELL, TILE_PX, WORLD_H, WORLD_W } from './frame.ts'
import { isFree, isTaken, type Lattice, SQUARE_COLS, SQUARE_PX, SQUARE_ROWS, TILE_SQUARES, take } from './lattice.ts'
import { beside, every, lineLength, walk } from './lines.ts'
import type { MedianRun } from './medians.ts'
import { type Ground, groundAt } from './raster.ts'
import type { PlantRow } from './read.ts'

const { mangrovePitchM, mangroveRadiusM } = worldScale.world.estero
const [SMALLEST_CLUMP_PX, LARGEST_CLUMP_PX] = mangroveRadiusM.map(toPx)
const seed = seedOf('plants')
const sway = (chance: number) => hundredths(0.02 + chance * 6.24)

/** With a list of species the tree is one of them, which leaves the list. */
function tree(x: number, y: number, chance: (what: number) => number, line?: string, list: string[] = []): Tree {
  const run = flora.plantingRuns[line as keyof typeof flora.plantingRuns]
  const [listed] = list.splice(Math.floor(chance(1) * list.length), 1)
  const species = listed ?? pickWeighted(flora.plantings[run?.mix ?? 'parque'].weights, chance(1))
  const s = hundredths(0.85 + chance(2) * 0.4)
  return { x, y, s, ...(species !== flora.defaults.treeSpecies && { k: species }), ...(line && { line }) }
}

const palm = (x: number, y: number, chance: (what: number) => number, line?: string): Palm => ({
  x,
  y,
  s: hundredths(0.8 + chance(1) * 0.45),
  sway: sway(chance(2)),
  ...(line && { line }),
})

/** The rows that the atlas draws by hand. Their trees are of the species that the ground still lacks, if they belong to no planting run. */
export function plantRows(
  rows: PlantRow[],
  lacking: (x: number, y: number) => string[] | undefined,
): { trees: Tree[]; palms: Palm[]; mangroves: Mangrove[] } {
  const planted = { trees: [] as Tree[], palms: [] as Palm[], mangroves: [] as Mangrove[] }
  for (const { id, plant, line, step, off, pts } of rows) {
    const own = seedOf(id)
    const places = pts.length === 2 ? [pts as [number, number]] : walk(pts, every(step, lineLength(pts))).map((place) => beside(place, off))
    for (const [i, place] of places.entries()) {
      const chance = (what: number) => roll(own, i, what)
      const [x, y] = place.map((value, axis) => Math.round(value + (chance(3 + axis) - 0.5) * 2))
      if (plant === 'tree') planted.trees.push(tree(x, y, chance, line, line ? undefined : lacking(x, y)))
      else if (plant === 'palm') planted.palms.push(palm(x, y, chance, line))
      else planted.mangroves.push({ x, y, r: SMALLEST_CLUMP_PX + Math.floor(chance(1) * (LARGEST_CLUMP_PX - SMALLEST_CLUMP_PX + 1)) })
    }
  }
  return planted
}

/** The strips of the avenues, planted from end to end. */
export function plantMedians(runs: MedianRun[]): { palms: Palm[]; trees: Tree[] } {
  const palms: Palm[] = []
  const trees: Tree[] = []
  for (const { id, plants, median } of runs) {
    if (!plants) continue
    const { treeKind, spacingM, endMarginM, scale } = flora.plantingRuns[plants]
    const margin = endMarginM * PX_PER_M
    const room = lineLength(median.pts) - 2 * margin
    // The spacing is the least there is: a plant stands at either end, and the others spread between them.
    const steps = Math.floor(room / (1.08 * spacingM * PX_PER_M))
    const own = seedOf(id)
    for (const [i, place] of walk(median.pts, every(room / steps, room + margin + 0.01, margin)).entries()) {
      const [x, y] = [Math.round(place.x), Math.round(place.y)]
      if (treeKind === 'palm') palms.push({ x, y: y - 4, s: scale[0], sway: sway(roll(own, i)), line: plants })
      else trees.push({ x, y, s: hundredths(scale[0] + roll(own, i) * (scale[1] - scale[0])), line: plants })
    }
  }
  return { palms, trees }
}

interface Square {
  i: number
  j: number
}

/** The tile's squares that pass, in an order of their own. */
function shuffledSquares(tileX: number, tileY: number, passes: (i: number, j: number) => boolean): Square[] {
  const found: (Square & { rank: number })[] = []
  const [i0, j0] = [tileX / SQUARE_PX, tileY / SQUARE_PX]
  for (let j = j0; j < Math.min(j0 + TILE_SQUARES, SQUARE_ROWS); j++) {
    for (let i = i0; i < Math.min(i0 + TILE_SQUARES, SQUARE_COLS); i++) {
      if (passes(i, j)) found.push({ i, j, rank: roll(seed, i, j) })
    }
  }
  return found.sort((a, b) => a.rank - b.rank || a.j - b.j || a.i - b.i)
}

const groundOf = ({ ground }: Lattice, i: number, j: number) => groundAt(ground, (i + 0.5) * SQUARE_PX, (j + 0.5) * SQUARE_PX)

/** Where a tree may stand off the plain land: in a promenade's paving, or in the sand. */
const OPEN_GROUND: readonly number[] = [Surface.MALECON, Surface.ACERA, Surface.BEACH]
/** From the kerb to the nearest trees, and to the far side of the strip where most of them stand. */
const FIRST_TREES_PX = 17
const KERB_TREES_PX = 50

/** Most trees stand in the strip behind the kerb, the others anywhere on land; a promenade takes them where there is none. */
export function dealTrees(lattice: Lattice, tileX: number, tileY: number, wanted: number, species?: string[]): Tree[] {
  const trees: Tree[] = []
  const kerb = (i: number, j: number) => lattice.kerb[j * SQUARE_COLS + i]
  const onLand = (i: number, j: number) => isFree(lattice, i, j, false)
  const grounds = [
    (i: number, j: number) => kerb(i, j) < KERB_TREES_PX && onLand(i, j),
    onLand,
    (i: number, j: number) => !isTaken(lattice, i, j) && OPEN_GROUND.includes(groundOf(lattice, i, j)),
  ]
  for (const fits of grounds) {
    if (trees.length >= wanted) break
    const squares = shuffledSquares(tileX, tileY, (i, j) => kerb(i, j) >= FIRST_TREES_PX && fits(i, j))
    for (const { i, j } of squares.slice(0, wanted - trees.length)) {
      const chance = (what: number) => roll(seed + what, i, j)
      const [x, y] = [i, j].map((square, axis) => square * SQUARE_PX + 6 + Math.floor(chance(3 + axis) * 9))
      trees.push(tree(x, y, chance, undefined, species))
      take(lattice, i, j)
    }
  }
  return trees
}

const FARTHEST_IN_PX = 800
/** From here eastwards the world's south edge has a row of palms too. */
const SOUTH_ROW_X = 62000

/** A row along one of the world's edges, evenly spread and a little shifted; where there is water it stands behind it. */
function edgeRow(ground: Ground, tileX: number, y0: number, wanted: number): Palm[] {
  const width = Math.min(TILE_PX, WORLD_W - tileX)
  return Array.from({ length: wanted }, (_, n) => {
    const chance = (what: number) => roll(seed + what, tileX + n, y0)
    const x = tileX + Math.floor(((n + 0.5 + (chance(3) - 0.5) * 0.28) * width) / wanted)
    let y = y0 + Math.floor(chance(4) * 7)
    while (Math.abs(y - y0) < FARTHEST_IN_PX && groundAt(ground, x, y) === Surface.WATER) y += y0 < WORLD_H / 2 ? 20 : -20
    return palm(x, y, chance)
  })
}

const FIRM_GROUND: readonly number[] = [Surface.LAND, Surface.MALECON, Surface.ACERA]

export function dealPalms(lattice: Lattice, tileX: number, tileY: number, wanted: number): Palm[] {
  if (wanted <= 0) return []
  if (tileY === 0) return edgeRow(lattice.ground, tileX, 10, wanted)
  if (tileY + TILE_PX > WORLD_H && tileX >= SOUTH_ROW_X) return edgeRow(lattice.ground, tileX, WORLD_H - 18, wanted)
  const onSand = (i: number, j: number) => !isTaken(lattice, i, j) && groundOf(lattice, i, j) === Surface.BEACH
  const besideLand = (i: number, j: number) => [-2, 2].some((d) => FIRM_GROUND.includes(groundOf(lattice, i, j + d)))
  // First the upper edge of the beach, then all of it, then the land behind.
  const grounds = [
    (i: number, j: number) => onSand(i, j) && besideLand(i, j),
    onSand,
    (i: number, j: number) => isFree(lattice, i, j, false),
  ]
  const palms: Palm[] = []
  for (const fits of grounds) {
    if (palms.length >= wanted) break
    for (const { i, j } of shuffledSquares(tileX, tileY, fits)) {
      if (palms.length >= wanted) break
      if (isTaken(lattice, i - 1, j) || isTaken(lattice, i + 1, j)) continue
      const chance = (what: number) => roll(seed + what, i, j)
      const [x, y] = [i, j].map((square, axis) => square * SQUARE_PX + 4 + Math.floor(chance(3 + axis) * 12))
      // A square of sand may reach into the water, or over a ramp.
      if (groundAt(lattice.ground, x, y) !== groundOf(lattice, i, j)) continue
      palms.push(palm(x, y, chance))
      take(lattice, i, j)
    }
  }
  return palms.sort((a, b) => a.y - b.y || a.x - b.x)
}

const COLUMN_PX = toPx(mangrovePitchM)

/** One clump for every column where a bank lies, shuffled until the tile has its number. */
export function dealMangroves(ground: Ground, tileX: number, tileY: number, wanted: number): Mangrove[] {
  if (wanted <= 0) return []
  const banks: { x: number; y: number; rank: number }[] = []
  for (let k = Math.ceil((tileX - 2) / COLUMN_PX); k * COLUMN_PX + 2 < tileX + TILE_PX; k++) {
    const x = k * COLUMN_PX + 2 + Math.floor(roll(seed + 5, k, tileY) * 9) - 4
    // No clump is so small that it could stand here without reaching into the next tile.
    if (Math.min(x - tileX, tileX + TILE_PX - x) <= SMALLEST_CLUMP_PX) continue
    let crossings = 0
    for (let y = tileY + 40; y < Math.min(tileY + TILE_PX, WORLD_H) - 40; y += CELL) {
      const wet = groundAt(ground, x, y) === Surface.WATER
      const above = groundAt(ground, x, y - CELL)
      if (wet === (above === Surface.WATER) || (wet ? above : groundAt(ground, x, y)) !== Surface.LAND) continue
      banks.push({ x, y: y + Math.floor((roll(seed + 6, x, y) - 0.5) * 24), rank: roll(seed + 7, x, y) + crossings++ })
    }
  }
  return banks
    .sort((a, b) => a.rank - b.rank || a.x - b.x || a.y - b.y)
    .slice(0, wanted)
    .map(({ x, y }) => {
      // A clump stays within its tile, so that no neighbour counts it too.
      const room = Math.min(x - tileX, tileX + TILE_PX - x, y - tileY, tileY + TILE_PX - y) - 1
      const r = SMALLEST_CLUMP_PX + 1 + Math.floor(roll(seed + 8, x, y) * (LARGEST_CLUMP_PX - SMALLEST_CLUMP_PX - 1))
      return { x, y, r: Math.max(SMALLEST_CLUMP_PX, Math.min(room, r)) }
    })
    .sort((a, b) => a.x - b.x || a.y - b.y)
}
