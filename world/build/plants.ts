// Trees in the blocks, palms on the sand and along the world's edges, mangroves on the banks.
import { flora } from '../../src/assets/flora.ts'
import { Surface } from '../../src/world/enums.ts'
import type { Mangrove, Palm, Tree } from '../../src/world/tileTypes.ts'
import { hundredths, pickWeighted, roll, seedOf } from './dice.ts'
import { CELL, TILE_PX, WORLD_H, WORLD_W } from './frame.ts'
import { isFree, type Lattice, SQUARE_COLS, SQUARE_PX, SQUARE_ROWS, TILE_SQUARES } from './lattice.ts'
import { beside, every, lineLength, walk } from './lines.ts'
import { type Ground, groundAt } from './raster.ts'
import type { PlantRow } from './read.ts'

const seed = seedOf('plants')
const sway = (chance: number) => hundredths(0.02 + chance * 6.24)

function tree(x: number, y: number, chance: (what: number) => number, line?: string): Tree {
  const run = flora.plantingRuns[line as keyof typeof flora.plantingRuns]
  const species = pickWeighted(flora.plantings[run?.mix ?? 'parque'].weights, chance(1))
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

/** The rows that the atlas draws by hand. */
export function plantRows(rows: PlantRow[]): { trees: Tree[]; palms: Palm[]; mangroves: Mangrove[] } {
  const planted = { trees: [] as Tree[], palms: [] as Palm[], mangroves: [] as Mangrove[] }
  for (const { id, plant, line, step, off, pts } of rows) {
    const own = seedOf(id)
    const places = pts.length === 2 ? [pts as [number, number]] : walk(pts, every(step, lineLength(pts))).map((place) => beside(place, off))
    for (const [i, place] of places.entries()) {
      const chance = (what: number) => roll(own, i, what)
      const [x, y] = place.map((value, axis) => Math.round(value + (chance(3 + axis) - 0.5) * 2))
      if (plant === 'tree') planted.trees.push(tree(x, y, chance, line))
      else if (plant === 'palm') planted.palms.push(palm(x, y, chance, line))
      else planted.mangroves.push({ x, y, r: 16 + Math.floor(chance(1) * 25) })
    }
  }
  return planted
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

/** Most trees stand in the strip behind the kerb, the others anywhere on land; a promenade takes them where there is none. */
export function dealTrees(lattice: Lattice, tileX: number, tileY: number, wanted: number): Tree[] {
  const trees: Tree[] = []
  const grounds: ((i: number, j: number, kerb: number) => boolean)[] = [
    (i, j, kerb) => kerb >= 17 && kerb < 50 && isFree(lattice, i, j, false),
    (i, j, kerb) => kerb >= 17 && isFree(lattice, i, j, false),
    (i, j, kerb) => kerb >= 17 && [Surface.MALECON, Surface.ACERA, Surface.BEACH].includes(groundOf(lattice, i, j) as never),
  ]
  for (const fits of grounds) {
    if (trees.length >= wanted) break
    const squares = shuffledSquares(tileX, tileY, (i, j) => {
      const at = j * SQUARE_COLS + i
      return lattice.taken[at] !== 1 && fits(i, j, lattice.kerb[at])
    })
    for (const { i, j } of squares.slice(0, wanted - trees.length)) {
      const chance = (what: number) => roll(seed + what, i, j)
      const [x, y] = [i, j].map((square, axis) => square * SQUARE_PX + 6 + Math.floor(chance(3 + axis) * 9))
      trees.push(tree(x, y, chance))
      lattice.taken[j * SQUARE_COLS + i] = 1
    }
  }
  return trees
}

const FARTHEST_IN_PX = 800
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

export function dealPalms(lattice: Lattice, tileX: number, tileY: number, wanted: number): Palm[] {
  if (wanted <= 0) return []
  if (tileY === 0) return edgeRow(lattice.ground, tileX, 10, wanted)
  const palms: Palm[] = []
  if (tileY + TILE_PX > WORLD_H && tileX >= 62000) return edgeRow(lattice.ground, tileX, WORLD_H - 18, wanted)
  const onSand = (i: number, j: number) => lattice.taken[j * SQUARE_COLS + i] !== 1 && groundOf(lattice, i, j) === Surface.BEACH
  const besideLand = (i: number, j: number) =>
    [-2, 2].some((d) => [Surface.LAND, Surface.MALECON, Surface.ACERA].includes(groundOf(lattice, i, j + d) as never))
  // First the upper edge of the beach, then all of it, then the land behind.
  const grounds = [
    (i: number, j: number) => onSand(i, j) && besideLand(i, j),
    onSand,
    (i: number, j: number) => isFree(lattice, i, j, false),
  ]
  for (const fits of grounds) {
    if (palms.length >= wanted) break
    for (const { i, j } of shuffledSquares(tileX, tileY, fits)) {
      if (palms.length >= wanted) break
      if (lattice.taken[j * SQUARE_COLS + i - 1] === 1 || lattice.taken[j * SQUARE_COLS + i + 1] === 1) continue
      const chance = (what: number) => roll(seed + what, i, j)
      const [x, y] = [i, j].map((square, axis) => square * SQUARE_PX + 4 + Math.floor(chance(3 + axis) * 12))
      // A square of sand may reach into the water, or over a ramp.
      if (groundAt(lattice.ground, x, y) !== groundOf(lattice, i, j)) continue
      palms.push(palm(x, y, chance))
      lattice.taken[j * SQUARE_COLS + i] = 1
    }
  }
  return palms.sort((a, b) => a.y - b.y || a.x - b.x)
}

const COLUMN_PX = 56
/** One clump for every column of 56 px where a bank lies, shuffled until the tile has its number. */
export function dealMangroves(ground: Ground, tileX: number, tileY: number, wanted: number): Mangrove[] {
  if (wanted <= 0) return []
  const banks: { x: number; y: number; rank: number }[] = []
  for (let k = Math.ceil((tileX - 2) / COLUMN_PX); k * COLUMN_PX + 2 < tileX + TILE_PX; k++) {
    const x = k * COLUMN_PX + 2 + Math.floor(roll(seed + 5, k, tileY) * 9) - 4
    // No clump is so small that it could stand here without reaching into the next tile.
    if (Math.min(x - tileX, tileX + TILE_PX - x) < 17) continue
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
      return { x, y, r: Math.max(16, Math.min(room, 17 + Math.floor(roll(seed + 8, x, y) * 23))) }
    })
    .sort((a, b) => a.x - b.x || a.y - b.y)
}
