// Draws pitches and courts, with the markings for which they are large enough.
import { clamp } from '../../../basics/clamp.ts'
import { SportGroups } from '../../../world/enums.ts'
import type { FlatPoints } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { drawing } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, type Frame, fillDisc, parcelFrame, strokePath, traceCircle } from '../shapes.ts'

const { field, court } = materials.streets
const { mark } = materials.street

export const isCourt = (sport: string | undefined) => sport !== undefined && SportGroups.COURT.includes(sport)

/** A field's frame, with its long side along x. `corners` are those of a lot with four, in px of the frame, clockwise from top left. */
export interface Field extends Frame {
  corners?: FlatPoints
}

type Plot = Parameters<typeof parcelFrame>[0] & { _frame?: Field }

/**
 * The frame lies around the outline. The lot's given middle isn't used, since one goal might then stand outside.
 */
export function longFrame(plot: Plot): Field {
  if (!plot._frame) {
    const pts = plot.footprint ?? plot.poly
    const frame = frameAround(pts, parcelFrame(plot))
    const { hw, hh, ang } = frame
    const long = hh > hw ? { ...frame, ang: ang + Math.PI / 2, hw: hh, hh: hw } : frame
    plot._frame = pts?.length === 8 ? { ...long, corners: cornersIn(long, pts) } : long
  }
  return plot._frame
}

const turned = (pts: FlatPoints, ang: number) => {
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  return pts.map((value, i) => (i % 2 ? value * c - pts[i - 1] * s : value * c + pts[i + 1] * s))
}

function frameAround(pts: FlatPoints | undefined, frame: Frame): Frame {
  if (!pts?.length) return frame
  const { ang } = frame
  const { x0, y0, x1, y1 } = boundsOfPoints(turned(pts, ang))
  const [cx, cy] = turned([(x0 + x1) / 2, (y0 + y1) / 2], -ang)
  return { cx, cy, ang, hw: (x1 - x0) / 2, hh: (y1 - y0) / 2 }
}

function cornersIn({ cx, cy, ang, hw, hh }: Frame, pts: FlatPoints): FlatPoints {
  const local = turned(
    pts.map((value, i) => value - (i % 2 ? cy : cx)),
    ang,
  )
  const nearest = (sx: number, sy: number) => {
    let best = 0
    for (let i = 0; i < 8; i += 2) {
      if ((sx * local[i]) / hw + (sy * local[i + 1]) / hh > (sx * local[best]) / hw + (sy * local[best + 1]) / hh) best = i
    }
    return [local[best], local[best + 1]]
  }
  return [nearest(-1, -1), nearest(1, -1), nearest(1, 1), nearest(-1, 1)].flat()
}

/** Turns a place on the right-angled field into its place on the slanted lot. */
type Slant = (x: number, y: number) => [number, number]

function slantOf({ corners, hw, hh }: Field): Slant {
  if (!corners) return (x, y) => [x, y]
  return (x, y) => {
    const s = (x / hw + 1) / 2
    const t = (y / hh + 1) / 2
    const [ax, ay, bx, by, cx, cy, dx, dy] = corners
    return [
      (1 - t) * ((1 - s) * ax + s * bx) + t * ((1 - s) * dx + s * cx),
      (1 - t) * ((1 - s) * ay + s * by) + t * ((1 - s) * dy + s * cy),
    ]
  }
}

const STRIPE_PX = 7
const SMALLEST_MARKED = 22
const FULL_SIZE = { hw: 80, hh: 55 }

export function paintField(path: Path2D, plot: Field, sport: string | undefined) {
  const { cx, cy, ang, hw, hh } = plot
  const ctx = drawing.currentContext
  const hard = isCourt(sport)
  const small = Math.min(hw, hh)
  const slant = slantOf(plot)
  ctx.save()
  ctx.clip(path, 'evenodd')
  ctx.fillStyle = hard ? field.court : field.grass
  ctx.fill(path, 'evenodd')
  ctx.translate(cx, cy)
  ctx.rotate(ang)
  if (hard) paintCourtLines(hw, hh, slant)
  else {
    ctx.fillStyle = field.mow
    for (let y = -hh; y < hh; y += 2 * STRIPE_PX) {
      traceBox(ctx, slant, -hw, y, 2 * hw, STRIPE_PX)
      ctx.fill()
    }
    if (small >= SMALLEST_MARKED) paintPitchLines(ctx, hw, hh, slant)
  }
  ctx.restore()
  strokePath(ctx, path, hard ? field.lines : mark, 2)
}

/** Makes the context's path a line through places on the right-angled field. */
function traceLine(ctx: Ctx, slant: Slant, pts: FlatPoints) {
  ctx.beginPath()
  for (let i = 0; i < pts.length; i += 2) ctx.lineTo(...slant(pts[i], pts[i + 1]))
}

function traceBox(ctx: Ctx, slant: Slant, x: number, y: number, w: number, h: number) {
  traceLine(ctx, slant, [x, y, x + w, y, x + w, y + h, x, y + h])
  ctx.closePath()
}

function middleLines(ctx: Ctx, hw: number, hh: number, slant: Slant) {
  traceLine(ctx, slant, [0, -hh, 0, hh])
  ctx.stroke()
  traceCircle(ctx, ...slant(0, 0), 0.26 * Math.min(hw, hh))
  ctx.stroke()
}

function paintPitchLines(ctx: Ctx, hw: number, hh: number, slant: Slant) {
  const margin = Math.max(6, 0.1 * Math.min(hw, hh))
  ctx.strokeStyle = mark
  ctx.lineWidth = 2
  middleLines(ctx, hw, hh, slant)
  paintGoals(hw, hh, slant)
  if (hw < FULL_SIZE.hw || hh < FULL_SIZE.hh) return
  ctx.strokeStyle = ctx.fillStyle = mark
  ctx.lineWidth = 2
  fillDisc(ctx, ...slant(0, 0), 1.6)
  const depth = Math.min(0.28 * hw, 0.9 * hh)
  const half = Math.max(12, Math.min(hh - margin - 4, 0.6 * hh))
  for (const end of [-1, 1]) {
    const line = end * (hw - margin)
    traceBox(ctx, slant, line, -half, -end * depth, 2 * half)
    ctx.stroke()
    traceBox(ctx, slant, line, -0.45 * half, -end * 0.38 * depth, 0.9 * half)
    ctx.stroke()
    fillDisc(ctx, ...slant(line - end * 0.72 * depth, 0), 1.6)
  }
}

function paintGoals(halfLength: number, halfWidth: number, slant: Slant) {
  const ctx = drawing.currentContext
  const mouth = clamp(0.24 * halfWidth, 5, 18)
  const depth = clamp(0.42 * mouth, 3, 8)
  ctx.strokeStyle = field.goals
  ctx.lineWidth = clamp(0.035 * halfWidth, 1.4, 2.4)
  ctx.lineJoin = 'miter'
  for (const end of [-1, 1]) {
    const line = end * halfLength
    const back = line - end * depth
    traceLine(ctx, slant, [line, -mouth, back, -mouth, back, mouth, line, mouth])
    ctx.stroke()
  }
}

const SMALLEST_COURT = 14

function paintCourtLines(hw: number, hh: number, slant: Slant) {
  if (Math.min(hw, hh) < SMALLEST_COURT) return
  const ctx = drawing.currentContext
  const key = Math.min(0.3 * hw, 0.85 * hh)
  const half = Math.min(0.52 * hh, 0.5 * hw)
  ctx.strokeStyle = court.lines
  ctx.lineWidth = 1.6
  middleLines(ctx, hw, hh, slant)
  for (const end of [-1, 1]) {
    const line = end * (hw - 2)
    ctx.strokeStyle = court.lines
    ctx.lineWidth = 1.6
    traceBox(ctx, slant, line, -half, -end * key, 2 * half)
    ctx.stroke()
    traceCircle(ctx, ...slant(line - end * key, 0), 0.55 * half)
    ctx.stroke()
    ctx.fillStyle = court.paint
    traceBox(ctx, slant, end < 0 ? 1 - hw : hw - 3, -3.2, 2, 6.4)
    ctx.fill()
    ctx.strokeStyle = court.hoop
    ctx.lineWidth = 1.4
    traceCircle(ctx, ...slant(end * (hw - 5), 0), 2.4)
    ctx.stroke()
  }
}
