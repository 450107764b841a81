// Lays yards on the free ground of the towns: one between and behind the houses of each block, and meadows at the towns' edges.
import { Surface } from '../../../src/world/enums.ts'
import { hasRoomForPlate, layYard, type YardKind } from '../../../src/world/lots.ts'
import type { Parcel } from '../../../src/world/manifestTypes.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { Features } from '../cut.ts'
import { roll, seedOf } from '../dice.ts'
import { CELL } from '../frame.ts'
import { piecesOf, type Stretch, thinRing, traceOutline } from '../ground/blocks.ts'
import { COLS, eachCellIn, eachCellNear, everyCell, fillRings, type Ground, groundAt } from '../ground/raster.ts'
import { TRACK_PX } from './lattice.ts'
import { eachMuddyCell } from './plants.ts'

const seed = seedOf('yards')

/** A place belongs to a town if there are TOWN_HOUSES houses within TOWN_PX of it, in x as well as in y. */
const TOWN_HOUSES = 9
const TOWN_PX = 190

/** The px between a yard and the walls of houses. */
const WALL_PX = 3.5
/** The distance from a yard to the water, in cells. */
const SHORE_CELLS = 3
/** The least width of a yard. Narrower ground is a lane between two houses. */
const NARROWEST_CELLS = 6
/** A yard's edges are straightened by up to this many px, unless they would cut into a house. */
const STRAIGHTENED_PX = 6

/** The greatest length of the frame for a yard's scenery, and the greatest ratio of its sides. */
const LONGEST_FRAME_CELLS = 50
const SLIMMEST_FRAME = 4
/** The least shorter side of a frame with room for a patio's four trees, and for a park. */
const PATIO_PX = 60
const PARK_PX = 120
/** The share of such yards that are gardens or parks. */
const GARDENS = 0.5

/** A piece of land as cells, with an empty edge all around. */
interface Sheet {
  left: number
  top: number
  cols: number
  cells: Uint8Array
}

function sheetOf(piece: Stretch[]): Sheet {
  const left = piece.reduce((least, { from }) => Math.min(least, from), COLS) - 1
  const top = piece[0].row - 1
  const cols = piece.reduce((most, { to }) => Math.max(most, to), 0) - left + 1
  const cells = new Uint8Array(cols * (piece[piece.length - 1].row - top + 2))
  for (const { row, from, to } of piece) cells.fill(1, (row - top) * cols + from - left, (row - top) * cols + to - left)
  return { left, top, cols, cells }
}

const isOn = ({ left, top, cols, cells }: Sheet, col: number, row: number) => cells[(row - top) * cols + col - left] === 1

/** Removes lanes: only cells that belong to a square of the least width stay. */
function leaveOutLanes({ cols, cells }: Sheet) {
  const all = cells.slice()
  /** For each cell the side of the largest square that has it as its south-east corner. */
  const side = new Uint8Array(cells.length)
  cells.fill(0)
  for (let at = cols + 1; at < cells.length; at++) {
    if (!all[at]) continue
    side[at] = Math.min(NARROWEST_CELLS, 1 + Math.min(side[at - 1], side[at - cols], side[at - cols - 1]))
    if (side[at] < NARROWEST_CELLS) continue
    for (let row = 0; row < NARROWEST_CELLS; row++) cells.fill(1, at - row * cols - NARROWEST_CELLS + 1, at - row * cols + 1)
  }
}

const OUTSIDE = 2

/** Cuts a path southward from every house in the middle of a yard, so that a single line can go round the yard. */
function openPaths({ cols, cells }: Sheet) {
  const around = [-1, 1, -cols, cols, -cols - 1, -cols + 1, cols - 1, cols + 1]
  const leaveOut = (from: number) => {
    const found = [from]
    cells[from] = OUTSIDE
    for (const at of found) {
      for (const step of around) {
        if (cells[at + step] !== 0) continue
        cells[at + step] = OUTSIDE
        found.push(at + step)
      }
    }
  }
  leaveOut(0)
  for (let at = cells.lastIndexOf(0); at >= 0; at = cells.lastIndexOf(0, at)) {
    // Houses farther south already have their path.
    for (let path = at + cols; cells[path] !== OUTSIDE; path += cols) cells[path] = OUTSIDE
    leaveOut(at)
  }
}

/** The largest frame that is neither too long nor too slim, as its north-west and south-east corner. */
function largestFrame({ left, top, cols, cells }: Sheet): FlatPoints {
  /** For each column the number of the yard's cells from this row northward. */
  const depth = new Uint8Array(cols)
  let frame: FlatPoints = []
  let area = 0
  for (let at = 0; at < cells.length; at++) {
    const col = at % cols
    depth[col] = cells[at] === 1 ? Math.min(LONGEST_FRAME_CELLS, depth[col] + 1) : 0
    let h = depth[col]
    for (let w = 1; h && w <= LONGEST_FRAME_CELLS; w++) {
      h = Math.min(h, depth[col - w + 1])
      const height = Math.min(h, w * SLIMMEST_FRAME)
      if (w * height <= area || w > height * SLIMMEST_FRAME) continue
      area = w * height
      const [x, y] = [left + col + 1, top + Math.floor(at / cols) + 1]
      frame = [x - w, y - height, x, y]
    }
  }
  return frame.map((cell) => cell * CELL)
}

const rectangle = ([x0, y0, x1, y1]: FlatPoints): FlatPoints => [x0, y0, x1, y0, x1, y1, x0, y1]

/** The px between a garden on a lawn and the lawn's edge or the next garden. */
const LAWN_PX = 20

/** The frames for gardens on a lawn, the largest first, each with some lawn around it. */
function* framesOn(sheet: Sheet) {
  const { left, top, cols, cells } = sheet
  for (let frame = largestFrame(sheet); frame.length; frame = largestFrame(sheet)) {
    const [x0, y0, x1, y1] = frame
    if (Math.min(x1 - x0, y1 - y0) < PATIO_PX + 2 * LAWN_PX) return
    yield [x0 + LAWN_PX, y0 + LAWN_PX, x1 - LAWN_PX, y1 - LAWN_PX]
    for (let row = y0 / CELL - top; row < y1 / CELL - top; row++)
      cells.fill(OUTSIDE, row * cols + x0 / CELL - left, row * cols + x1 / CELL - left)
  }
}

type Standing = Pick<Features, 'buildings' | 'mangroves' | 'trees' | 'palms' | 'rails'>

/** Marks for land that isn't free: something stands there, it's part of a yard, or it stays empty. */
const [STANDING, YARD, LEFT_OUT] = [100, 101, 102]
/** The kinds of ground that a yard's corners may cover. Sidewalks are drawn over them. */
const soft: readonly number[] = [Surface.LAND, Surface.ACERA, YARD, LEFT_OUT]

/** Yards reach this many px under the sidewalk, or gaps would show along their straightened sides. The first that fits is taken. */
const BENEATH_PX = [2 * CELL, CELL]

/** The px by which a side of a yard may move outward. The yard lies on the right of the side. */
function roomBeneath(marks: Ground, x: number, y: number, dx: number, dy: number): number {
  const length = Math.hypot(dx, dy)
  const steps = Math.ceil(length / CELL)
  const isBeneath = (px: number) => {
    const beyond = Array.from({ length: steps }, (_, i) => {
      const along = (i + 0.5) / steps
      return groundAt(marks, x + dx * along + (dy / length) * px, y + dy * along - (dx / length) * px)
    })
    return beyond.every((mark) => soft.includes(mark)) && beyond.filter((mark) => mark === Surface.ACERA).length > steps / 2
  }
  return BENEATH_PX.find(isBeneath) ?? 0
}

/** Moves the sides along sidewalks outward, under the sidewalk. The neighbouring sides keep their direction, so that none leans. */
function reachBeneath(poly: FlatPoints, marks: Ground): FlatPoints {
  const sides = Array.from({ length: poly.length / 2 }, (_, i) => {
    const [x, y] = [poly[2 * i], poly[2 * i + 1]]
    const dx = poly[(2 * i + 2) % poly.length] - x
    const dy = poly[(2 * i + 3) % poly.length] - y
    const length = Math.hypot(dx, dy)
    return { x, y, ux: dx / length, uy: dy / length, out: roomBeneath(marks, x, y, dx, dy) }
  })
  return sides
    .flatMap(({ x, y, ux, uy, out }, i) => {
      const before = sides.at(i - 1)!
      // The new corner is where the two moved sides meet, unless that is too far away.
      const along = (out - before.out * (before.ux * ux + before.uy * uy)) / (before.ux * uy - before.uy * ux)
      const [mx, my] = [before.uy * before.out + before.ux * along, -before.ux * before.out + before.uy * along]
      if (Math.hypot(mx, my) <= 3 * BENEATH_PX[0]) return [x + mx, y + my]
      return [x + before.uy * before.out, y - before.ux * before.out, x + uy * out, y - ux * out]
    })
    .map((value) => Math.round(value / CELL) * CELL)
}

function findYards(ground: Ground, { buildings, mangroves, rails }: Standing, grounds: FlatPoints[]): Ground {
  const found = ground.slice()
  const markNear = (pts: FlatPoints, px: number, mark: number) => eachCellNear(pts, px, (cell) => (found[cell] = mark))
  for (const { pts } of rails) markNear(pts, TRACK_PX, LEFT_OUT)
  for (const pts of [...grounds, ...buildings.map((house) => house.pts)]) fillRings(found, [pts], STANDING)
  for (const { pts } of buildings) markNear([...pts, pts[0], pts[1]], WALL_PX, STANDING)
  for (const clump of mangroves) eachMuddyCell(clump, (cell) => (found[cell] = STANDING))

  const isWet = (col: number, row: number) => ground[row * COLS + col] === Surface.WATER
  const isAshore = (col: number, row: number) =>
    [-SHORE_CELLS, SHORE_CELLS].every((dx) => !isWet(col + dx, row - SHORE_CELLS) && !isWet(col + dx, row + SHORE_CELLS))
  for (const piece of piecesOf(found, Surface.LAND)) {
    const sheet = sheetOf(piece)
    leaveOutLanes(sheet)
    for (const { row, from, to } of piece) {
      for (let col = from; col < to; col++) {
        if (!isAshore(col, row)) found[row * COLS + col] = LEFT_OUT
        else if (isOn(sheet, col, row)) found[row * COLS + col] = YARD
      }
    }
  }
  const isBesideThings = ({ row, from, to }: Stretch) => {
    for (let cell = row * COLS + from - 1; cell <= row * COLS + to; cell++)
      if (found[cell] === STANDING || found[cell - COLS] === STANDING || found[cell + COLS] === STANDING) return true
    return false
  }
  // A narrow strip between two streets, or the tip where they meet, isn't a lane, so it becomes a yard too.
  for (const piece of piecesOf(found, Surface.LAND))
    if (!piece.some(isBesideThings)) for (const { row, from, to } of piece) found.fill(YARD, row * COLS + from, row * COLS + to)
  return found
}

/** The yards of all towns, and the meadows around them. `grounds` are areas that have a ground of their own. */
export function layYards(ground: Ground, features: Standing, grounds: FlatPoints[]): Parcel[] {
  const { buildings, trees, palms } = features
  const marks = findYards(ground, features, grounds)
  const planted = new Set([...trees, ...palms].map(({ x, y }) => Math.floor(y / CELL) * COLS + Math.floor(x / CELL)))
  const hasTrees = ({ row, from, to }: Stretch) => {
    for (let cell = row * COLS + from; cell < row * COLS + to; cell++) if (planted.has(cell)) return true
    return false
  }
  const isBare = (frame: FlatPoints) =>
    everyCell(
      (cell) => eachCellIn(rectangle(frame), cell),
      (cell) => !planted.has(cell),
    )
  const isTown = (x: number, y: number) =>
    buildings.filter(({ pts }) => Math.abs(pts[0] - x) < TOWN_PX && Math.abs(pts[1] - y) < TOWN_PX).length >= TOWN_HOUSES
  const sceneryOf = ([x0, y0, x1, y1]: FlatPoints): YardKind => {
    if (roll(seed, x0, y0) >= GARDENS) return 'patio'
    return Math.min(x1 - x0, y1 - y0) < PARK_PX ? 'garden' : 'park'
  }
  /** The kind of a yard. Patios, gardens and parks have trees of their own, so they are only laid where the town has none. */
  const kindOf = (piece: Stretch[], [x0, y0, x1, y1]: FlatPoints): YardKind => {
    const width = Math.min(x1 - x0, y1 - y0)
    const cells = piece.reduce((sum, { from, to }) => sum + to - from, 0)
    // The trees stand in the frame, so a yard that is much larger would look empty.
    if (width < PATIO_PX || cells * CELL ** 2 > 2 * (x1 - x0) * (y1 - y0) || piece.some(hasTrees) || !isTown(x0, y0)) return 'grass'
    return sceneryOf([x0, y0, x1, y1])
  }
  const isClear = (pts: FlatPoints) =>
    everyCell(
      (cell) => eachCellIn(pts, cell),
      (cell) => soft.includes(marks[cell]),
    )
  const yards: Parcel[] = []
  for (const piece of piecesOf(marks, YARD)) {
    const sheet = sheetOf(piece)
    openPaths(sheet)
    const outline = traceOutline((col, row) => isOn(sheet, col, row), piece[0].row, piece[0].from)
    const poly = thinRing(outline, STRAIGHTENED_PX, isClear)
    if (poly.length < 6 || !hasRoomForPlate(flatBounds(poly))) continue
    const frame = largestFrame(sheet)
    const kind = kindOf(piece, frame)
    yards.push(layYard(kind, frame, reachBeneath(poly, marks)))
    // Gardens are laid on wide lawns in towns, which would look empty without trees.
    if (kind !== 'grass' || !isTown(frame[0], frame[1])) continue
    for (const spot of framesOn(sheet)) if (isBare(spot)) yards.push(layYard(sceneryOf(spot), spot, rectangle(spot)))
  }
  return yards
}
