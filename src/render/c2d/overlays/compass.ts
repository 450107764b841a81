// Draws the compass, whose needle points the way: to a kiosk, to the waiting customer, or across the estuary.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { bearingTo } from '../../../game/run/needle.ts'
import { nextStop } from '../../../game/run/nextStop.ts'
import { state } from '../../../game/state.ts'
import { translate } from '../../../i18n/text.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { widthOf } from '../labels.ts'
import { traceCircle } from '../shapes.ts'
import { cameraRotation, isLowScreen } from '../view.ts'
import { glassAlpha } from './seeThrough.ts'

const theme = overlayTheme.compass

type Errand = 'crossing' | 'carrying' | 'idle'

function compassPlace(viewportWidth: number, viewportHeight: number): [x: number, y: number] {
  if (!isLowScreen(viewportHeight) && viewportWidth > overlayTheme.narrowScreen) return [viewportWidth / 2, theme.centreY]
  return [viewportWidth - theme.aside.fromRight - drawing.notch.right, theme.aside.centreY]
}

/** The top and the bottom of the label, in px below the needle's middle. */
const LABEL_TOP = 28
const LABEL_BOTTOM = 43

/** The box that needle and label take on the screen: its middle and half its size. */
export function compassBox(viewportWidth: number, viewportHeight: number) {
  const [x, y] = compassPlace(viewportWidth, viewportHeight)
  return { x, y: y + (LABEL_BOTTOM - theme.radius) / 2, hw: theme.radius + 4, hh: (LABEL_BOTTOM + theme.radius) / 2 }
}

export function drawCompass(viewportWidth: number, viewportHeight: number) {
  const { p, carrying } = state
  const target = nextStop()
  if (!target) return
  const guide = 'gates' in target && target
  const away = Math.hypot(target.x - p.x, target.y - p.y)
  if (away < theme.minDistance) return

  const ctx = drawing.currentContext
  const errand = guide ? 'crossing' : carrying ? 'carrying' : 'idle'
  const [x, y] = compassPlace(viewportWidth, viewportHeight)
  const metres = `${Math.round(away / PX_PER_M)} m`
  const place = guide && (guide.finish ? translate('crossing.finish') : `${guide.gate}/${guide.gates}`)
  ctx.globalAlpha = glassAlpha(compassBox(viewportWidth, viewportHeight), viewportWidth, viewportHeight)
  paintCompass(ctx, x, y, bearingTo(target) + cameraRotation(), errand)
  paintLabel(ctx, x, y, place ? `${place} · ${metres}` : metres, theme.needle[errand])
  ctx.globalAlpha = 1
}

/** Draws the needle. At `angle` 0 it points to the right. */
function paintCompass(ctx: Ctx, x: number, y: number, angle: number, errand: Errand) {
  ctx.save()
  traceCircle(ctx, x, y, theme.radius)
  ctx.fillStyle = theme.panel
  ctx.fill()
  ctx.strokeStyle = theme.ring
  ctx.lineWidth = 1
  ctx.stroke()
  ctx.translate(x, y)
  ctx.rotate(angle)
  ctx.beginPath()
  for (const [px, py] of theme.needle.points) ctx.lineTo(px, py)
  ctx.closePath()
  ctx.fillStyle = theme.needle[errand]
  ctx.fill()
  ctx.strokeStyle = theme.outline
  ctx.lineWidth = theme.needle.outlineWidth
  ctx.stroke()
  ctx.restore()
}

const TEXT_SIZE = 11

function paintLabel(ctx: Ctx, x: number, y: number, text: string, ink: string) {
  ctx.font = `bold ${TEXT_SIZE}px 'JetBrains Mono', monospace`
  ctx.textAlign = 'center'
  // The text changes all the time, but it needn't be measured: all letters of this font have the same width.
  const width = text.length * widthOf(ctx, '0', TEXT_SIZE) + 10
  ctx.fillStyle = theme.panel
  ctx.fillRect(x - width / 2, y + LABEL_TOP, width, LABEL_BOTTOM - LABEL_TOP)
  ctx.fillStyle = ink
  ctx.fillText(text, x, y + LABEL_BOTTOM - 4)
}
