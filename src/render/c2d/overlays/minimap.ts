// Draws the minimap, which turns with the world. Its town is painted once, square by square, and moving things are drawn on top.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { type Ferry, ferryList } from '../../../game/drive/ferries.ts'
import { nextStop } from '../../../game/run/nextStop.ts'
import { state } from '../../../game/state.ts'
import { world } from '../../../world/current.ts'
import { type CameraView, type Ctx, drawing, paintOn } from '../drawing.ts'
import { keep } from '../keep.ts'
import { drawMosaic, newMosaic } from '../mosaic.ts'
import { materials } from '../palettes.ts'
import { fillDisc, traceCircle } from '../shapes.ts'
import { cameraRotation, deviceMatrix } from '../view.ts'
import { glassAlpha } from './seeThrough.ts'
import { paintTownMap } from './townMap.ts'

const theme = overlayTheme.minimap
const inks = overlayTheme.palette.minimap
const { radius } = theme

/** The map's scale, in screen px per world px. */
const SCALE = radius / theme.range

/** The map of the town. The reach of 60 px is for the casings of streets, which are wider than the streets' boxes. */
const townMap = newMosaic(paintTownMap, 60)

/** The margin of the painted map around the disc, in CSS px. It needn't be painted anew until the player has passed it. */
const SPARE = 24
const HALF = radius + SPARE

const map: CameraView = {
  x: 0,
  y: 0,
  zoom: SCALE,
  rotation: 0,
  viewportWidth: 2 * HALF,
  viewportHeight: 2 * HALF,
  view: { x0: 0, y0: 0, x1: 0, y1: 0 },
}

/** The painted town around the disc, in device px. */
interface Plate {
  canvas: OffscreenCanvas
  /** The pattern that fills the disc. */
  ink: CanvasPattern
  /** The place of the town's corner in device px. The fields after it tell what it was painted from. */
  left: number
  top: number
  rotation: number
  run: typeof state.p
  changes: number
  ferries: number
  /** Whether all squares were there when it was painted. */
  whole: boolean
}

const table = keep({ plate: undefined as Plate | undefined })

/** A number that changes whenever a ferry on the map moves or turns. */
function ferriesAfloat(): number {
  let sum = 0
  for (const ferry of ferryList()) if (isOnMap(ferry)) sum += ferry.x + ferry.y + ferry.a
  return sum
}

/** The painted town. It's painted anew when the disc has reached its edge or anything on it has changed. */
function currentPlate(left: number, top: number): Plate {
  const { plate } = table
  const side = Math.round(2 * HALF * drawing.dpr)
  const ferries = ferriesAfloat()
  const { rotation } = map
  const { changes } = world
  const run = state.p
  if (plate?.whole && plate.canvas.width === side && plate.run === run && plate.changes === changes && plate.ferries === ferries) {
    const moved = Math.max(Math.abs(left - plate.left), Math.abs(top - plate.top))
    if (plate.rotation === rotation && moved <= SPARE * drawing.dpr) return plate
  }
  const canvas = plate?.canvas.width === side ? plate.canvas : new OffscreenCanvas(side, side)
  paintTown(canvas)
  const whole = [...townMap.squares.values()].every(({ key }) => key)
  const ink = drawing.currentContext.createPattern(canvas, 'repeat')!
  return (table.plate = { canvas, ink, left, top, rotation, run, changes, ferries, whole })
}

function paintTown(canvas: OffscreenCanvas) {
  const ctx = canvas.getContext('2d') as unknown as Ctx
  paintOn(ctx, () => {
    ctx.globalCompositeOperation = 'copy'
    ctx.fillStyle = inks.panel
    ctx.fillRect(0, 0, canvas.width, canvas.height)
    ctx.globalCompositeOperation = 'source-over'
    drawMosaic(townMap, map, 'town')
    ctx.save()
    ctx.setTransform(...deviceMatrix(map))
    ctx.fillStyle = materials.minimap.ferry
    for (const ferry of ferryList()) if (isOnMap(ferry)) paintFerry(ctx, ferry)
    ctx.restore()
  })
}

function drawTown(x: number, y: number) {
  const ctx = drawing.currentContext
  const { dpr } = drawing
  const [, , , , left, top] = deviceMatrix(map)
  const plate = currentPlate(left, top)
  const dx = Math.round((x - HALF) * dpr) + left - plate.left
  const dy = Math.round((y - HALF) * dpr) + top - plate.top
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, dx, dy)
  ctx.fillStyle = plate.ink
  // The disc is filled with a pattern, since a round clip would take several times as long.
  fillDisc(ctx, x * dpr - dx, y * dpr - dy, radius * dpr)
  ctx.restore()
}

/** The box that the map takes on the screen: its middle and half its size. */
export const minimapBox = (viewportWidth: number) => ({
  x: viewportWidth - radius - theme.edgeInset - drawing.notch.right,
  y: radius + theme.edgeInset,
  hw: radius,
  hh: radius,
})

export function drawMinimap(viewportWidth: number, viewportHeight: number, t: number) {
  const ctx = drawing.currentContext
  const { p } = state
  const box = minimapBox(viewportWidth)
  const { x, y } = box
  const rotation = cameraRotation()
  map.x = p.x
  map.y = p.y
  map.rotation = rotation

  ctx.save()
  ctx.globalAlpha = glassAlpha(box, viewportWidth, viewportHeight)
  drawTown(x, y)
  paintTarget(ctx, x, y, rotation, t)
  paintMinimapPlayer(ctx, x, y, p.a + rotation)
  traceCircle(ctx, x, y, radius)
  ctx.strokeStyle = inks.viewport
  ctx.lineWidth = theme.rimWidth
  ctx.stroke()
  ctx.restore()
}

/** Whether the ferry is on the painted map, which includes the margin around the disc. */
const isOnMap = ({ x, y, dl }: Ferry) => Math.hypot(x - state.p.x, y - state.p.y) <= theme.range + SPARE / SCALE + dl

function paintFerry(ctx: Ctx, { x, y, a, dl, dw }: Ferry) {
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  ctx.fillRect(-dl / 2, -dw / 2, dl, dw)
  ctx.restore()
}

/** Draws the player's goal. If it lies outside the map, it's shown at the rim. */
function paintTarget(ctx: Ctx, x: number, y: number, rotation: number, t: number) {
  const { carrying, p } = state
  const target = nextStop()
  if (!target) return
  const away = Math.hypot(target.x - p.x, target.y - p.y) * SCALE
  const shown = Math.min(away, radius - theme.targetRimInset)
  const direction = Math.atan2(target.y - p.y, target.x - p.x) + rotation
  traceCircle(ctx, x + shown * Math.cos(direction), y + shown * Math.sin(direction), theme.targetR + theme.targetPulse * Math.sin(6 * t))
  ctx.fillStyle = carrying ? inks.target : inks.npc
  ctx.fill()
  ctx.strokeStyle = inks.targetRing
  ctx.lineWidth = 1.2
  ctx.stroke()
}

/** Draws the player's arrow. At `angle` 0 it points east. */
function paintMinimapPlayer(ctx: Ctx, x: number, y: number, angle: number) {
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(angle + Math.PI / 2)
  ctx.beginPath()
  for (const [px, py] of theme.playerPoints) ctx.lineTo(px, py)
  ctx.closePath()
  ctx.fillStyle = inks.player
  ctx.fill()
  ctx.strokeStyle = inks.playerRing
  ctx.lineWidth = theme.playerOutlineWidth
  ctx.stroke()
  ctx.restore()
}
