// A mosaic holds pictures of things that stand still. They are painted once, into squares at the screen's own resolution, which
// then scroll with the camera. Squares are painted before they come into view, one per frame, so that driving never stutters.
import { isDark } from '../../game/sky/sky.ts'
import { stormStep, sunPosition } from '../../game/sky/sun.ts'
import { state } from '../../game/state.ts'
import { world } from '../../world/current.ts'
import type { TileRecord } from '../../world/tileTypes.ts'
import { type CameraView, drawing, paintOn, type ViewRect } from './drawing.ts'
import { keep, keepBitmaps } from './keep.ts'
import { spritesLoaded } from './parts/sprites.ts'
import { deviceMatrix } from './view.ts'

/**
 * The side of a square in device px. Each square draws everything that reaches into it, so with smaller squares the same trees
 * and streets would be drawn more often. Larger ones take too long for one frame.
 */
const SIDE = 512

/** Squares within this many device px of the view are painted ahead of time. At full speed that is seven frames ahead. */
const AHEAD = 128
/** Squares are dropped a little farther away, or a shaking camera would have them painted again and again. */
const KEPT = 144

interface Square {
  column: number
  row: number
  /** Undefined if there is nothing to show. */
  picture?: ImageBitmap
  /** The last picture. It's shown until all squares have the new light, so that night falls on the whole town at once. */
  before?: ImageBitmap
  /** The part of the world that the square shows. */
  view: ViewRect
  /** Names everything that the picture was made from. Empty if the picture is missing, or its ground has changed. */
  key: string
  tiles: readonly TileRecord[]
  changes: number
}

interface Mosaic {
  /** Draws on the current context, in world px. */
  paint: (view: ViewRect) => void
  /** How far things may reach beyond the edge of their tile, in world px. */
  reach: number
  /** Only one square per frame is painted, even if more are in view. This suits things that fade in anyway. */
  patient: boolean
  squares: Map<number, Square>
  scale: string
  /** The player's body when the mosaic was last drawn. Every run has a new one, so this tells runs apart. */
  body: typeof state.p
  /** The place of the world's origin in the last frame, in device px. */
  left: number
  top: number
}

export const newMosaic = (paint: Mosaic['paint'], reach: number, patient = false): Mosaic => ({
  paint,
  reach,
  patient,
  squares: keepBitmaps(forget),
  scale: '',
  body: state.p,
  left: 0,
  top: 0,
})

function tilesUnder({ reach }: Mosaic, { x0, y0, x1, y1 }: ViewRect) {
  return world.visibleTiles(x0 - reach, y0 - reach, x1 + reach, y1 + reach)
}

/** Clears the key of a square if tiles under it have arrived or gone. */
function checkGround(mosaic: Mosaic, square: Square) {
  if (square.changes === world.changes) return
  square.changes = world.changes
  const tiles = tilesUnder(mosaic, square.view)
  if (tiles.length !== square.tiles.length || tiles.some((tile, i) => tile !== square.tiles[i])) square.key = ''
}

/** The world rectangle around a square, which is turned if the map is. */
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

function squareAt({ squares }: Mosaic, column: number, row: number, view: CameraView): Square {
  const id = (column + 32768) * 65536 + row + 32768
  let square = squares.get(id)
  if (!square) squares.set(id, (square = { column, row, view: squareView(column, row, view), key: '', tiles: [], changes: -1 }))
  return square
}

interface Easel {
  canvas: OffscreenCanvas
  ctx: OffscreenCanvasRenderingContext2D
  /** Whether anything has been painted on it. */
  used: boolean
}

const studio = keep({ easel: undefined as Easel | undefined })

function newEasel(): Easel {
  const canvas = new OffscreenCanvas(SIDE, SIDE)
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const made = { canvas, ctx, used: false }
  // Notes whether anything is drawn: an empty picture isn't kept, since it would take every frame as long as a full one.
  for (const name of ['fill', 'stroke', 'fillRect', 'strokeRect', 'fillText', 'strokeText', 'drawImage'] as const) {
    const draw = ctx[name] as (...args: unknown[]) => void
    Object.assign(ctx, {
      [name](...args: unknown[]) {
        made.used = true
        draw.apply(ctx, args)
      },
    })
  }
  return made
}

/** A key for everything besides the ground that the town's look depends on. */
export const lightKey = () => `${sunPosition().step}|${stormStep()}|${isDark()}|${state.weather}|${spritesLoaded}`

function forget(square: Square) {
  square.picture?.close()
  square.before?.close()
  square.picture = square.before = undefined
}

/** Drops all pictures. The next frame that draws the mosaic paints them anew. */
export function clearMosaic({ squares }: Mosaic) {
  for (const square of squares.values()) forget(square)
  squares.clear()
}

function paintSquare(mosaic: Mosaic, square: Square, key: string, [a, b, c, d]: readonly number[]) {
  const { column, row, view, picture } = square
  const before = square.key ? (square.before ?? picture) : undefined
  if (before !== picture) picture?.close()
  if (before !== square.before) square.before?.close()
  square.before = before
  square.key = key
  square.tiles = tilesUnder(mosaic, view)
  square.changes = world.changes
  square.picture = undefined
  const easel = (studio.easel ??= newEasel())
  const { canvas, ctx } = easel
  ctx.save()
  ctx.setTransform(a, b, c, d, -column * SIDE, -row * SIDE)
  easel.used = false
  try {
    paintOn(ctx, () => mosaic.paint(view))
    ctx.restore()
    // A bitmap is painted at once. A canvas might wait until it's first shown, and a whole row of squares would hold up one frame.
    if (easel.used) square.picture = canvas.transferToImageBitmap()
  } catch (error) {
    // The canvas may still have clips and saved states from the painter that failed.
    studio.easel = undefined
    throw error
  }
}

/** Drops squares that are too far away. After a leap it also drops those in an earlier light, since all of the view is new. */
function dropSquares({ squares }: Mosaic, within: (column: number, row: number, px: number) => boolean, leapt: boolean, key: string) {
  for (const [id, square] of squares) {
    const { column, row, before } = square
    if (within(column, row, KEPT) && !(leapt && (before || square.key !== key))) continue
    squares.delete(id)
    forget(square)
  }
}

/** Drops the pictures in the old light, once all squares have the new one. */
function showNewLight({ squares }: Mosaic) {
  for (const square of squares.values()) {
    square.before?.close()
    square.before = undefined
  }
}

/** The time of the frame in which a square was last painted ahead of time, or in which tiles took that time. */
let paintedAheadAt = -1
/** The number of tiles that had been requested or had arrived by then. */
let errands = 0

/** Paints one square ahead of time. There is one per frame for all mosaics together, and none if the frame deals with tiles. */
function paintAhead(mosaic: Mosaic, square: Square, key: string, matrix: readonly number[]) {
  if (paintedAheadAt === drawing.renderClockMs) return
  const before = errands
  errands = world.changes + world.requests
  const fetching = errands !== before
  if (!fetching) paintSquare(mosaic, square, key, matrix)
  // An empty square took no time, so another mosaic may paint one too.
  if (fetching || square.picture) paintedAheadAt = drawing.renderClockMs
}

/** `key` names everything that the picture depends on besides the ground itself. */
export function drawMosaic(mosaic: Mosaic, view: CameraView, key: string) {
  const { dpr } = drawing
  const ctx = drawing.currentContext
  const matrix = deviceMatrix(view)
  const [, , , , left, top] = matrix
  const scale = `${view.zoom}|${view.rotation}|${dpr}`
  // A new run begins in its own light, even at the place where the last one ended.
  if (mosaic.scale !== scale || mosaic.body !== state.p) clearMosaic(mosaic)
  mosaic.scale = scale
  mosaic.body = state.p
  const right = view.viewportWidth * dpr - 1 - left
  const bottom = view.viewportHeight * dpr - 1 - top
  /** Whether a square shows within this many px around the view. */
  const within = (column: number, row: number, px: number) =>
    (column + 1) * SIDE > -left - px && column * SIDE <= right + px && (row + 1) * SIDE > -top - px && row * SIDE <= bottom + px
  // The camera leaps when a run starts elsewhere, for example.
  const leapt = Math.abs(left - mosaic.left) > AHEAD || Math.abs(top - mosaic.top) > AHEAD
  mosaic.left = left
  mosaic.top = top
  dropSquares(mosaic, within, leapt, key)

  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  let coming: Square | undefined
  let stale: Square | undefined
  let busy = false
  for (let row = Math.floor((-top - AHEAD) / SIDE); row * SIDE <= bottom + AHEAD; row++) {
    for (let column = Math.floor((-left - AHEAD) / SIDE); column * SIDE <= right + AHEAD; column++) {
      const square = squareAt(mosaic, column, row, view)
      checkGround(mosaic, square)
      const inView = within(column, row, 0)
      if (inView && !square.key && !(mosaic.patient && busy)) {
        paintSquare(mosaic, square, key, matrix)
        busy = true
      }
      if (!square.key) coming ??= square
      else if (square.key !== key) stale ??= square
      const picture = square.before ?? square.picture
      if (inView && picture) ctx.drawImage(picture, column * SIDE + left, row * SIDE + top)
    }
  }
  ctx.restore()
  if (!stale) showNewLight(mosaic)
  // Squares without a picture come before those in an earlier light.
  const next = coming ?? stale
  if (next && !busy) paintAhead(mosaic, next, key, matrix)
}
