// Pitches and courts, with the markings that their size allows.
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

type Plot = Parameters<typeof parcelFrame>[0] & { _frame?: Frame }

/**
 * A plot's frame with the long side along x. It lies around the outline, whatever is said to be the plot's middle, or
 * one goal would stand outside.
 */
export function longFrame(plot: Plot): Frame {
  if (!plot._frame) {
    const frame = frameAround(plot.footprint ?? plot.poly, parcelFrame(plot))
    const { hw, hh, ang } = frame
    plot._frame = hh > hw ? { ...frame, ang: ang + Math.PI / 2, hw: hh, hh: hw } : frame
  }
  return plot._frame
}

function frameAround(pts: FlatPoints | undefined, frame: Frame): Frame {
  if (!pts?.length) return frame
  const { ang } = frame
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  const { x0, y0, x1, y1 } = boundsOfPoints(pts.map((value, i) => (i % 2 ? value * c - pts[i - 1] * s : value * c + pts[i + 1] * s)))
  const x = (x0 + x1) / 2
  const y = (y0 + y1) / 2
  return { cx: x * c - y * s, cy: y * c + x * s, ang, hw: (x1 - x0) / 2, hh: (y1 - y0) / 2 }
}

const STRIPE_PX = 7
const SMALLEST_MARKED = 22
const FULL_SIZE = { hw: 80, hh: 55 }

export function paintField(path: Path2D, { cx, cy, ang, hw, hh }: Frame, sport: string | undefined) {
  const ctx = drawing.currentContext
  const hard = isCourt(sport)
  const small = Math.min(hw, hh)
  ctx.save()
  ctx.clip(path, 'evenodd')
  ctx.fillStyle = hard ? field.court : field.grass
  ctx.fill(path, 'evenodd')
  ctx.translate(cx, cy)
  ctx.rotate(ang)
  if (hard) paintCourtLines(hw, hh)
  else {
    ctx.fillStyle = field.mow
    for (let y = -hh; y < hh; y += 2 * STRIPE_PX) ctx.fillRect(-hw, y, 2 * hw, STRIPE_PX)
    if (small >= SMALLEST_MARKED) paintPitchLines(ctx, hw, hh)
  }
  ctx.restore()
  strokePath(ctx, path, hard ? field.lines : mark, 2)
}

function middleLines(ctx: Ctx, hw: number, hh: number) {
  ctx.beginPath()
  ctx.moveTo(0, -hh)
  ctx.lineTo(0, hh)
  ctx.stroke()
  traceCircle(ctx, 0, 0, 0.26 * Math.min(hw, hh))
  ctx.stroke()
}

function paintPitchLines(ctx: Ctx, hw: number, hh: number) {
  const margin = Math.max(6, 0.1 * Math.min(hw, hh))
  ctx.strokeStyle = mark
  ctx.lineWidth = 2
  middleLines(ctx, hw, hh)
  paintGoals(hw, hh)
  if (hw < FULL_SIZE.hw || hh < FULL_SIZE.hh) return
  ctx.strokeStyle = ctx.fillStyle = mark
  ctx.lineWidth = 2
  fillDisc(ctx, 0, 0, 1.6)
  const depth = Math.min(0.28 * hw, 0.9 * hh)
  const half = Math.max(12, Math.min(hh - margin - 4, 0.6 * hh))
  for (const end of [-1, 1]) {
    const line = end * (hw - margin)
    ctx.strokeRect(line, -half, -end * depth, 2 * half)
    ctx.strokeRect(line, -0.45 * half, -end * 0.38 * depth, 0.9 * half)
    fillDisc(ctx, line - end * 0.72 * depth, 0, 1.6)
  }
}

export function paintGoals(halfLength: number, halfWidth: number) {
  const ctx = drawing.currentContext
  const mouth = clamp(0.24 * halfWidth, 5, 18)
  const depth = clamp(0.42 * mouth, 3, 8)
  ctx.strokeStyle = field.goals
  ctx.lineWidth = clamp(0.035 * halfWidth, 1.4, 2.4)
  ctx.lineJoin = 'miter'
  for (const end of [-1, 1]) {
    const line = end * halfLength
    ctx.beginPath()
    ctx.moveTo(line, -mouth)
    ctx.lineTo(line - end * depth, -mouth)
    ctx.lineTo(line - end * depth, mouth)
    ctx.lineTo(line, mouth)
    ctx.stroke()
  }
}

const SMALLEST_COURT = 14

export function paintCourtLines(hw: number, hh: number) {
  if (Math.min(hw, hh) < SMALLEST_COURT) return
  const ctx = drawing.currentContext
  const key = Math.min(0.3 * hw, 0.85 * hh)
  const half = Math.min(0.52 * hh, 0.5 * hw)
  ctx.strokeStyle = court.lines
  ctx.lineWidth = 1.6
  middleLines(ctx, hw, hh)
  for (const end of [-1, 1]) {
    const line = end * (hw - 2)
    ctx.strokeStyle = court.lines
    ctx.lineWidth = 1.6
    ctx.strokeRect(line, -half, -end * key, 2 * half)
    traceCircle(ctx, line - end * key, 0, 0.55 * half)
    ctx.stroke()
    ctx.fillStyle = court.paint
    ctx.fillRect(end < 0 ? 1 - hw : hw - 3, -3.2, 2, 6.4)
    ctx.strokeStyle = court.hoop
    ctx.lineWidth = 1.4
    traceCircle(ctx, end * (hw - 5), 0, 2.4)
    ctx.stroke()
  }
}
