// What stands still in the world is painted once, into squares at the screen's own resolution, and scrolls with the
// camera from then on. A square is painted before it comes into view, one a frame, so that driving never stutters.
import { world } from '../../world/current.ts'
import type { TileRecord } from '../../world/tileTypes.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from './drawing.ts'
import { deviceMatrix } from './view.ts'

/** Device px. */
const SIDE = 320

interface Square {
  column: number
  row: number
  canvas: OffscreenCanvas
  ctx: OffscreenCanvasRenderingContext2D
  /** The part of the world that it shows. */
  view: ViewRect
  /** What its picture was made from; empty while it shows nothing, or ground that is gone. */
  key: string
  tiles: readonly TileRecord[]
  changes: number
  empty: boolean
}

export interface Mosaic {
  /** Draws on the current context, whose transform is the world's. Answers false when there was nothing to draw. */
  paint: (view: ViewRect) => unknown
  /** How far beyond its box, in world px, a tile's things still show. */
  reach: number
  squares: Map<number, Square>
  spare: Square[]
  scale: string
}

export const newMosaic = (paint: Mosaic['paint'], reach: number): Mosaic => ({
  paint,
  reach,
  squares: new Map(),
  spare: [],
  scale: '',
})

function tilesUnder({ reach }: Mosaic, { x0, y0, x1, y1 }: ViewRect) {
  return world.visibleTiles(x0 - reach, y0 - reach, x1 + reach, y1 + reach)
}

/** Takes away the key of a square under which tiles have come or gone. */
function checkGround(mosaic: Mosaic, square: Square) {
  if (square.changes === world.changes) return
  square.changes = world.changes
  const tiles = tilesUnder(mosaic, square.view)
  if (tiles.length !== square.tiles.length || tiles.some((tile, i) => tile !== square.tiles[i])) square.key = ''
}

function newSquare(): Square {
  const canvas = new OffscreenCanvas(SIDE, SIDE)
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  return { column: 0, row: 0, canvas, ctx, view: { x0: 0, y0: 0, x1: 0, y1: 0 }, key: '', tiles: [], changes: -1, empty: true }
}

/** The world rectangle around a square that may be turned. */
function squareView(column: number, row: number, { zoom, rotation }: CameraView): ViewRect {
  const scale = zoom * drawing.dpr
  const c = Math.cos(rotation)
  const s = Math.sin(rotation)
  const u = (column + 0.5) * SIDE
  const v = (row + 0.5) * SIDE
  const x = (u * c + v * s) / scale
  const y = (v * c - u * s) / scale
  const half = ((Math.abs(c) + Math.abs(s)) * SIDE) / 2 / scale
  return { x0: x - half, y0: y - half, x1: x + half, y1: y + half }
}

function squareAt({ squares, spare }: Mosaic, column: number, row: number, view: CameraView): Square {
  const id = (column + 32768) * 65536 + row + 32768
  let square = squares.get(id)
  if (!square) {
    square = spare.pop() ?? newSquare()
    Object.assign(square, { column, row, view: squareView(column, row, view), key: '' })
    squares.set(id, square)
  }
  return square
}

function paintSquare(mosaic: Mosaic, square: Square, key: string, [a, b, c, d]: readonly number[]) {
  const { canvas, ctx, column, row, view } = square
  square.key = key
  square.tiles = tilesUnder(mosaic, view)
  square.changes = world.changes
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.clearRect(0, 0, SIDE, SIDE)
  ctx.setTransform(a, b, c, d, -column * SIDE, -row * SIDE)
  const frame = drawing.currentContext
  drawing.currentContext = ctx as unknown as Ctx
  let whole = false
  try {
    square.empty = mosaic.paint(view) === false
    whole = true
  } finally {
    drawing.currentContext = frame
    // A new size takes away the clips and saved states that a failed painter left.
    if (!whole) canvas.width = SIDE
  }
}

/**
 * `key` names everything that the picture depends on besides the ground itself. The viewport's corner lies at (x, y) on
 * the screen, in CSS px.
 */
export function drawMosaic(mosaic: Mosaic, view: CameraView, key: string, x = 0, y = 0) {
  const { dpr } = drawing
  const ctx = drawing.currentContext as Ctx
  const matrix = deviceMatrix(view)
  const [, , , , left, top] = matrix
  const scale = `${view.zoom}|${view.rotation}|${dpr}`
  const { squares, spare } = mosaic
  if (mosaic.scale !== scale) {
    spare.push(...squares.values())
    squares.clear()
    mosaic.scale = scale
  }
  const column0 = Math.floor(-left / SIDE)
  const row0 = Math.floor(-top / SIDE)
  const column1 = Math.floor((view.viewportWidth * dpr - 1 - left) / SIDE)
  const row1 = Math.floor((view.viewportHeight * dpr - 1 - top) / SIDE)
  for (const [id, square] of squares) {
    const { column, row } = square
    if (column >= column0 - 1 && column <= column1 + 1 && row >= row0 - 1 && row <= row1 + 1) continue
    squares.delete(id)
    spare.push(square)
  }

  ctx.save()
  ctx.setTransform(1, 0, 0, 1, Math.round(x * dpr), Math.round(y * dpr))
  let coming: Square | undefined
  let stale: Square | undefined
  let busy = false
  for (let row = row0 - 1; row <= row1 + 1; row++) {
    for (let column = column0 - 1; column <= column1 + 1; column++) {
      const square = squareAt(mosaic, column, row, view)
      checkGround(mosaic, square)
      const inView = column >= column0 && column <= column1 && row >= row0 && row <= row1
      if (inView && !square.key) {
        paintSquare(mosaic, square, key, matrix)
        busy = true
      }
      if (!square.key) coming ??= square
      else if (square.key !== key) stale ??= square
      if (inView && !square.empty) ctx.drawImage(square.canvas, column * SIDE + left, row * SIDE + top)
    }
  }
  ctx.restore()
  // One a frame: what is about to come into view, else what still shows an earlier light.
  const next = coming ?? stale
  if (next && !busy) paintSquare(mosaic, next, key, matrix)
}
