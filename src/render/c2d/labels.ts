// Draws texts in the world, which stay level on the screen when the map turns.
import { type Ctx, drawing } from './drawing.ts'

export function canvasRotation(ctx: Ctx): number {
  const { a, b } = ctx.getTransform()
  return Math.atan2(b, a)
}

/** If this returns true, draw at (0, 0) and restore the context afterwards. Otherwise draw at (x, y). */
export function beginUpright(ctx: Ctx, x: number, y: number, rotation = canvasRotation(ctx)): boolean {
  if (rotation === 0) return false
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(-rotation)
  return true
}

/** Makes the shape the context's path. */
export function traceRoundRect(ctx: Ctx, x: number, y: number, w: number, h: number, radius: number) {
  ctx.beginPath()
  ctx.moveTo(x + radius, y)
  ctx.arcTo(x + w, y, x + w, y + h, radius)
  ctx.arcTo(x + w, y + h, x, y + h, radius)
  ctx.arcTo(x, y + h, x, y, radius)
  ctx.arcTo(x, y, x + w, y, radius)
  ctx.closePath()
}

export function fillRoundRect(ctx: Ctx, x: number, y: number, w: number, h: number, radius: number) {
  traceRoundRect(ctx, x, y, w, h, radius)
  ctx.fill()
}

const widths = new Map<string, number>()
// The first texts may be measured before the fonts have loaded.
globalThis.document?.fonts?.addEventListener('loadingdone', () => widths.clear())

/** The text's width in the context's font, whose size is `size`. */
export function widthOf(ctx: Ctx, text: string, size: number) {
  const key = `${size} ${text}`
  let width = widths.get(key)
  if (width === undefined) widths.set(key, (width = ctx.measureText(text).width))
  return width
}

export function drawLabelPill(ctx: Ctx, x: number, y: number, text: string, fg: string, bg: string, size = 10, rotation?: number) {
  const turned = beginUpright(ctx, x, y, rotation)
  const px = turned ? 0 : x
  const py = turned ? 0 : y
  ctx.font = `bold ${size}px 'JetBrains Mono', monospace`
  ctx.textAlign = 'center'
  const width = widthOf(ctx, text, size) + size
  const height = size + 4
  ctx.fillStyle = bg
  fillRoundRect(ctx, px - width / 2, py - height * 0.64, width, height, 4)
  ctx.fillStyle = fg
  ctx.fillText(text, px, py + size * 0.1)
  if (turned) ctx.restore()
}

const LONGEST_LINE = 15
export const FAINT_SIZE = 5.5
export const FAINT_LINE_PX = 7

export function areaLabelLines(text: string): string[] {
  if (text.length <= LONGEST_LINE) return [text]
  const middle = text.length / 2
  let cut = 0
  for (let i = text.indexOf(' '); i >= 0; i = text.indexOf(' ', i + 1)) {
    if (i > 0 && (cut === 0 || Math.abs(i - middle) < Math.abs(cut - middle))) cut = i
  }
  return cut ? [text.slice(0, cut), text.slice(cut + 1)] : [text]
}

/** Draws a faint name in the upper part of an area, as seen on the screen. */
export function drawAreaLabel(ctx: Ctx, x0: number, y0: number, x1: number, y1: number, text: string, fg: string, bg: string) {
  const lines = areaLabelLines(text)
  drawFaintLines(ctx, (x0 + x1) / 2, (y0 + y1) / 2, areaLabelTop(x1 - x0, y1 - y0, lines.length, canvasRotation(ctx)), lines, fg, bg)
}

/** The distance from the area's middle down the screen to the name's first line. */
export function areaLabelTop(width: number, height: number, lines: number, rotation: number) {
  const tall = height * Math.abs(Math.cos(rotation)) + width * Math.abs(Math.sin(rotation))
  return Math.min(-0.2 * tall, (1 - lines) * (FAINT_LINE_PX / 2))
}

/** Draws faint lines of text. The first one lies `down` px below the point on the screen. */
export function drawFaintLines(ctx: Ctx, x: number, y: number, down: number, lines: readonly string[], fg: string, bg: string) {
  ctx.save()
  ctx.globalAlpha *= 0.62
  ctx.translate(x, y)
  ctx.rotate(0 - canvasRotation(ctx))
  for (const [i, line] of lines.entries()) drawLabelPill(ctx, 0, down + i * FAINT_LINE_PX, line, fg, bg, FAINT_SIZE, 0)
  ctx.restore()
}

type WithoutCtx<F> = F extends (ctx: Ctx, ...args: infer A) => infer R ? (...args: A) => R : never
const onCurrent =
  <F extends (ctx: Ctx, ...args: never[]) => unknown>(draw: F) =>
  (...args: never[]) =>
    draw(drawing.currentContext, ...args)

export const beginUprightCurrent = onCurrent(beginUpright) as WithoutCtx<typeof beginUpright>
export const drawLabelPillCurrent = onCurrent(drawLabelPill) as WithoutCtx<typeof drawLabelPill>
export const drawAreaLabelCurrent = onCurrent(drawAreaLabel) as WithoutCtx<typeof drawAreaLabel>
