// The water that heavy rain leaves on low streets.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { clamp } from '../../../basics/clamp.ts'
import { world } from '../../../world/current.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { hash01 } from '../hash.ts'
import { keep } from '../keep.ts'
import { clearMosaic, drawMosaic, newMosaic } from '../mosaic.ts'
import { paintThing, sceneryAround } from '../standing.ts'
import { onRoadLike } from './roadLike.ts'

const { flood } = overlayTheme.weather

/** The share of the water that gathers at a place: 1 in a hollow, little on a hump. */
function lowness(x: number, y: number): number {
  const away = 2 * flood.cell
  const around = world.groundZAt(x - away, y) + world.groundZAt(x + away, y) + world.groundZAt(x, y - away) + world.groundZAt(x, y + away)
  return clamp((around / 4 - world.groundZAt(x, y)) / flood.lowByM + 0.35, 0.15, 1)
}

/** A small picture of the water, with one px for each cell of the ground. Enlarged, it has soft edges. */
const water = keep({ sheet: undefined as OffscreenCanvas | undefined })

/** Draws water over whole streets, deeper where they lie lower. Returns false if there is none. */
function paintSheet({ x0, y0, x1, y1 }: ViewRect): boolean {
  const { CELL } = world
  const left = Math.floor(x0 / CELL) - 1
  const top = Math.floor(y0 / CELL) - 1
  const columns = Math.ceil(x1 / CELL) + 1 - left
  const rows = Math.ceil(y1 / CELL) + 1 - top
  const sheet = (water.sheet ??= new OffscreenCanvas(1, 1))
  sheet.width = columns
  sheet.height = rows
  const ctx = sheet.getContext('2d') as OffscreenCanvasRenderingContext2D
  ctx.fillStyle = `rgb(${flood.rgb})`
  let flooded = false
  for (let row = 0; row < rows; row++) {
    // Neighbouring cells with the same depth are filled at once.
    let from = 0
    let depth = 0
    for (let column = 0; column <= columns; column++) {
      const x = (left + column + 0.5) * CELL
      const y = (top + row + 0.5) * CELL
      const here = column < columns && onRoadLike(x, y) ? lowness(x, y) : 0
      if (here === depth) continue
      if (depth) {
        ctx.globalAlpha = flood.alphaMax * depth
        ctx.fillRect(from, row, column - from, 1)
        flooded = true
      }
      from = column
      depth = here
    }
  }
  if (flooded) drawing.currentContext.drawImage(sheet, left * CELL, top * CELL, columns * CELL, rows * CELL)
  return flooded
}

const LONGEST_POOL = 30
const DIRECTIONS = 8

/** How far the street reaches from a point in both directions of a line, up to `most` px. */
function roomAlong(x: number, y: number, angle: number, most: number): number {
  const c = Math.cos(angle)
  const s = Math.sin(angle)
  let room = 0
  while (room < most && onRoadLike(x + (room + 3) * c, y + (room + 3) * s) && onRoadLike(x - (room + 3) * c, y - (room + 3) * s)) room += 3
  return room
}

/** Adds a pool to the context's path. Pools lie along the street, away from its edges. */
function tracePool(ctx: Ctx, x: number, y: number, seed: number) {
  let along = 0
  let length = 0
  for (let i = 0; i < DIRECTIONS; i++) {
    const angle = (i / DIRECTIONS) * Math.PI
    const room = roomAlong(x, y, angle, LONGEST_POOL)
    if (room <= length) continue
    length = room
    along = angle
  }
  length *= 0.45 + 0.4 * hash01(seed + 1)
  const width = Math.min(roomAlong(x, y, along + Math.PI / 2, LONGEST_POOL), length * (0.35 + 0.2 * hash01(seed + 2)))
  if (width < 3) return
  for (let lobe = -1; lobe <= 1; lobe++) {
    const size = lobe ? 0.45 + 0.25 * hash01(seed + 3 + lobe) : 0.8
    const off = lobe * length * (1 - size)
    const px = x + off * Math.cos(along)
    const py = y + off * Math.sin(along)
    ctx.moveTo(px + size * length * Math.cos(along), py + size * length * Math.sin(along))
    ctx.ellipse(px, py, size * length, size * width, along, 0, 2 * Math.PI)
  }
}

/** Draws pools, most of them where the ground is low. */
function paintPools({ x0, y0, x1, y1 }: ViewRect) {
  const { cell } = flood
  const ctx = drawing.currentContext
  ctx.beginPath()
  for (let row = Math.floor((y0 - LONGEST_POOL) / cell); row * cell < y1 + LONGEST_POOL; row++) {
    for (let column = Math.floor((x0 - LONGEST_POOL) / cell); column * cell < x1 + LONGEST_POOL; column++) {
      const seed = 12.9898 * column + 78.233 * row
      const x = (column + hash01(seed + 5)) * cell
      const y = (row + hash01(seed + 6)) * cell
      if (onRoadLike(x, y) && hash01(seed) < lowness(x, y)) tracePool(ctx, x, y, seed)
    }
  }
  ctx.globalAlpha = flood.alphaMax
  ctx.fillStyle = `rgb(${flood.rgb})`
  ctx.fill()
  ctx.globalAlpha = flood.sheenAlpha
  ctx.fillStyle = `rgb(${flood.sheenRgb})`
  ctx.fill()
  ctx.globalAlpha = 1
}

/** Clears the water away where trees, lamps and signs stand, since it's drawn over the finished town. */
function leaveOutWhatStands({ x0, y0, x1, y1 }: ViewRect) {
  const ctx = drawing.currentContext
  ctx.globalCompositeOperation = 'destination-out'
  const scenery = sceneryAround((x0 + x1) / 2, (y0 + y1) / 2, Math.max(x1 - x0, y1 - y0) / 2)
  for (const thing of scenery?.things ?? []) paintThing(thing, false)
  ctx.globalCompositeOperation = 'source-over'
}

/** The depth of the water at the storm's height, 0 to 1. */
let full = 0

const depthIn = (rain: number) => Math.min(1, (rain - flood.startsAt) / (1 - flood.startsAt))

function paintFlood(view: ViewRect) {
  if (!paintSheet(view)) return
  paintPools(view)
  leaveOutWhatStands(view)
  if (full === 1) return
  const ctx = drawing.currentContext
  ctx.globalCompositeOperation = 'destination-in'
  ctx.fillStyle = `rgba(0,0,0,${full})`
  ctx.fillRect(view.x0, view.y0, view.x1 - view.x0, view.y1 - view.y0)
  ctx.globalCompositeOperation = 'source-over'
}

/** The reach is wide, since the water at a place depends on heights around it. A storm builds up slowly, so squares may come late. */
const floods = newMosaic(paintFlood, 140, true)

/** `rain` is the rain now, `severity` the rain at the storm's height. */
export function drawFlood(camera: CameraView, rain: number, severity: number, wetness: number) {
  const strength = depthIn(rain) * wetness
  if (!(strength > 0)) return clearMosaic(floods)
  full = depthIn(severity)
  const ctx = drawing.currentContext
  // `globalAlpha` is 1 for as long as the storm is at its height: with less, pictures take three times as long.
  ctx.globalAlpha = Math.min(1, strength / full)
  drawMosaic(floods, camera, `flood|${full}`)
  ctx.globalAlpha = 1
}
