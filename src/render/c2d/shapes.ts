// Boxes and paths in the world.
import type { Box, FlatPoints } from '../../world/tileTypes.ts'
import type { Ctx } from './drawing.ts'

export { flatBounds as boundsOfPoints } from '../../world/tileFormat.ts'

/** Whether two boxes overlap or touch. */
export function boxesOverlap(a: Box, b: Box, margin: number): boolean {
  return !(a.x1 + margin < b.x0 || a.x0 - margin > b.x1 || a.y1 + margin < b.y0 || a.y0 - margin > b.y1)
}

export function pointInBox(x: number, y: number, box: Box, margin: number): boolean {
  return !(x < box.x0 - margin || x > box.x1 + margin || y < box.y0 - margin || y > box.y1 + margin)
}

export const grownBox = ({ x0, y0, x1, y1 }: Box, by: number): Box => ({ x0: x0 - by, y0: y0 - by, x1: x1 + by, y1: y1 + by })

/** Makes the context's path a circle. */
export function traceCircle(ctx: Ctx, x: number, y: number, r: number) {
  ctx.beginPath()
  ctx.arc(x, y, r, 0, 2 * Math.PI)
}

export function fillDisc(ctx: Ctx, x: number, y: number, r: number) {
  traceCircle(ctx, x, y, r)
  ctx.fill()
}

export function strokePath(ctx: Ctx, path: Path2D, ink: string, width: number) {
  ctx.strokeStyle = ink
  ctx.lineWidth = width
  ctx.stroke(path)
}

function addRing(path: Path2D, pts: FlatPoints, closed: boolean) {
  path.moveTo(pts[0], pts[1])
  for (let i = 2; i < pts.length; i += 2) path.lineTo(pts[i], pts[i + 1])
  if (closed) path.closePath()
}

export function polylinePath(pts: FlatPoints, closed = false): Path2D {
  const path = new Path2D()
  addRing(path, pts, closed)
  return path
}

/** One path for all rings. Rings of fewer than three points are left out. */
export function multiPolygonPath(rings: readonly (FlatPoints | null | undefined)[]): Path2D {
  const path = new Path2D()
  for (const ring of rings) if (ring && ring.length >= 6) addRing(path, ring, true)
  return path
}

export interface Frame {
  cx: number
  cy: number
  ang: number
  hw: number
  hh: number
}

interface Framed extends Partial<Box>, Partial<Frame> {
  footprint?: FlatPoints
  poly?: FlatPoints
  _pframe?: Frame
}

/** The turned rectangle into which the drawing of a lot or landmark is fitted. */
export function parcelFrame(thing: Framed): Frame {
  return (thing._pframe ??= measureFrame(thing))
}

function measureFrame({ x0 = 0, y0 = 0, x1 = 0, y1 = 0, ang = 0, cx = (x0 + x1) / 2, cy = (y0 + y1) / 2, ...thing }: Framed): Frame {
  if (thing.hw !== undefined) return { cx, cy, ang, hw: thing.hw, hh: thing.hh ?? 0 }
  const pts = thing.footprint ?? thing.poly
  if (!pts) return { cx, cy, ang, hw: (x1 - x0) / 2, hh: (y1 - y0) / 2 }
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  let hw = 0
  let hh = 0
  for (let i = 0; i < pts.length; i += 2) {
    const dx = pts[i] - cx
    const dy = pts[i + 1] - cy
    hw = Math.max(hw, Math.abs(dx * c + dy * s))
    hh = Math.max(hh, Math.abs(dy * c - dx * s))
  }
  return { cx, cy, ang, hw, hh }
}

const SIDES = [
  { axis: 0, edge: 'x0', keep: 1 },
  { axis: 0, edge: 'x1', keep: -1 },
  { axis: 1, edge: 'y0', keep: 1 },
  { axis: 1, edge: 'y1', keep: -1 },
] as const

/** The part of a polygon inside the box. Separate pieces stay joined by lines along the box's edge, which don't show. */
export function cutToBox(pts: FlatPoints, box: Box): FlatPoints {
  let ring = pts
  for (const { axis, edge, keep } of SIDES) {
    const cut: FlatPoints = []
    const limit = box[edge]
    for (let i = 0, j = ring.length - 2; i < ring.length; j = i, i += 2) {
      const from = (ring[j + axis] - limit) * keep
      const to = (ring[i + axis] - limit) * keep
      if (from >= 0 !== to >= 0) {
        const share = from / (from - to)
        cut.push(ring[j] + (ring[i] - ring[j]) * share, ring[j + 1] + (ring[i + 1] - ring[j + 1]) * share)
      }
      if (to >= 0) cut.push(ring[i], ring[i + 1])
    }
    ring = cut
  }
  return ring
}
