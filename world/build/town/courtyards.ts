// The free ground of the towns, between and behind the houses: most of the map's lots are such courtyards and gardens.
import { Surface } from '../../../src/world/enums.ts'
import { hasRoomForPlate, layYard, type YardKind } from '../../../src/world/lots.ts'
import type { Parcel } from '../../../src/world/manifestTypes.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FileBuilding, FlatPoints } from '../../../src/world/tileTypes.ts'
import type { Features } from '../cut.ts'
import { roll, seedOf } from '../dice.ts'
import { CELL } from '../frame.ts'
import { thinRing } from '../ground/blocks.ts'
import { COLS, eachCellNear, eachSpan, eachSpanOn, fillRings, makeGround } from '../ground/raster.ts'
import { type Lattice, SQUARE_COLS, SQUARE_PX, SQUARE_ROWS, STANDING, TRACK_PX } from './lattice.ts'
import { MUD } from './plants.ts'

const CELLS = SQUARE_PX / CELL
const seed = seedOf('yards')

/** A town is where so many houses stand within so many squares around. */
const TOWN_HOUSES = 9
const TOWN_SQUARES = 9
/** Ground of so few squares beside a street is a block of its own, with houses or without. */
const BLOCK_SQUARES = 400
const STREET_PX = 40

/** Nothing grows up to a wall. */
const WALL_PX = 3.5
/** The longest side of a yard in squares, by the chance of its ground, and how much longer it may be than wide. */
const LONGEST = [4, 10]
const SLIMMEST = 4
/** The same for the meadows of the country, where no wood grows. */
const MEADOWS = [30, 60]
/** How far a yard reaches beyond its squares, up to the kerb or between two houses. */
const REACH_CELLS = 10
/** Nor does it leave a strip behind that is too narrow for the next one. */
const LAST_REACH_CELLS = 18
const REACH_SQUARES = Math.ceil(LAST_REACH_CELLS / CELLS)
/** A gap that is narrower belongs to no yard. */
const GAP_CELLS = 3
/** How far a yard's sides are straightened, and how far where that would lead them into a house. The second still makes one line of a slanting kerb's steps. */
const STRAIGHTENED_PX = [4, 3, 1]
const TOUCH_CELLS = 3
/** From a yard to the water. */
const SHORE_CELLS = 3

/** From how many squares on a yard may be a garden or a park, and how often it is. */
const GARDEN_SQUARES = 9
const GARDENS = 0.3
const PARK_SQUARES = 36
const PARKS = 0.3

/** Counts the houses around a square. */
function countHouses(buildings: FileBuilding[]) {
  const width = SQUARE_COLS + 1
  /** How many houses begin north-west of each square. */
  const sums = new Uint32Array(width * (SQUARE_ROWS + 1))
  for (const { pts } of buildings) {
    const { x0, y0 } = flatBounds(pts)
    const [i, j] = [Math.floor(x0 / SQUARE_PX), Math.floor(y0 / SQUARE_PX)]
    if (i >= 0 && j >= 0 && i < SQUARE_COLS && j < SQUARE_ROWS) sums[(j + 1) * width + i + 1]++
  }
  for (let at = width + 1; at < sums.length; at++) if (at % width) sums[at] += sums[at - 1] + sums[at - width] - sums[at - width - 1]
  return (i: number, j: number) => {
    const [west, north] = [Math.max(0, i - TOWN_SQUARES), Math.max(0, j - TOWN_SQUARES) * width]
    const [east, south] = [Math.min(SQUARE_COLS, i + TOWN_SQUARES + 1), Math.min(SQUARE_ROWS, j + TOWN_SQUARES + 1) * width]
    return sums[south + east] - sums[south + west] - sums[north + east] + sums[north + west]
  }
}

/** A rectangle of squares, by its north-west one. */
interface Patch {
  i: number
  j: number
  m: number
  n: number
}

/** The largest patch of free squares that is neither too long nor too slim. */
function largestPatch(free: Uint8Array, cols: number, longest: number): Patch | undefined {
  const depth = new Uint8Array(cols)
  let best: Patch | undefined
  let area = 0
  for (let at = 0; at < free.length; at++) {
    const col = at % cols
    depth[col] = free[at] ? Math.min(longest, depth[col] + 1) : 0
    let n = depth[col]
    for (let m = 1; n && m <= longest && m <= col + 1; m++) {
      n = Math.min(n, depth[col - m + 1])
      const height = Math.min(n, m * SLIMMEST)
      if (m * height <= area || m > height * SLIMMEST) continue
      area = m * height
      best = { i: col - m + 1, j: Math.floor(at / cols) - height + 1, m, n: height }
    }
  }
  return best
}

/** Fills up what is a gap: no reach that isn't held for so many cells side by side. */
const evened = (reach: number[]) =>
  reach.map((_, at) => {
    let best = 0
    for (let from = Math.max(0, at - GAP_CELLS + 1); from <= at && from + GAP_CELLS <= reach.length; from++)
      best = Math.max(best, Math.min(...reach.slice(from, from + GAP_CELLS)))
    return best
  })

/** The patch's outline with all that lies free straight before its sides. */
function outlineOf({ i, j, m, n }: Patch, isFree: (col: number, row: number) => boolean): FlatPoints {
  const [x0, y0, x1, y1] = [i * CELLS, j * CELLS, (i + m) * CELLS, (j + n) * CELLS]
  const reach = (col: number, row: number, dx: number, dy: number) => {
    let far = 0
    while (far < LAST_REACH_CELLS && isFree(col + dx * (far + 1), row + dy * (far + 1))) far++
    return far < LAST_REACH_CELLS ? far : REACH_CELLS
  }
  const rows = Array.from({ length: y1 - y0 }, (_, k) => y0 + k)
  const west = evened(rows.map((row) => reach(x0, row, -1, 0)))
  const east = evened(rows.map((row) => reach(x1 - 1, row, 1, 0)))
  /** From the first or last row, which is as wide as it has become, to the north or south. */
  const columns = (k: number, row: number, dy: number) => {
    const first = x0 - west[k]
    const far = evened(Array.from({ length: x1 + east[k] - first }, (_, at) => reach(first + at, row, 0, dy)))
    return far.flatMap((cells, at) => [first + at, row + cells * dy, first + at + 1, row + cells * dy])
  }
  const backwards = (pts: FlatPoints) => pts.map((_, at) => pts[pts.length - 2 - at + 2 * (at % 2)])
  const cells = [
    ...columns(0, y0, -1),
    ...rows.flatMap((row, k) => [x1 + east[k], row, x1 + east[k], row + 1]),
    ...backwards(columns(rows.length - 1, y1 - 1, 1).map((value, at) => (at % 2 ? value + 1 : value))),
    ...backwards(rows.flatMap((row, k) => [x0 - west[k], row, x0 - west[k], row + 1])),
  ]
  return cells.map((value) => value * CELL)
}

/** Squares that hang together; they leave `free`. */
function* groundsOf(free: Uint8Array): Generator<number[]> {
  for (let first = free.indexOf(1); first >= 0; first = free.indexOf(1, first)) {
    const found = [first]
    free[first] = 0
    for (const at of found) {
      for (const next of [at - 1, at + 1, at - SQUARE_COLS, at + SQUARE_COLS]) {
        if (!free[next]) continue
        free[next] = 0
        found.push(next)
      }
    }
    yield found
  }
}

/** Takes a cell for a yard, as STANDING does for all the rest. */
const YARD = 2

const colOf = (at: number) => at % SQUARE_COLS
const rowOf = (at: number) => Math.floor(at / SQUARE_COLS)

/** The squares as a window of the lattice. */
function windowOn(found: number[]) {
  const i0 = found.reduce((least, at) => Math.min(least, colOf(at)), SQUARE_COLS)
  const cols = found.reduce((most, at) => Math.max(most, colOf(at)), 0) - i0 + 1
  const j0 = rowOf(found[0])
  const squares = new Uint8Array(cols * (found.reduce((most, at) => Math.max(most, rowOf(at)), 0) - j0 + 1))
  for (const at of found) squares[(rowOf(at) - j0) * cols + colOf(at) - i0] = 1
  return { i0, j0, cols, squares }
}

const frameOf = ({ i, j, m, n }: Patch) => [i, j, i + m, j + n].map((square) => square * SQUARE_PX)

/** What the patch is used as. Where trees of the town stand there is no garden, which has its own. */
function kindOf({ i, j, m, n }: Patch, planted: Set<number>): YardKind {
  if (Math.min(m, n) < 2) return 'grass'
  for (let k = 0; k < m * n; k++) if (planted.has((j + Math.floor(k / m)) * SQUARE_COLS + i + (k % m))) return 'patio'
  const chance = roll(seed, i, j)
  if (m * n >= PARK_SQUARES && chance < PARKS) return 'park'
  return m * n >= GARDEN_SQUARES && chance < GARDENS ? 'garden' : 'patio'
}

type Standing = Pick<Features, 'buildings' | 'mangroves' | 'trees' | 'palms' | 'rails'>

/**
 * The yards of all towns, and the meadows around them. `grounds` is whatever else has a ground of its own, `open` is country that reaches up to a town,
 * and `strips` are whole blocks that are grass, in town or not.
 */
export function layCourtyards(
  { ground, kerb }: Lattice,
  { buildings, mangroves, trees, palms, rails }: Standing,
  grounds: FlatPoints[],
  open: FlatPoints[],
  strips: FlatPoints[],
): Parcel[] {
  const taken = makeGround()
  const take = (pts: FlatPoints) => fillRings(taken, [pts], STANDING)
  const takeNear = (pts: FlatPoints, px: number) => eachCellNear(pts, px, (cell) => (taken[cell] = STANDING))
  for (const pts of grounds) take(pts)
  for (const { pts } of buildings) {
    take(pts)
    takeNear([...pts, pts[0], pts[1]], WALL_PX)
  }
  for (const { x, y, r } of mangroves) takeNear([x, y, x, y], r * MUD)
  const countCells = (pts: FlatPoints, counts: (cell: number) => boolean) => {
    let cells = 0
    eachSpan([pts], (row, from, to) => {
      for (let col = from; col < to; col++) if (counts(row * COLS + col)) cells++
    })
    return cells
  }
  const standingOn = (pts: FlatPoints) => countCells(pts, (cell) => taken[cell] === STANDING)
  const pavedIn = (pts: FlatPoints) => countCells(pts, (cell) => ground[cell] !== Surface.LAND && ground[cell] !== Surface.ACERA)
  const yards: Parcel[] = []
  for (const strip of strips) {
    if (standingOn(strip) || pavedIn(strip) > TOUCH_CELLS || !hasRoomForPlate(flatBounds(strip))) continue
    const [x, y] = strip.map((place) => place - (place % SQUARE_PX))
    yards.push(layYard('grass', [x, y, x + SQUARE_PX, y + SQUARE_PX], strip))
    fillRings(taken, [strip], YARD)
  }
  for (const { pts } of rails) takeNear(pts, TRACK_PX)

  const isWet = (col: number, row: number) => ground[row * COLS + col] === Surface.WATER
  const isAshore = (west: number, north: number, east = west, south = north) =>
    !isWet(west - SHORE_CELLS, north - SHORE_CELLS) &&
    !isWet(east + SHORE_CELLS, north - SHORE_CELLS) &&
    !isWet(west - SHORE_CELLS, south + SHORE_CELLS) &&
    !isWet(east + SHORE_CELLS, south + SHORE_CELLS)
  const isBare = (col: number, row: number) => ground[row * COLS + col] === Surface.LAND && !taken[row * COLS + col]
  const isFree = (col: number, row: number) => isBare(col, row) && isAshore(col, row)
  const isFreeSquare = (i: number, j: number) => {
    const [west, north] = [i * CELLS, j * CELLS]
    for (let k = 0; k < CELLS * CELLS; k++) if (!isBare(west + (k % CELLS), north + Math.floor(k / CELLS))) return false
    return isAshore(west, north, west + CELLS - 1, north + CELLS - 1)
  }
  const isOpen = new Uint8Array(kerb.length)
  for (const pts of open) {
    eachSpanOn([pts], SQUARE_PX, SQUARE_COLS, SQUARE_ROWS, (j, from, to) => isOpen.fill(1, j * SQUARE_COLS + from, j * SQUARE_COLS + to))
  }
  const housesAround = countHouses(buildings)
  const isTown = (at: number) => !isOpen[at] && housesAround(colOf(at), rowOf(at)) >= TOWN_HOUSES
  const town = new Uint8Array(kerb.length)
  const country = new Uint8Array(kerb.length)
  for (const found of groundsOf(kerb.map((_, at) => Number(isFreeSquare(colOf(at), rowOf(at)))))) {
    const isAtStreet = found.some((at) => kerb[at] < STREET_PX)
    const isBlock = isAtStreet && found.length <= BLOCK_SQUARES
    for (const at of found) {
      if (isBlock || isTown(at)) town[at] = 1
      else if (isAtStreet) country[at] = 1
    }
  }
  const planted = new Set([...trees, ...palms].map(({ x, y }) => Math.floor(y / SQUARE_PX) * SQUARE_COLS + Math.floor(x / SQUARE_PX)))

  /** Lays a ground out in yards whose longest side lies between two numbers of squares. */
  const layOut = (found: number[], [least, most]: readonly number[], kind?: YardKind) => {
    const { i0, j0, cols, squares } = windowOn(found)
    const longest = least + Math.floor(roll(seed, i0, j0) * (most - least + 1))
    for (let patch = largestPatch(squares, cols, longest); patch; patch = largestPatch(squares, cols, longest)) {
      const { i, j, m, n } = patch
      const there = { i: i + i0, j: j + j0, m, n }
      const outline = outlineOf(there, isFree)
      const straightened = STRAIGHTENED_PX.map((px) => thinRing(outline, px))
      const poly = straightened.find((pts) => standingOn(pts) <= TOUCH_CELLS) ?? outline
      fillRings(taken, [poly], YARD)
      if (hasRoomForPlate(flatBounds(poly))) yards.push(layYard(kind ?? kindOf(there, planted), frameOf(there), poly))
      // It may have taken a part of the squares around.
      for (let row = Math.max(0, j - REACH_SQUARES); row < Math.min(j + n + REACH_SQUARES, squares.length / cols); row++) {
        for (let col = Math.max(0, i - REACH_SQUARES); col < Math.min(i + m + REACH_SQUARES, cols); col++) {
          if (squares[row * cols + col] && !isFreeSquare(i0 + col, j0 + row)) squares[row * cols + col] = 0
        }
      }
      for (let k = 0; k < m * n; k++) squares[(j + Math.floor(k / m)) * cols + i + (k % m)] = 0
    }
  }
  for (const found of groundsOf(town)) layOut(found, LONGEST)
  const meadows = country.map((isCountry, at) => isCountry && Number(isFreeSquare(colOf(at), rowOf(at))))
  for (const found of groundsOf(meadows)) layOut(found, MEADOWS, 'grass')
  return yards
}
