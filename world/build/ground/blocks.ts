// City blocks and country plots: connected land between the streets, found on runs of cells, numbered row by row.

import { layBlock } from '../../../src/world/blocks.ts'
import { Surface } from '../../../src/world/enums.ts'
import type { Cuadra } from '../../../src/world/manifestTypes.ts'
import { centreOf } from '../../../src/world/polygon.ts'
import { PX_PER_M, toPx, worldScale } from '../../../src/world/scale.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import { CELL } from '../frame.ts'
import { lineLength } from './lines.ts'
import { COLS, type Ground, ROWS } from './raster.ts'

const { blocks, woods } = worldScale.world
const SQUARE_CELLS = toPx(blocks.minM) / CELL
const WOOD_CELLS = (woods.minM2 * PX_PER_M ** 2) / CELL ** 2
const COAST_PX = toPx(woods.coastM)
const INLAND_PX = toPx(woods.alturaM)

/** Stretches of land cells, by their number. */
interface Runs {
  row: number[]
  from: number[]
  to: number[]
  /** Union-find over the runs. */
  parent: number[]
}

function root(parent: number[], run: number): number {
  let at = run
  while (parent[at] !== at) at = parent[at] = parent[parent[at]]
  return at
}

function findRuns(ground: Ground): Runs {
  const runs: Runs = { row: [], from: [], to: [], parent: [] }
  let above = 0
  let at = ground.indexOf(Surface.LAND)
  for (let row = 0; row < ROWS; row++) {
    const first = runs.row.length
    const end = (row + 1) * COLS
    while (at >= 0 && at < end) {
      let to = at + 1
      while (to < end && ground[to] === Surface.LAND) to++
      const run = runs.row.length
      runs.row.push(row)
      runs.from.push(at - row * COLS)
      runs.to.push(to - row * COLS)
      runs.parent.push(run)
      // The earliest run of a block stays its root, so blocks are numbered from their first row.
      while (above < first && runs.to[above] <= runs.from[run]) above++
      for (let other = above; other < first && runs.from[other] < runs.to[run]; other++) {
        const [a, b] = [root(runs.parent, other), root(runs.parent, run)]
        runs.parent[Math.max(a, b)] = Math.min(a, b)
      }
      at = ground.indexOf(Surface.LAND, to)
    }
    above = first
  }
  return runs
}

/** Walks round a block along the edges of its cells, land on the right hand, from the north-west corner of its first run. */
function traceOutline(ground: Ground, row: number, col: number): FlatPoints {
  const land = (x: number, y: number) => x >= 0 && y >= 0 && x < COLS && y < ROWS && ground[y * COLS + x] === Surface.LAND
  const pts: FlatPoints = []
  let [x, y, dx, dy] = [col, row, 1, 0]
  do {
    // The cells ahead, on the left and the right of the edge that would come next.
    const [lx, ly] = [x + (dx + dy - 1) / 2, y + (dy - dx - 1) / 2]
    const [rx, ry] = [x + (dx - dy - 1) / 2, y + (dy + dx - 1) / 2]
    if (!land(rx, ry)) {
      pts.push(x * CELL, y * CELL)
      ;[dx, dy] = [-dy, dx]
    } else if (land(lx, ly)) {
      pts.push(x * CELL, y * CELL)
      ;[dx, dy] = [dy, -dx]
    }
    x += dx
    y += dy
  } while (x !== col || y !== row)
  if (dy === -1) pts.push(x * CELL, y * CELL)
  return pts
}

/** Leaves out the points of a ring that lie within `tolerance` px of what remains. */
export function thinRing(pts: FlatPoints, tolerance: number): FlatPoints {
  const keep = new Uint8Array(pts.length / 2)
  // A ring is halved at its farthest point, or its ends would be one.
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
    let worst = tolerance
    let split = 0
    for (let i = a + 1; i < b; i++) {
      const off = Math.abs((pts[at(i)] - ax) * dy - (pts[at(i) + 1] - ay) * dx) / length
      if (off > worst) [worst, split] = [off, i]
    }
    if (split) {
      keep[split] = 1
      stack.push([a, split], [split, b])
    }
  }
  return pts.filter((_, i) => keep[i >> 1])
}

const FIELD_CELLS = 20
const FIELD_PX = FIELD_CELLS * CELL

/** From the middle of every 80-px square to the nearest water or sand, px. */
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

/** Between two carriageways lies a strip, which is on average no wider than that. */
const STRIP_PX = 50

interface Blocks {
  cuadras: Cuadra[]
  /** The outlines of the blocks in which no house has room. */
  strips: FlatPoints[]
}

export function findBlocks(ground: Ground): Blocks {
  const { row, from, to, parent } = findRuns(ground)
  const water = distancesToWater(ground)
  const cells = new Map<number, number>()
  for (let run = 0; run < row.length; run++) {
    const at = root(parent, run)
    cells.set(at, (cells.get(at) ?? 0) + to[run] - from[run])
  }

  const cuadras: Cuadra[] = []
  const strips: FlatPoints[] = []
  for (const [run, size] of cells) {
    if (size < WOOD_CELLS) {
      const strip = thinRing(traceOutline(ground, row[run], from[run]), 6)
      const meanWidth = (2 * size * CELL ** 2) / lineLength([...strip, strip[0], strip[1]])
      if (strip.length >= 6 && meanWidth < STRIP_PX) strips.push(strip)
    }
    if (size < SQUARE_CELLS ** 2) continue
    const large = size >= WOOD_CELLS
    const poly = thinRing(traceOutline(ground, row[run], from[run]), large ? 8 : 6)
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
  return { cuadras, strips }
}
