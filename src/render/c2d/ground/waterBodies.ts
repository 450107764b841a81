// The outlines of land, beaches and waters, and the part of a view in which the open sea can be seen.
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'
import type { Box, FlatPoints, TileRecord } from '../../../world/tileTypes.ts'
import { boundsOfPoints, boxesOverlap, cutToBox, grownBox, multiPolygonPath, pointInBox } from '../shapes.ts'
import { insideX, insideY, ringBeyond } from '../worldEdge.ts'

export interface Outline {
  pts: FlatPoints
  path: Path2D
  aabb: Box
}

interface LandWaterPaths {
  land: Outline[]
  beach: Outline[]
  water: Outline[]
  /** All beaches in one path. It's filled by the even-odd rule, so a ring inside another is a hole. */
  sand: Path2D
  /** The index of the baths' water, or -1 if there is none. */
  baths: number
}

const outline = (pts: FlatPoints): Outline => ({ pts, path: multiPolygonPath([pts]), aabb: boundsOfPoints(pts) })
const outlines = (polygons: FlatPoints[]) =>
  polygons
    .filter((pts) => pts.length >= 6)
    .map(ringBeyond)
    .map(outline)

let source: typeof world | undefined
let paths: LandWaterPaths

export function landWaterPaths(): LandWaterPaths {
  if (source !== world) {
    const { LAND_POLYS, BEACHES, WATERS } = world
    const water = outlines(WATERS)
    const beach = outlines(BEACHES)
    paths = { land: outlines(LAND_POLYS), beach, water, sand: multiPolygonPath(beach.map(({ pts }) => pts)), baths: waterOfTheBaths(water) }
    source = world
  }
  return paths
}

/** The px around the view in which outlines are kept. */
const AROUND_PX = 800

let around: Box
let cutFrom: LandWaterPaths
let cut: LandWaterPaths

/** Outlines of land and water, cut to the view's surroundings: a coast has thousands of points, and a picture shows some dozens. */
export function pathsAround(view: Box): LandWaterPaths {
  const whole = landWaterPaths()
  if (cutFrom !== whole || view.x0 < around.x0 || view.y0 < around.y0 || view.x1 > around.x1 || view.y1 > around.y1) {
    // The outlines are cut farther out, so that strokes along the cut stay out of the view.
    around = grownBox(view, AROUND_PX)
    const box = grownBox(around, 100)
    const near = (all: Outline[]) =>
      all.map((found) => (boxesOverlap(found.aabb, box, 0) ? { ...found, path: multiPolygonPath([cutToBox(found.pts, box)]) } : found))
    const beach = near(whole.beach)
    const sand = new Path2D()
    for (const { path, aabb } of beach) if (boxesOverlap(aabb, box, 0)) sand.addPath(path)
    cut = { ...whole, land: near(whole.land), beach, water: near(whole.water), sand }
    cutFrom = whole
  }
  return cut
}

/** The number of times that the ring runs around the point. */
function windings(pts: FlatPoints, x: number, y: number): number {
  let turns = 0
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
    const side = (pts[i] - pts[j]) * (y - pts[j + 1]) - (x - pts[j]) * (pts[i + 1] - pts[j + 1])
    if (pts[j + 1] <= y && pts[i + 1] > y && side > 0) turns++
    else if (pts[j + 1] > y && pts[i + 1] <= y && side < 0) turns--
  }
  return turns
}

/** The number of the open sea, which isn't one of the world's waters. */
export const OPEN_SEA = -1

export function waterBodyAt(x: number, y: number): number {
  return landWaterPaths().water.findIndex(({ pts, aabb }) => pointInBox(x, y, aabb, 0) && windings(pts, x, y) !== 0)
}

const isInOneOf = (outlines: readonly Outline[], x: number, y: number) =>
  outlines.some(({ pts, aabb }) => pointInBox(x, y, aabb, 0) && windings(pts, x, y) !== 0)

/** Whether the picture shows land at a place. The ground may be water there: so boats stop at the sand of some islands. */
export const isDrawnAsLand = (x: number, y: number) => waterBodyAt(x, y) === OPEN_SEA && isInOneOf(landWaterPaths().land, x, y)

export const isDryLand = (x: number, y: number) => isDrawnAsLand(x, y) && !isInOneOf(landWaterPaths().beach, x, y)

function waterOfTheBaths(water: Outline[]): number {
  const { BALNEARIO } = world
  if (!BALNEARIO) return -1
  const { x0, y0, x1, y1 } = BALNEARIO
  return water.findIndex(({ aabb }) => aabb.x0 >= x0 - 60 && aabb.y0 >= y0 - 60 && aabb.x1 <= x1 + 60 && aabb.y1 <= y1 + 60)
}

/** The side, in cells, of the squares that count as wet or dry. */
const SQUARE = 20

type WetTile = TileRecord & { _wet?: Uint8Array }

function wetSquares({ grid, cols, rows }: TileRecord): Uint8Array {
  const across = Math.ceil(cols / SQUARE)
  const wet = new Uint8Array(across * Math.ceil(rows / SQUARE))
  // It's enough to look at every other cell, since no sea is that narrow.
  for (let row = 0; row < rows; row += 2) {
    for (let col = 0; col < cols; col += 2) {
      if (grid[row * cols + col] === Surface.WATER) wet[Math.floor(row / SQUARE) * across + Math.floor(col / SQUARE)] = 1
    }
  }
  return wet
}

const wetBox: Box = { x0: 0, y0: 0, x1: 0, y1: 0 }

/** The part of the view that may show sea, or null in the middle of a town. Tiles that are still loading may hold sea. */
export function seaInView(view: Box): Box | null {
  const side = SQUARE * world.CELL
  wetBox.x0 = wetBox.y0 = Infinity
  wetBox.x1 = wetBox.y1 = -Infinity
  for (let y = Math.floor(view.y0 / side) * side; y < view.y1; y += side) {
    for (let x = Math.floor(view.x0 / side) * side; x < view.x1; x += side) {
      const px = insideX(x)
      const py = insideY(y)
      const tile: WetTile | undefined = world.visibleTiles(px, py, px, py)[0]
      if (tile) {
        tile._wet ??= wetSquares(tile)
        const column = Math.floor((px - tile.x) / side)
        const row = Math.floor((py - tile.y) / side)
        if (!tile._wet[row * Math.ceil(tile.cols / SQUARE) + column]) continue
      }
      wetBox.x0 = Math.max(view.x0, Math.min(wetBox.x0, x))
      wetBox.y0 = Math.max(view.y0, Math.min(wetBox.y0, y))
      wetBox.x1 = Math.min(view.x1, Math.max(wetBox.x1, x + side))
      wetBox.y1 = Math.min(view.y1, Math.max(wetBox.y1, y + side))
    }
  }
  return wetBox.x0 < wetBox.x1 ? wetBox : null
}
