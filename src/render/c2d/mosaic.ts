// What stands still in the world is painted once, into squares at the screen's own resolution, and scrolls with the
// camera from then on. A square is painted before it comes into view, one a frame, so that driving never stutters.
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
 * Device px. Whatever reaches into a square is drawn for it, however little of it shows: small squares draw the same
 * trees and streets over and over. Large ones take too long for one frame.
 */
const SIDE = 512

/** So near to the view, in device px, a square is painted ahead of its time: that is seven frames at full speed. */
const AHEAD = 128
/** A little farther off it's let go, or a camera that shakes would have it painted again and again. */
const KEPT = 144

interface Square {
  column: number
  row: number
  /** Missing while there is nothing to show. */
  picture?: ImageBitmap
  /** Shown in its place until all squares have the new light, so that night falls on the whole town at once. */
  before?: ImageBitmap
  /** The part of the world that it shows. */
  view: ViewRect
  /** What its picture was made from; empty while it shows nothing, or ground that is gone. */
  key: string
  tiles: readonly TileRecord[]
  changes: number
}

interface Mosaic {
  /** Draws on the current context, whose transform is the world's. */
  paint: (view: ViewRect) => void
  /** How far beyond its box, in world px, a tile's things still show. */
  reach: number
  /** Paints one square a frame even of those in view: for what fades in anyway. */
  patient: boolean
  squares: Map<number, Square>
  scale: string
  /** Of the run that it was last drawn in: each has one of its own. */
  body: typeof state.p
  /** Where the world's origin lay in the last frame, in device px. */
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

/** Takes away the key of a square under which tiles have come or gone. */
function checkGround(mosaic: Mosaic, square: Square) {
  if (square.changes === world.changes) return
  square.changes = world.changes
  const tiles = tilesUnder(mosaic, square.view)
  if (tiles.length !== square.tiles.length || tiles.some((tile, i) => tile !== square.tiles[i])) square.key = ''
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

function squareAt({ squares }: Mosaic, column: number, row: number, view: CameraView): Square {
  const id = (column + 32768) * 65536 + row + 32768
  let square = squares.get(id)
  if (!square) squares.set(id, (square = { column, row, view: squareView(column, row, view), key: '', tiles: [], changes: -1 }))
  return square
}

interface Easel {
  canvas: OffscreenCanvas
  ctx: OffscreenCanvasRenderingContext2D
  /** Whether a painter left anything on it. */
  used: boolean
}

const studio = keep({ easel: undefined as Easel | undefined })

function newEasel(): Easel {
  const canvas = new OffscreenCanvas(SIDE, SIDE)
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const made = { canvas, ctx, used: false }
  // Where the town ends nothing is drawn, and an empty picture would cost every frame as much as a full one.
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

/** What the town's look depends on besides its ground. */
export const lightKey = () => `${sunPosition().step}|${stormStep()}|${isDark()}|${state.weather}|${spritesLoaded}`

function forget(square: Square) {
  square.picture?.close()
  square.before?.close()
  square.picture = square.before = undefined
}

/** Lets all pictures go; the next frame that draws the mosaic paints it anew. */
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
    // A canvas would put the work off until the square is first seen, and then do a whole row of them in one frame.
    if (easel.used) square.picture = canvas.transferToImageBitmap()
  } catch (error) {
    // It may hold clips and saved states of the painter that failed.
    studio.easel = undefined
    throw error
  }
}

/** Drops squares that are too far away. After a leap new ones come into view at once, so those in an earlier light go too. */
function dropSquares({ squares }: Mosaic, within: (column: number, row: number, px: number) => boolean, leapt: boolean, key: string) {
  for (const [id, square] of squares) {
    const { column, row, before } = square
    if (within(column, row, KEPT) && !(leapt && (before || square.key !== key))) continue
    squares.delete(id)
    forget(square)
  }
}

/** All squares have the new light: what was shown in their place can go. */
function showNewLight({ squares }: Mosaic) {
  for (const square of squares.values()) {
    square.before?.close()
    square.before = undefined
  }
}

/** The frame in which a square was last painted ahead of its time, or ground took that time. */
let paintedAheadAt = -1
/** How often ground had been asked for or had come by then. */
let errands = 0

/** One a frame, of all mosaics, and none while ground is fetched, which takes as long. */
function paintAhead(mosaic: Mosaic, square: Square, key: string, matrix: readonly number[]) {
  if (paintedAheadAt === drawing.renderClockMs) return
  const before = errands
  errands = world.changes + world.requests
  const fetching = errands !== before
  if (!fetching) paintSquare(mosaic, square, key, matrix)
  // An empty one took no time, so another mosaic may have its turn.
  if (fetching || square.picture) paintedAheadAt = drawing.renderClockMs
}

/** `key` names everything that the picture depends on besides the ground itself. */
export function drawMosaic(mosaic: Mosaic, view: CameraView, key: string) {
  const { dpr } = drawing
  const ctx = drawing.currentContext
  const matrix = deviceMatrix(view)
  const [, , , , left, top] = matrix
  const scale = `${view.zoom}|${view.rotation}|${dpr}`
  // A run begins in its own light everywhere, also where the last one ended.
  if (mosaic.scale !== scale || mosaic.body !== state.p) clearMosaic(mosaic)
  mosaic.scale = scale
  mosaic.body = state.p
  const right = view.viewportWidth * dpr - 1 - left
  const bottom = view.viewportHeight * dpr - 1 - top
  /** Whether a square shows within this many px around the view. */
  const within = (column: number, row: number, px: number) =>
    (column + 1) * SIDE > -left - px && column * SIDE <= right + px && (row + 1) * SIDE > -top - px && row * SIDE <= bottom + px
  // As when a run starts elsewhere.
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
  // First what is about to come into view, then what still shows an earlier light.
  const next = coming ?? stale
  if (next && !busy) paintAhead(mosaic, next, key, matrix)
}
