// The railway: ballast, sleepers and two rails.
import type { Box, Rail } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, pointInBox, polylinePath, strokePath } from '../shapes.ts'

type Track = Rail & { aabb?: Box; _path?: Path2D; _steel?: Path2D }

const { ballast, ties, steel } = materials.streets.rails

const SLEEPER_GAP_PX = 7
const HALF_SLEEPER_PX = 5
const HALF_GAUGE_PX = 3.2

export function paintRails(rails: readonly Track[], view: ViewRect) {
  const ctx = drawing.currentContext
  ctx.lineJoin = ctx.lineCap = 'round'
  for (const rail of rails) {
    if (!boxesOverlap((rail.aabb ??= boundsOfPoints(rail.pts)), view, 12)) continue
    strokePath(ctx, (rail._path ??= polylinePath(rail.pts)), ballast, 9)
    paintSleepers(rail, view)
    strokePath(ctx, (rail._steel ??= steelPath(rail)), steel, 1.4)
  }
  ctx.lineCap = 'butt'
}

function paintSleepers({ pts }: Rail, view: ViewRect) {
  const ctx = drawing.currentContext
  ctx.strokeStyle = ties
  ctx.lineWidth = 1.6
  ctx.beginPath()
  for (let i = 2; i < pts.length; i += 2) {
    const dx = pts[i] - pts[i - 2]
    const dy = pts[i + 1] - pts[i - 1]
    const length = Math.hypot(dx, dy)
    if (length < 0.001) continue
    const acrossX = (-dy / length) * HALF_SLEEPER_PX
    const acrossY = (dx / length) * HALF_SLEEPER_PX
    for (let at = 0; at <= length; at += SLEEPER_GAP_PX) {
      const x = pts[i - 2] + (dx / length) * at
      const y = pts[i - 1] + (dy / length) * at
      if (!pointInBox(x, y, view, 8)) continue
      ctx.moveTo(x - acrossX, y - acrossY)
      ctx.lineTo(x + acrossX, y + acrossY)
    }
  }
  ctx.stroke()
}

function steelPath({ pts }: Rail) {
  const path = new Path2D()
  for (const side of [-HALF_GAUGE_PX, HALF_GAUGE_PX]) {
    for (let i = 0; i < pts.length; i += 2) {
      // The last point takes the direction in which the track arrives.
      const from = Math.min(i, pts.length - 4)
      const dx = pts[from + 2] - pts[from]
      const dy = pts[from + 3] - pts[from + 1]
      const length = Math.hypot(dx, dy) || 1
      const x = pts[i] - (dy / length) * side
      const y = pts[i + 1] + (dx / length) * side
      if (i) path.lineTo(x, y)
      else path.moveTo(x, y)
    }
  }
  return path
}
