// Makes houses: those that the atlas places, rows of old houses, and then as many others as each tile should have. These stand two
// squares deep along the streets, so that the middle of a block stays open.
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { Box, FileBuilding } from '../../../src/world/tileTypes.ts'
import type { Area, Place } from '../atlas/read.ts'
import { pick, roll, seedOf } from '../dice.ts'
import { CELL } from '../frame.ts'
import { eachSpan } from '../ground/raster.ts'
import { isFree, type Lattice, occupy, type Plot, SQUARE_COLS, SQUARE_PX, STANDING, TILE_SQUARES, take } from './lattice.ts'

const walls = [
  '#c084d6',
  '#e85d75',
  '#6fbf99',
  '#e7a3b7',
  '#fff2cc',
  '#f08a5d',
  '#ffd8b1',
  '#5fb0d6',
  '#7ed6b5',
  '#f4d77a',
  '#f3c969',
  '#9bc4d4',
]
const roofs = ['#9e6f4a', '#6fbf99', '#3a6f8a', '#3a3540', '#f08a5d', '#e85d75']
const oldWalls = ['#e6dcc2', '#e0c4b4', '#d9c9a8', '#c8d6cd', '#bfd0c4', '#cfc3d2', '#cdd4e0', '#dcc0c0']
const oldRoofs = ['#9e6f4a', '#7d5a43', '#8a5f45', '#a87a55']

/** Sizes of houses in squares, each with the share of houses that have it. */
export type HouseSizes = readonly (readonly [across: number, down: number, share: number])[]

/** Turns counts of sizes such as 16x36 into squares, the largest first. A house is 2 px smaller than its squares on every side. */
export const houseSizes = (counts: ReadonlyMap<string, number>): HouseSizes =>
  [...counts]
    .map(([size, n]) => [...size.split('x').map((side) => (Number(side) + 4) / SQUARE_PX), n] as [number, number, number])
    .sort((a, b) => b[0] * b[1] - a[0] * a[1])

export const smallest: HouseSizes = [[1, 1, 1]]

const usualSizes: HouseSizes = [
  [4, 4, 0.003],
  [3, 2, 0.009],
  [2, 2, 0.11],
  [2, 1, 0.13],
  [1, 2, 0.23],
  [1, 1, 0.518],
]

/** The sizes of the houses that a tile still needs, when some already stand. */
export function sizesLeft(sizes: HouseSizes, standing: FileBuilding[]): HouseSizes {
  const boxes = standing.map(({ pts }) => flatBounds(pts))
  const isSize = (m: number, n: number) => (box: Box) => box.x1 - box.x0 === m * SQUARE_PX - 4 && box.y1 - box.y0 === n * SQUARE_PX - 4
  const left = sizes.map(([m, n, share]) => [m, n, Math.max(0, share - boxes.filter(isSize(m, n)).length)] as const)
  return left.some(([, , share]) => share > 0) ? left : sizes
}

/** Squares whose middle is nearer to the kerb than this form the first two rows along a street. */
export const FRONT_PX = 62
/** Squares that are nearer to the kerb than this lie on the planted strip of an avenue. */
const SIDEWALK_PX = 14
const seed = seedOf('houses')

/** Makes a house on m × n squares, 2 px inside their edges. */
function house(i: number, j: number, m: number, n: number, old = false): FileBuilding {
  const [x0, y0, x1, y1] = [i * SQUARE_PX + 2, j * SQUARE_PX + 2, (i + m) * SQUARE_PX - 2, (j + n) * SQUARE_PX - 2]
  const pts = [x0, y0, x1, y0, x1, y1, x0, y1]
  const chance = (what: number) => roll(seed + what, i, j)
  if (old) return { pts, color: pick(oldWalls, chance(1)), roof: pick(oldRoofs, chance(2)), wnd: 1, casona: 1 }
  return { pts, color: pick(walls, chance(1)), roof: pick(roofs, chance(2)), wnd: chance(3) < 0.7 ? 1 : 0 }
}

export function placeBuildings(places: Place[]): FileBuilding[] {
  return places.map(({ id, name, cat, flags, color, roof, wnd, osmId, parcelId, pts }) => {
    const own = seedOf(id)
    const old = flags.has('casona')
    return {
      pts,
      color: color ?? pick(old ? oldWalls : walls, roll(own, 1)),
      roof: roof ?? pick(old ? oldRoofs : roofs, roll(own, 2)),
      wnd: wnd ?? (old || roll(own, 3) < 0.7 ? 1 : 0),
      ...(old && { casona: 1 }),
      ...(name && { name, cat: cat ?? null }),
      ...(flags.has('ghost') && { ghost: 1 }),
      ...(osmId && { osmId }),
      ...(parcelId && { parcelId }),
      ...(flags.has('building') && { building: 'yes' }),
      ...(flags.has('label') && { label: true }),
      ...(flags.has('marineBlock') && { marineBlock: 1 }),
    }
  })
}

/** The number of squares for an old house. The last one of a run of free squares may have fewer. */
const OLD_HOUSE = 4

/** Fills an area with rows of old houses. Every run of free squares is divided from west to east. */
export function oldHouses(area: Area, lattice: Lattice): FileBuilding[] {
  const rows = new Map<number, Set<number>>()
  eachSpan([area.pts], (row, from, to) => {
    const j = Math.floor((row * CELL) / SQUARE_PX)
    const squares = rows.get(j) ?? new Set()
    rows.set(j, squares)
    for (let i = Math.ceil((from * CELL) / SQUARE_PX); (i + 1) * SQUARE_PX <= to * CELL; i++) squares.add(i)
  })
  const houses: FileBuilding[] = []
  for (const [j, squares] of [...rows].sort(([a], [b]) => a - b)) {
    const free = [...squares].filter((i) => isFree(lattice, i, j)).sort((a, b) => a - b)
    for (let at = 0; at < free.length; ) {
      let m = 1
      while (m < OLD_HOUSE && free[at + m] === free[at] + m) m++
      houses.push(house(free[at], j, m, 1, true))
      at += m
    }
  }
  for (const { pts } of houses) occupy(lattice, pts, STANDING)
  return houses
}

/** Deals up to `wanted` houses on the plot, the best places first. With `atFronts` only in the first two rows along streets. */
export function dealHouses(lattice: Lattice, plot: Plot, wanted: number, sizes = usualSizes, atFronts = true): FileBuilding[] {
  if (wanted <= 0) return []
  const fronts: { i: number; j: number; rank: number }[] = []
  for (const { i, j } of plot.squares) {
    const kerb = lattice.kerb[j * SQUARE_COLS + i]
    if (kerb <= SIDEWALK_PX || (atFronts && kerb >= FRONT_PX) || !isFree(lattice, i, j)) continue
    // A quarter of the first row's squares rank among those of the second row.
    const depth = kerb < FRONT_PX ? (kerb > 40 ? 0.75 : 0) : 2 + kerb / FRONT_PX
    fronts.push({ i, j, rank: roll(seed, i, j) + depth })
  }
  fronts.sort((a, b) => a.rank - b.rank || a.j - b.j || a.i - b.i)

  const sameTile = (a: number, b: number) => Math.floor(a / TILE_SQUARES) === Math.floor(b / TILE_SQUARES)
  const fits = (i: number, j: number, m: number, n: number) => {
    if (!sameTile(i, i + m - 1) || !sameTile(j, j + n - 1)) return false
    for (let k = 0; k < m * n; k++) {
      const [col, row] = [i + (k % m), j + Math.floor(k / m)]
      if (!plot.holds(col, row) || !isFree(lattice, col, row)) return false
    }
    return true
  }
  const houses: FileBuilding[] = []
  const all = sizes.reduce((sum, [, , share]) => sum + share, 0)
  let due = 0
  for (const [m, n, share] of sizes) {
    due += (share / all) * wanted
    for (const { i, j } of fronts) {
      if (houses.length >= Math.round(due)) break
      if (!fits(i, j, m, n)) continue
      houses.push(house(i, j, m, n))
      for (let k = 0; k < m * n; k++) take(lattice, i + (k % m), j + Math.floor(k / m))
    }
  }
  return houses.sort((a, b) => a.pts[1] - b.pts[1] || a.pts[0] - b.pts[0])
}
