// The round map in the corner turns with the world. Its town is painted once, square by square; what moves lies on top.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { type Ferry, ferryList } from '../../../game/drive/ferries.ts'
import { nearestKiosk } from '../../../game/orders/orders.ts'
import { state } from '../../../game/state.ts'
import { world } from '../../../world/current.ts'
import { type CameraView, type Ctx, drawing, paintOn } from '../drawing.ts'
import { keep } from '../keep.ts'
import { drawMosaic, newMosaic } from '../mosaic.ts'
import { materials } from '../palettes.ts'
import { traceCircle } from '../shapes.ts'
import { cameraRotation, deviceMatrix } from '../view.ts'
import { paintTownMap } from './townMap.ts'

const theme = overlayTheme.minimap
const inks = overlayTheme.palette.minimap
const { radius } = theme

/** Screen px per world px. */
const SCALE = radius / theme.range

/** How far a street's casing reaches beyond its box. */
const townMap = newMosaic(paintTownMap, 60)

const map: CameraView = {
  x: 0,
  y: 0,
  zoom: SCALE,
  rotation: 0,
  viewportWidth: 2 * radius,
  viewportHeight: 2 * radius,
  view: { x0: 0, y0: 0, x1: 0, y1: 0 },
}

/** Two pictures of the map's size, in device px: the town, and the disc that it is cut to. */
interface Plate {
  side: number
  town: OffscreenCanvas
  disc: OffscreenCanvas
  /** What the town was painted from; its place in device px. */
  left: number
  top: number
  rotation: number
  run: typeof state.p | undefined
  changes: number
  ferries: number
  /** No square of it was still to come. */
  whole: boolean
}

const table = keep({ plate: undefined as Plate | undefined })

function newPlate(side: number): Plate {
  const disc = new OffscreenCanvas(side, side)
  const ctx = disc.getContext('2d') as unknown as Ctx
  traceCircle(ctx, side / 2, side / 2, side / 2)
  ctx.fill()
  const town = new OffscreenCanvas(side, side)
  return { side, town, disc, left: 0, top: 0, rotation: 0, run: undefined, changes: -1, ferries: 0, whole: false }
}

/** Changes as soon as a ferry on the map sails or turns. */
function ferriesAfloat(): number {
  let sum = 0
  for (const ferry of ferryList()) if (isOnMap(ferry)) sum += ferry.x + ferry.y + ferry.a
  return sum
}

/** Paints the town anew once it lies a CSS px beside where it was, or anything on it has changed. */
function updatePlate(plate: Plate) {
  const matrix = deviceMatrix(map)
  const [, , , , left, top] = matrix
  const ferries = ferriesAfloat()
  const moved = Math.max(Math.abs(left - plate.left), Math.abs(top - plate.top))
  const same = plate.rotation === map.rotation && plate.run === state.p && plate.changes === world.changes && plate.ferries === ferries
  if (plate.whole && same && moved < drawing.dpr) return
  const { side, town, disc } = plate
  const ctx = town.getContext('2d') as unknown as Ctx
  plate.whole = false
  paintOn(ctx, () => {
    ctx.globalCompositeOperation = 'copy'
    ctx.fillStyle = inks.panel
    ctx.fillRect(0, 0, side, side)
    ctx.globalCompositeOperation = 'source-over'
    drawMosaic(townMap, map, 'town')
    ctx.save()
    ctx.setTransform(...matrix)
    ctx.fillStyle = materials.minimap.ferry
    for (const ferry of ferryList()) if (isOnMap(ferry)) paintFerry(ctx, ferry)
    ctx.restore()
    // A round clip on the game canvas would take twice as long.
    ctx.globalCompositeOperation = 'destination-in'
    ctx.drawImage(disc, 0, 0)
  })
  const whole = [...townMap.squares.values()].every(({ key }) => key)
  Object.assign(plate, { left, top, rotation: map.rotation, run: state.p, changes: world.changes, ferries, whole })
}

function drawTown(left: number, top: number) {
  const ctx = drawing.currentContext
  const { dpr } = drawing
  const side = Math.round(2 * radius * dpr)
  let { plate } = table
  if (plate?.side !== side) table.plate = plate = newPlate(side)
  updatePlate(plate)
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, Math.round(left * dpr), Math.round(top * dpr))
  ctx.drawImage(plate.town, 0, 0)
  ctx.restore()
}

export function drawMinimap(viewportWidth: number, _viewportHeight: number, t: number) {
  const ctx = drawing.currentContext
  const { p } = state
  const x = viewportWidth - radius - theme.edgeInset
  const y = radius + theme.edgeInset
  const rotation = cameraRotation()
  map.x = p.x
  map.y = p.y
  map.rotation = rotation

  drawTown(x - radius, y - radius)

  paintTarget(ctx, x, y, rotation, t)
  paintMinimapPlayer(ctx, x, y, p.a + rotation)
  traceCircle(ctx, x, y, radius)
  ctx.strokeStyle = inks.viewport
  ctx.lineWidth = theme.rimWidth
  ctx.stroke()
}

const isOnMap = ({ x, y, dl }: Ferry) => Math.hypot(x - state.p.x, y - state.p.y) <= theme.range + dl

function paintFerry(ctx: Ctx, { x, y, a, dl, dw }: Ferry) {
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  ctx.fillRect(-dl / 2, -dw / 2, dl, dw)
  ctx.restore()
}

/** The customer who waits, else the nearest kiosk; one that lies beyond the map waits at its rim. */
function paintTarget(ctx: Ctx, x: number, y: number, rotation: number, t: number) {
  const { carrying, p } = state
  const target = carrying ? carrying.customer : nearestKiosk(p).kiosk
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

/** `angle` 0 points east. */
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
