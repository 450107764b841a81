// Plants trees in the blocks and along the avenues, palms on the sand and along the world's edges, and mangroves on the banks.
import { flora } from '../../../src/assets/flora.ts'
import { Surface } from '../../../src/world/enums.ts'
import { PX_PER_M, toPx, worldScale } from '../../../src/world/scale.ts'
import type { Mangrove, Palm, Tree } from '../../../src/world/tileTypes.ts'
import type { PlantRow } from '../atlas/read.ts'
import { hundredths, pickWeighted, roll, seedOf } from '../dice.ts'
import { CELL, TILE_PX, tileFrame, WORLD_H, WORLD_W } from '../frame.ts'
import { beside, every, lineLength, walk } from '../ground/lines.ts'
import type { MedianRun } from '../ground/medians.ts'
import { eachCellNear, everyCell, groundAt } from '../ground/raster.ts'
import {
  FIRM_GROUND,
  isFree,
  isTaken,
  isTakenAt,
  type Lattice,
  NO_PALMS,
  NO_TREES,
  type Plot,
  plotOfTile,
  SQUARE_COLS,
  SQUARE_PX,
  STANDING,
  squareOf,
  take,
} from './lattice.ts'

const { mangrovePitchM, mangroveRadiusM } = worldScale.world.estero
const [SMALLEST_CLUMP_PX, LARGEST_CLUMP_PX] = mangroveRadiusM.map(toPx)
const seed = seedOf('plants')
const sway = (chance: number) => hundredths(0.02 + chance * 6.24)

/** Makes a tree. If there is a list of species, the tree takes one of them off it. */
function tree(x: number, y: number, chance: (what: number) => number, line?: string, list: string[] = []): Tree {
  const run = flora.plantingRuns[line as keyof typeof flora.plantingRuns]
  const [listed] = list.splice(Math.floor(chance(1) * list.length), 1)
  const species = listed ?? pickWeighted(flora.plantings[run?.mix ?? 'parque'].weights, chance(1))
  const s = hundredths(0.85 + chance(2) * 0.4)
  return { x, y, s, ...(species !== flora.defaults.treeSpecies && { k: species }), ...(line && { line }) }
}

/** Removes the species of standing trees from the list of those that are still to be planted. */
export function crossOff(species: string[], standing: readonly string[]) {
  for (const name of standing) if (species.includes(name)) species.splice(species.indexOf(name), 1)
}

const palm = (x: number, y: number, chance: (what: number) => number, line?: string): Palm => ({
  x,
  y,
  s: hundredths(0.8 + chance(1) * 0.45),
  sway: sway(chance(2)),
  ...(line && { line }),
})

function* strides([least, most]: PlantRow['step'], own: number, length: number) {
  for (let s = 0, i = 0; s <= length; s += least + (most - least) * roll(own, i++, 5)) yield s
}

/** Plants the atlas's rows. Trees that belong to no planting run get species that their tile still lacks. */
export function plantRows(
  rows: PlantRow[],
  lacking: (x: number, y: number) => string[] | undefined,
): { trees: Tree[]; palms: Palm[]; mangroves: Mangrove[] } {
  const planted = { trees: [] as Tree[], palms: [] as Palm[], mangroves: [] as Mangrove[] }
  for (const { id, plant, line, step, off, pts } of rows) {
    const own = seedOf(id)
    const places =
      pts.length === 2 ? [pts as [number, number]] : walk(pts, strides(step, own, lineLength(pts))).map((place) => beside(place, off))
    // Rows with uneven steps look wild, so their plants are moved a little off the line too.
    const shift = 2 + (step[1] - step[0]) / 4
    for (const [i, place] of places.entries()) {
      const chance = (what: number) => roll(own, i, what)
      const [x, y] = place.map((value, axis) => Math.round(value + (chance(3 + axis) - 0.5) * shift))
      if (plant === 'tree') planted.trees.push(tree(x, y, chance, line, line ? undefined : lacking(x, y)))
      else if (plant === 'palm') planted.palms.push(palm(x, y, chance, line))
      else planted.mangroves.push({ x, y, r: SMALLEST_CLUMP_PX + Math.floor(chance(1) * (LARGEST_CLUMP_PX - SMALLEST_CLUMP_PX + 1)) })
    }
  }
  return planted
}

/** Plants the avenues' strips from end to end. */
export function plantMedians(runs: MedianRun[]): { palms: Palm[]; trees: Tree[] } {
  const palms: Palm[] = []
  const trees: Tree[] = []
  for (const { id, plants, median } of runs) {
    if (!plants) continue
    const { treeKind, spacingM, endMarginM, scale } = flora.plantingRuns[plants]
    const margin = endMarginM * PX_PER_M
    const room = lineLength(median.pts) - 2 * margin
    // There is a plant at both ends, and the others are spread evenly, at least `spacingM` apart.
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

type Passes = (i: number, j: number) => boolean

/** The plot's squares that pass the test, in a random order that is the same in every build. */
function shuffledSquares({ squares }: Plot, passes: Passes): Plot['squares'] {
  return squares
    .filter(({ i, j }) => passes(i, j))
    .map(({ i, j }) => ({ i, j, rank: roll(seed, i, j) }))
    .sort((a, b) => a.rank - b.rank || a.j - b.j || a.i - b.i)
}

const groundOf = ({ ground }: Lattice, i: number, j: number) => groundAt(ground, (i + 0.5) * SQUARE_PX, (j + 0.5) * SQUARE_PX)

/** Besides plain land, trees may stand in a promenade's paving or in the sand. */
const OPEN_GROUND: readonly number[] = [Surface.MALECON, Surface.ACERA, Surface.BEACH]
/** Most trees stand in a strip along the kerb. These are the px from the kerb to its near and its far side. */
const FIRST_TREES_PX = 17
const KERB_TREES_PX = 50

/** Deals trees: most of them along the kerbs, the others anywhere on land, or in paving and sand if no land is free. */
export function dealTrees(lattice: Lattice, plot: Plot, wanted: number, species: string[] | undefined, atKerbs = true): Tree[] {
  const trees: Tree[] = []
  const closed = (i: number, j: number) => atKerbs && lattice.taken[j * SQUARE_COLS + i] & NO_TREES
  const kerb = (i: number, j: number) => lattice.kerb[j * SQUARE_COLS + i]
  const onLand: Passes = (i, j) => isFree(lattice, i, j, false)
  const inTheOpen: Passes = (i, j) => !isTaken(lattice, i, j) && OPEN_GROUND.includes(groundOf(lattice, i, j))
  const atKerb: Passes = (i, j) => atKerbs && kerb(i, j) < KERB_TREES_PX && onLand(i, j)
  // Trees would hide a house behind them, so squares in front of houses are only used if there are no others.
  const inSight: Passes = (i, j) => !isTaken(lattice, i, j - 1) && !isTaken(lattice, i, j - 2)
  const grounds: Passes[] = [(i, j) => inSight(i, j) && atKerb(i, j), (i, j) => inSight(i, j) && onLand(i, j), onLand, inTheOpen]
  for (const fits of grounds) {
    if (trees.length >= wanted) break
    const squares = shuffledSquares(plot, (i, j) => kerb(i, j) >= FIRST_TREES_PX && !closed(i, j) && fits(i, j))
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
/** East of this x, the world's southern edge has a row of palms too. */
const SOUTH_ROW_X = 62000

const FARTHEST_ASIDE_PX = 200

/** Plants a row along one of the world's edges, evenly spread but a little irregular. It avoids water, streets and houses. */
function edgeRow(lattice: Lattice, tileX: number, y0: number, wanted: number): Palm[] {
  const width = Math.min(TILE_PX, WORLD_W - tileX)
  const isFirm = (x: number, y: number) =>
    [Surface.LAND, ...OPEN_GROUND].includes(groundAt(lattice.ground, x, y)) &&
    !isTaken(lattice, Math.floor(x / SQUARE_PX), Math.floor(y / SQUARE_PX))
  const aside = (x: number, y: number) => {
    for (let off = 0; off < FARTHEST_ASIDE_PX; off += CELL) {
      for (const place of [x + off, x - off]) if (place > tileX && place < tileX + width && isFirm(place, y)) return place
    }
    return x
  }
  return Array.from({ length: wanted }, (_, n) => {
    const chance = (what: number) => roll(seed + what, tileX + n, y0)
    const x = tileX + Math.floor(((n + 0.5 + (chance(3) - 0.5) * 0.28) * width) / wanted)
    let y = y0 + Math.floor(chance(4) * 7)
    while (Math.abs(y - y0) < FARTHEST_IN_PX && groundAt(lattice.ground, x, y) === Surface.WATER) y += y0 < WORLD_H / 2 ? 20 : -20
    return palm(aside(x, y), y, chance)
  })
}

export function dealTilePalms(lattice: Lattice, tile: number, wanted: number): Palm[] {
  const { x, y } = tileFrame(tile)
  if (wanted <= 0) return []
  if (y === 0) return edgeRow(lattice, x, 10, wanted)
  if (y + TILE_PX > WORLD_H && x >= SOUTH_ROW_X) return edgeRow(lattice, x, WORLD_H - 18, wanted)
  const plot = plotOfTile(tile)
  return dealPalms(
    lattice,
    { ...plot, squares: plot.squares.filter(({ i, j }) => !(lattice.taken[j * SQUARE_COLS + i] & NO_PALMS)) },
    wanted,
  )
}

const UNPAVED: readonly number[] = [Surface.WATER, Surface.BEACH, ...FIRM_GROUND]
/** Whether the place is too near to a street. Streets that end on the sand have no kerb, and are drawn wider than their ground. */
const isAtStreet = ({ ground }: Lattice, x: number, y: number) =>
  [-CELL, CELL].some((d) => !UNPAVED.includes(groundAt(ground, x + d, y)) || !UNPAVED.includes(groundAt(ground, x, y + d)))

/** Deals palms: first on the upper edge of the beach, then on the whole beach, then on the land behind. */
export function dealPalms(lattice: Lattice, plot: Plot, wanted: number): Palm[] {
  const onSand: Passes = (i, j) => !isTaken(lattice, i, j) && groundOf(lattice, i, j) === Surface.BEACH
  const besideLand: Passes = (i, j) => [-2, 2].some((d) => FIRM_GROUND.includes(groundOf(lattice, i, j + d)))
  const grounds: Passes[] = [(i, j) => onSand(i, j) && besideLand(i, j), onSand, (i, j) => isFree(lattice, i, j, false)]
  const palms: Palm[] = []
  for (const fits of grounds) {
    if (palms.length >= wanted) break
    for (const { i, j } of shuffledSquares(plot, fits)) {
      if (palms.length >= wanted) break
      if (isTaken(lattice, i - 1, j) || isTaken(lattice, i + 1, j)) continue
      const chance = (what: number) => roll(seed + what, i, j)
      const [x, y] = [i, j].map((square, axis) => square * SQUARE_PX + 4 + Math.floor(chance(3 + axis) * 12))
      // Parts of a square of sand may be water or a ramp.
      if (groundAt(lattice.ground, x, y) !== groundOf(lattice, i, j) || isAtStreet(lattice, x, y)) continue
      palms.push(palm(x, y, chance))
      take(lattice, i, j)
    }
  }
  return palms.sort((a, b) => a.y - b.y || a.x - b.x)
}

const COLUMN_PX = toPx(mangrovePitchM)

/** The radius of a clump's mud, as a multiple of the clump's own. */
export const MUD = 1.3
export const eachMuddyCell = ({ x, y, r }: Mangrove, cell: (index: number) => void) => eachCellNear([x, y, x, y], r * MUD, cell)

/** Marks the squares of a clump and its mud, so that no houses and trees are dealt there. */
export const takeMud = ({ taken }: Lattice, clump: Mangrove) => eachMuddyCell(clump, (cell) => (taken[squareOf(cell)] |= STANDING))

const SHORE: readonly number[] = [Surface.WATER, Surface.LAND]

/**
 * Deals mangroves along the banks until the tile has its number. Places without anything else come first, and among them the
 * first bank of each column, so that the clumps spread along the shore.
 */
export function dealMangroves(lattice: Lattice, tile: number, wanted: number): Mangrove[] {
  if (wanted <= 0) return []
  const { ground } = lattice
  const { x: tileX, y: tileY } = tileFrame(tile)
  const isClear = (clump: Mangrove) =>
    everyCell(
      (cell) => eachMuddyCell(clump, cell),
      (cell) => SHORE.includes(ground[cell]) && !isTakenAt(lattice, squareOf(cell)),
    )
  const banks: (Mangrove & { rank: number })[] = []
  for (let k = Math.ceil((tileX - 2) / COLUMN_PX); k * COLUMN_PX + 2 < tileX + TILE_PX; k++) {
    const x = k * COLUMN_PX + 2 + Math.floor(roll(seed + 5, k, tileY) * 9) - 4
    // Even the smallest clump would reach into the next tile here.
    if (Math.min(x - tileX, tileX + TILE_PX - x) <= SMALLEST_CLUMP_PX) continue
    let crossings = 0
    for (let bank = tileY + 40; bank < Math.min(tileY + TILE_PX, WORLD_H) - 40; bank += CELL) {
      const wet = groundAt(ground, x, bank) === Surface.WATER
      const above = groundAt(ground, x, bank - CELL)
      if (wet === (above === Surface.WATER) || (wet ? above : groundAt(ground, x, bank)) !== Surface.LAND) continue
      const y = bank + Math.floor((roll(seed + 6, x, bank) - 0.5) * 24)
      // A clump stays within its tile, so that it isn't counted in the next one too.
      const room = Math.min(x - tileX, tileX + TILE_PX - x, y - tileY, tileY + TILE_PX - y) - 1
      const size = SMALLEST_CLUMP_PX + 1 + Math.floor(roll(seed + 8, x, y) * (LARGEST_CLUMP_PX - SMALLEST_CLUMP_PX - 1))
      const clump = { x, y, r: Math.max(SMALLEST_CLUMP_PX, Math.min(room, size)) }
      while (clump.r > SMALLEST_CLUMP_PX && !isClear(clump)) clump.r--
      banks.push({ ...clump, rank: roll(seed + 7, x, bank) + crossings++ + (isClear(clump) ? 0 : 100) })
    }
  }
  const clumps = banks
    .sort((a, b) => a.rank - b.rank || a.x - b.x || a.y - b.y)
    .slice(0, wanted)
    .map(({ x, y, r }) => ({ x, y, r }))
    .sort((a, b) => a.x - b.x || a.y - b.y)
  for (const clump of clumps) takeMud(lattice, clump)
  return clumps
}
