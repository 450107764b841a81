// Draws the grounds of the open lots: parks, gardens, church and school yards, boulevards and pitches.
import { world } from '../../../world/current.ts'
import { yardKindOf } from '../../../world/lots.ts'
import type { Parcel, Stadium } from '../../../world/manifestTypes.ts'
import type { FlatPoints } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { lotsIn } from '../lotsIn.ts'
import { materials, PARCEL_FILL } from '../palettes.ts'
import { boxesOverlap, type Frame, multiPolygonPath, parcelFrame, polylinePath, strokePath } from '../shapes.ts'
import { isCourt, longFrame, paintField } from './sportFields.ts'

type Plot = Parcel & { _path?: Path2D; _frame?: Frame }
type Ground = Stadium & { _acera?: Path2D; _pitch?: Path2D; _ring?: Path2D; _frame?: Frame }

const { field, parcel: inks, stone } = materials.streets

/** The width of the stroke around a lot's ground. Half of it lies outside, so that there is no gap to the sidewalk. */
const GROWN_PX = 8

/** Draws the grounds under the sidewalks, which cover their edges. Yards come first, since they reach a little under other lots. */
export function paintParcels(view: ViewRect) {
  const plots = lotsIn(view, GROWN_PX).filter(({ whole, built }) => !whole && !built)
  paintPlots(plots.filter(yardKindOf))
  paintPlots(plots.filter((plot) => !yardKindOf(plot)))
}

/** All grounds are drawn before all kerbs, or a ground would cover its neighbour's kerb. */
function paintPlots(plots: readonly Plot[]) {
  const ctx = drawing.currentContext
  ctx.lineJoin = 'miter'
  for (const plot of plots) {
    const { polys, poly } = plot
    const path = (plot._path ??= polys?.length ? multiPolygonPath(polys) : polylinePath(poly, true))
    const ground = groundOf(plot)
    if (!polys?.length) strokePath(ctx, path, ground, GROWN_PX)
    ctx.fillStyle = ground
    ctx.fill(path, 'evenodd')
  }
  for (const plot of plots) {
    const path = plot._path!
    if (isPlayground(plot)) paintField(path, longFrame(plot), plot.sport)
    else if (plot.use === 'boulevard') paintStonePavers(path, plot)
    else strokePath(ctx, path, plot.kerbColor || inks.kerb, 2)
  }
}

const isPlayground = ({ use }: Plot) => use === 'plaza' || use === 'stadium'

const groundOf = (plot: Plot) =>
  isPlayground(plot) && isCourt(plot.sport) ? field.court : plot.groundColor || (PARCEL_FILL[plot.use] ?? inks.fallback)

/** Draws the stadiums' blocks, over the sidewalks but under all kerbs. */
export function paintStadiumCuadras(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const stadium of world.STADIUMS as Ground[]) {
    const { footprint, outline, aceras, aceraColor, sport } = stadium
    if (!footprint || !boxesOverlap(stadium, view, BLOCK_PX)) continue
    if (outline && aceras !== false) {
      ctx.fillStyle = aceraColor || materials.street.acera
      ctx.fill((stadium._acera ??= polylinePath(outline, true)), 'evenodd')
    }
    stadium._pitch ??= polylinePath(footprint, true)
    strokePath(ctx, (stadium._ring ??= edgesOf(footprint)), field.stadiumRing, GROWN_PX)
    ctx.lineJoin = 'miter'
    paintField(stadium._pitch, longFrame(stadium), sport)
  }
}

/** The edges of the pitch as separate lines that end before the corners, where they would show between two stands. */
function edgesOf(pts: FlatPoints): Path2D {
  const path = new Path2D()
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
    const dx = pts[i] - pts[j]
    const dy = pts[i + 1] - pts[j + 1]
    const short = 2 / (Math.hypot(dx, dy) || 1)
    path.moveTo(pts[j] + dx * short, pts[j + 1] + dy * short)
    path.lineTo(pts[i] - dx * short, pts[i + 1] - dy * short)
  }
  return path
}

/** Px by which a stadium's block may reach beyond the box of its pitch. */
const BLOCK_PX = 40

const PAVER_PX = 11

/** Draws paving stones along the boulevard, each row shifted by half a stone. */
export function paintStonePavers(path: Path2D, parcel: Plot) {
  const ctx = drawing.currentContext
  const { cx, cy, ang, hw, hh } = parcelFrame(parcel)
  const reach = Math.hypot(hw, hh) + 2 * PAVER_PX
  ctx.save()
  ctx.clip(path, 'evenodd')
  ctx.translate(cx, cy)
  ctx.rotate(ang)
  ctx.strokeStyle = stone.joint
  ctx.lineWidth = 1
  ctx.beginPath()
  for (let y = -reach, course = 0; y <= reach; y += PAVER_PX, course++) {
    ctx.moveTo(-reach, y)
    ctx.lineTo(reach, y)
    for (let x = -reach + (course % 2) * PAVER_PX; x <= reach; x += 2 * PAVER_PX) {
      ctx.moveTo(x, y)
      ctx.lineTo(x, y + PAVER_PX)
    }
  }
  ctx.stroke()
  ctx.restore()
  strokePath(ctx, path, stone.kerb, 2)
}
