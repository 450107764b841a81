// Draws the card with the state of the crossing: always tide and way, and in the story also gates, hull, catch, time and boost.
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { clamp01 } from '../../../basics/clamp.ts'
import { KNOCKS_TO_SWAMP } from '../../../game/crossing/crossing.ts'
import { tideState } from '../../../game/sky/tide.ts'
import { state } from '../../../game/state.ts'
import { translate } from '../../../i18n/text.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { fillRoundRect } from '../labels.ts'
import { fillDisc } from '../shapes.ts'
import { isLowScreen } from '../view.ts'
import { glassAlpha } from './seeThrough.ts'
import { drawMoonIcon, drawTideArrow, drawTideGauge } from './tideGauge.ts'

const inks = overlayTheme.palette.crossing
const icons = overlayTheme.crossingIcons
const EDGE = 18
const MARGIN = 10
const GAP = 12
const MIN_WIDTH = 132
const MOON = 6
/** The width of an icon with the space beside it. */
const ICON = 14
const font = (px: number) => `600 ${px}px 'JetBrains Mono', monospace`
const [CAPTION, STREAK, TITLE, VALUE] = [7, 8, 9, 11].map(font)

function write(ctx: Ctx, text: string, x: number, y: number, ink: string, align: CanvasTextAlign = 'left') {
  ctx.textAlign = align
  ctx.fillStyle = ink
  ctx.fillText(text, x, y)
}

function paintIcon(ctx: Ctx, shapes: readonly (readonly number[])[], x: number, y: number, ink: string) {
  ctx.fillStyle = ink
  ctx.beginPath()
  for (const points of shapes) {
    ctx.moveTo(x + points[0], y + points[1])
    for (let i = 2; i < points.length; i += 2) ctx.lineTo(x + points[i], y + points[i + 1])
    ctx.closePath()
  }
  ctx.fill()
}

function meter(ctx: Ctx, x: number, y: number, width: number, height: number, share: number, ink: string) {
  const radius = height / 2
  ctx.fillStyle = inks.meterBg
  fillRoundRect(ctx, x, y, width, height, radius)
  ctx.fillStyle = ink
  fillRoundRect(ctx, x, y, Math.max(height, width * clamp01(share)), height, radius)
}

export function drawCrossingCard(viewportWidth: number, viewportHeight: number) {
  // The card lies under the minimap. On low screens the brake is there, so it lies on the other side, under the district's name.
  const low = isLowScreen(viewportHeight)
  const top = low ? 90 : 178
  const ctx = drawing.currentContext
  const { crossing, tide, tideRising } = state
  const { level: scored, gates, knocks, boost, streak } = crossing
  const title = translate('crossing.title').toUpperCase()
  const counter = scored ? `${Math.min(crossing.gateIndex, gates)}/${gates}` : ''
  const tideCaption = translate('crossing.tide').toUpperCase()
  const tideName = translate(`tide.${tideState(tide)}`)

  ctx.save()
  ctx.font = TITLE
  const titleWidth = ctx.measureText(title).width + (counter ? GAP + ctx.measureText(counter).width + ICON : 0)
  const tideWidth = 24 + ctx.measureText(tideName).width + GAP + 2 * MOON
  const width = Math.max(MIN_WIDTH, 2 * MARGIN + Math.max(titleWidth, tideWidth))
  const height = scored ? 90 : 78
  const card = low ? EDGE + drawing.notch.left : viewportWidth - EDGE - drawing.notch.right - width
  const left = card + MARGIN
  const right = card + width - MARGIN

  ctx.globalAlpha = glassAlpha({ x: card + width / 2, y: top + height / 2, hw: width / 2, hh: height / 2 }, viewportWidth, viewportHeight)
  ctx.fillStyle = inks.card
  fillRoundRect(ctx, card, top, width, height, 8)
  ctx.font = TITLE
  write(ctx, title, left, top + 15, inks.title)
  ctx.font = VALUE
  const catchX = scored ? left + 48 : left + 2
  paintIcon(ctx, icons.fish, catchX + 5, top + 30, inks.value)
  write(ctx, `${crossing.fish}`, catchX + 13, top + 34, inks.value)
  write(ctx, `${Math.round(crossing.t)}s`, right, top + 34, inks.text, 'right')

  if (scored) {
    ctx.font = TITLE
    write(ctx, counter, right - ICON, top + 15, inks.counter, 'right')
    paintIcon(ctx, icons.gates, right - 5, top + 14, inks.counter)
    for (let i = 0; i < KNOCKS_TO_SWAMP; i++) {
      ctx.fillStyle = i < KNOCKS_TO_SWAMP - knocks ? inks.hullOk : inks.hullGone
      fillDisc(ctx, left + 4 + 12 * i, top + 30, 4)
    }
    ctx.font = STREAK
    if (streak > 1) write(ctx, `x${streak}`, right - 30, top + 34, inks.boostFull, 'right')
    meter(ctx, left, top + 41, right - left, 5, boost, boost >= 1 ? inks.boostFull : inks.boost)
  }

  const tideY = top + height - 36
  const tideInk = tide < 0.35 ? inks.tideLow : inks.tideHigh
  drawTideGauge(left, tideY, tide)
  ctx.font = CAPTION
  write(ctx, tideCaption, left + 13, tideY + 6, inks.tideCaption)
  ctx.font = TITLE
  write(ctx, tideName, left + 24, tideY + 18, tideInk)
  drawTideArrow(ctx, left + 13, tideY + 18, tideRising)
  drawMoonIcon(ctx, right - MOON, tideY + 10, MOON)

  meter(ctx, left, top + height - 9, right - left, 4, crossing.progress, inks.progress)
  ctx.restore()
}
