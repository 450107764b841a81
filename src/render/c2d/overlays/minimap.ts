// The round map in the corner turns with the world. Its town is painted once, square by square; what moves lies on top.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { type Ferry, ferryList } from '../../../game/drive/ferries.ts'
import { nearestKiosk } from '../../../game/orders/orders.ts'
import { state } from '../../../game/state.ts'
import { type CameraView, type Ctx, drawing } from '../drawing.ts'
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

/** Two pictures of the map's size, in device px: the town as it lies now, and the disc that it is cut to. */
const table = keep({ plate: undefined as { side: number; town: OffscreenCanvas; disc: OffscreenCanvas } | undefined })

function newPlate(side: number) {
  const disc = new OffscreenCanvas(side, side)
  const ctx = disc.getContext('2d') as unknown as Ctx
  traceCircle(ctx, side / 2, side / 2, side / 2)
  ctx.fill()
  return { side, town: new OffscreenCanvas(side, side), disc }
}

/** A round clip on the game canvas would take twice as long as cutting the finished map. */
function drawTown(left: number, top: number) {
  const frame = drawing.currentContext
  const { dpr } = drawing
  const side = Math.round(2 * radius * dpr)
  let { plate } = table
  if (plate?.side !== side) table.plate = plate = newPlate(side)
  const ctx = plate.town.getContext('2d') as unknown as Ctx
  drawing.currentContext = ctx
  try {
    ctx.globalCompositeOperation = 'copy'
    ctx.fillStyle = inks.panel
    ctx.fillRect(0, 0, side, side)
    ctx.globalCompositeOperation = 'source-over'
    drawMosaic(townMap, map, 'town')
    ctx.save()
    ctx.setTransform(...deviceMatrix(map))
    ctx.fillStyle = materials.minimap.ferry
    for (const ferry of ferryList()) paintFerry(ctx, ferry)
    ctx.restore()
    ctx.globalCompositeOperation = 'destination-in'
    ctx.drawImage(plate.disc, 0, 0)
  } finally {
    // Whatever fails, the next frame belongs on the screen.
    drawing.currentContext = frame
  }
  frame.save()
  frame.setTransform(1, 0, 0, 1, Math.round(left * dpr), Math.round(top * dpr))
  frame.drawImage(plate.town, 0, 0)
  frame.restore()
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

function paintFerry(ctx: Ctx, { x, y, a, dl, dw }: Ferry) {
  if (Math.hypot(x - state.p.x, y - state.p.y) > theme.range + dl) return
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
