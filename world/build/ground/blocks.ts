// Finds city blocks and country plots: connected pieces of land between the streets.

import { layBlock } from '../../../src/world/blocks.ts'
import { Surface } from '../../../src/world/enums.ts'
import type { Cuadra } from '../../../src/world/manifestTypes.ts'
import { centreOf } from '../../../src/world/polygon.ts'
import { PX_PER_M, toPx, worldScale } from '../../../src/world/scale.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { CELL } from '../frame.ts'
import { COLS, type Ground, ROWS } from './raster.ts'

const { blocks, woods } = worldScale.world
const SQUARE_CELLS = toPx(blocks.minM) / CELL
const WOOD_CELLS = (woods.minM2 * PX_PER_M ** 2) / CELL ** 2
const COAST_PX = toPx(woods.coastM)
const INLAND_PX = toPx(woods.alturaM)

/** Cells of the same surface side by side in one row. */
export interface Stretch {
  row: number
  from: number
  to: number
}

/** Finds the connected pieces of a surface. Each is a list of stretches from north to south; first stretches order the pieces. */
export function piecesOf(ground: Ground, surface: number): Stretch[][] {
  const stretches: Stretch[] = []
  /** Union-find over the stretches. The earliest stretch of a piece stays its root. */
  const parent: number[] = []
  const root = (stretch: number) => {
    let at = stretch
    while (parent[at] !== at) at = parent[at] = parent[parent[at]]
    return at
  }
  let above = 0
  let at = ground.indexOf(surface)
  for (let row = 0; row < ROWS; row++) {
    const first = stretches.length
    const end = (row + 1) * COLS
    while (at >= 0 && at < end) {
      let next = at + 1
      while (next < end && ground[next] === surface) next++
      const [from, to] = [at - row * COLS, next - row * COLS]
      const number = stretches.length
      stretches.push({ row, from, to })
      parent.push(number)
      while (above < first && stretches[above].to <= from) above++
      for (let other = above; other < first && stretches[other].from < to; other++) {
        const [a, b] = [root(other), root(number)]
        parent[Math.max(a, b)] = Math.min(a, b)
      }
      at = ground.indexOf(surface, next)
    }
    above = first
  }
  const pieces = new Map<number, Stretch[]>()
  for (const [number, stretch] of stretches.entries()) {
    const piece = pieces.get(root(number))
    if (piece) piece.push(stretch)
    else pieces.set(number, [stretch])
  }
  return [...pieces.values()]
}

/** Walks round a piece along the edges of its cells, land on the right hand, from the north-west corner of its first stretch. */
export function traceOutline(isLand: (col: number, row: number) => boolean, row: number, col: number): FlatPoints {
  const pts: FlatPoints = []
  let [x, y, dx, dy] = [col, row, 1, 0]
  do {
    // These are the cells on the left and on the right of the next edge if it goes straight on.
    const [lx, ly] = [x + (dx + dy - 1) / 2, y + (dy - dx - 1) / 2]
    const [rx, ry] = [x + (dx - dy - 1) / 2, y + (dy + dx - 1) / 2]
    if (!isLand(rx, ry)) {
      pts.push(x * CELL, y * CELL)
      ;[dx, dy] = [-dy, dx]
    } else if (isLand(lx, ly)) {
      pts.push(x * CELL, y * CELL)
      ;[dx, dy] = [dy, -dx]
    }
    x += dx
    y += dy
  } while (x !== col || y !== row)
  if (dy === -1) pts.push(x * CELL, y * CELL)
  return pts
}

/** Leaves out points of a ring that lie within `tolerance` px of the thinned line, if the points it skips there are `clear`. */
export function thinRing(pts: FlatPoints, tolerance: number, clear: (between: FlatPoints) => boolean = () => true): FlatPoints {
  const keep = new Uint8Array(pts.length / 2)
  // The ring is halved at the point farthest from its start: a span needs two different ends.
  let far = 0
  for (let i = 0; i < keep.length; i++) {
    if (Math.hypot(pts[i * 2] - pts[0], pts[i * 2 + 1] - pts[1]) > Math.hypot(pts[far * 2] - pts[0], pts[far * 2 + 1] - pts[1])) far = i
  }
  keep[0] = keep[far] = 1
  const stack = [
    [0, far],
    [far, keep.length],
  ]
  const at = (i: number) => (i % keep.length) * 2
  for (let span = stack.pop(); span; span = stack.pop()) {
    const [a, b] = span
    const [ax, ay] = [pts[at(a)], pts[at(a) + 1]]
    const [dx, dy] = [pts[at(b)] - ax, pts[at(b) + 1] - ay]
    const length = Math.hypot(dx, dy) || 1
    let worst = 0
    let split = 0
    for (let i = a + 1; i < b; i++) {
      const off = Math.abs((pts[at(i)] - ax) * dy - (pts[at(i) + 1] - ay) * dx) / length
      if (off > worst) [worst, split] = [off, i]
    }
    const between = () => Array.from({ length: (b - a + 1) * 2 }, (_, i) => pts[at(a + (i >> 1)) + (i % 2)])
    if (split && (worst > tolerance || !clear(between()))) {
      keep[split] = 1
      stack.push([a, split], [split, b])
    }
  }
  return pts.filter((_, i) => keep[i >> 1])
}

const FIELD_CELLS = 20
const FIELD_PX = FIELD_CELLS * CELL

/** Measures the distance from the middle of every 80-px square to the nearest water or sand, px. */
function distancesToWater(ground: Ground): { cols: number; px: Float32Array } {
  const cols = Math.ceil(COLS / FIELD_CELLS)
  const rows = Math.ceil(ROWS / FIELD_CELLS)
  const px = new Float32Array(cols * rows).fill(1e6)
  for (let j = 0; j < rows; j++) {
    for (let i = 0; i < cols; i++) {
      const surface = ground[Math.min(ROWS - 1, j * FIELD_CELLS + 10) * COLS + Math.min(COLS - 1, i * FIELD_CELLS + 10)]
      if (surface === Surface.WATER || surface === Surface.BEACH) px[j * cols + i] = 0
    }
  }
  const diagonal = FIELD_PX * Math.SQRT2
  const near = (i: number, j: number, at: number, side: number) => {
    const beyond = j + side
    if (i + side >= 0 && i + side < cols) px[at] = Math.min(px[at], px[at + side] + FIELD_PX)
    if (beyond < 0 || beyond >= rows) return
    const row = at + side * cols
    px[at] = Math.min(px[at], px[row] + FIELD_PX)
    if (i > 0) px[at] = Math.min(px[at], px[row - 1] + diagonal)
    if (i < cols - 1) px[at] = Math.min(px[at], px[row + 1] + diagonal)
  }
  for (let j = 0; j < rows; j++) for (let i = 0; i < cols; i++) near(i, j, j * cols + i, -1)
  for (let j = rows - 1; j >= 0; j--) for (let i = cols - 1; i >= 0; i--) near(i, j, j * cols + i, 1)
  return { cols, px }
}

export function findBlocks(ground: Ground): Cuadra[] {
  const water = distancesToWater(ground)
  const isLand = (x: number, y: number) => x >= 0 && y >= 0 && x < COLS && y < ROWS && ground[y * COLS + x] === Surface.LAND
  const cuadras: Cuadra[] = []
  for (const piece of piecesOf(ground, Surface.LAND)) {
    const size = piece.reduce((sum, { from, to }) => sum + to - from, 0)
    if (size < SQUARE_CELLS ** 2) continue
    const large = size >= WOOD_CELLS
    const poly = thinRing(traceOutline(isLand, piece[0].row, piece[0].from), large ? 8 : 6)
    const { x0, y0, x1, y1 } = flatBounds(poly)
    if (poly.length < 8 || Math.min(x1 - x0, y1 - y0) < SQUARE_CELLS * CELL) continue
    const [cx, cy] = centreOf(poly)
    let wood: string | undefined
    if (large) {
      const distance = water.px[Math.floor(cy / FIELD_PX) * water.cols + Math.floor(cx / FIELD_PX)]
      wood = distance < COAST_PX ? 'seco' : distance > INLAND_PX ? 'altura' : 'monte'
    }
    cuadras.push(layBlock(cuadras.length, poly, wood, CELL))
  }
  return cuadras
}
