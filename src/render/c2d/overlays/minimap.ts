// The round map in the corner turns with the world. Its town is painted once, square by square; what moves lies on top.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { type Ferry, ferryList } from '../../../game/drive/ferries.ts'
import { nearestKiosk } from '../../../game/orders/orders.ts'
import { state } from '../../../game/state.ts'
import { type CameraView, type Ctx, drawing } from '../drawing.ts'
import { drawMosaic, newMosaic } from '../mosaic.ts'
import { materials } from '../palettes.ts'
import { traceCircle } from '../shapes.ts'
import { cameraRotation } from '../view.ts'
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

export function drawMinimap(viewportWidth: number, _viewportHeight: number, t: number) {
  const ctx = drawing.currentContext
  const { p } = state
  const x = viewportWidth - radius - theme.edgeInset
  const y = radius + theme.edgeInset
  const rotation = cameraRotation()
  map.x = p.x
  map.y = p.y
  map.rotation = rotation

  ctx.save()
  traceCircle(ctx, x, y, radius)
  ctx.fillStyle = inks.panel
  ctx.fill()
  ctx.clip()
  drawMosaic(townMap, map, 'town', x - radius, y - radius)
  ctx.translate(x, y)
  ctx.rotate(rotation)
  ctx.scale(SCALE, SCALE)
  ctx.translate(-p.x, -p.y)
  ctx.fillStyle = materials.minimap.ferry
  for (const ferry of ferryList()) paintFerry(ctx, ferry)
  ctx.restore()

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
