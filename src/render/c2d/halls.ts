// Draws halls: stores, workshops and factories. A house's front grows with the house, and would be far too large for them. So a
// hall has walls along the southern sides of its outline, as high as its shadow suggests, and the rest is roof.
import { structures } from '../../assets/structures.ts'
import { PX_PER_M } from '../../world/scale.ts'
import type { Box, FlatPoints } from '../../world/tileTypes.ts'
import { addCoats, type Coat } from './coats.ts'
import type { Vars } from './parts/formula.ts'
import { boundsOfPoints, cutToBox } from './shapes.ts'

/** Larger buildings are halls, not houses. */
const HOUSE_M2 = 600

export const isHall = ({ x0, y0, x1, y1 }: Box) => (x1 - x0) * (y1 - y0) > HOUSE_M2 * PX_PER_M ** 2

/** The outline clockwise on the map, whichever way round it's given. */
function clockwise(pts: FlatPoints): FlatPoints {
  let area = 0
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) area += pts[j] * pts[i + 1] - pts[i] * pts[j + 1]
  return area < 0 ? pts.map((_, at) => pts[pts.length - 2 - at + 2 * (at % 2)]) : pts
}

const turn = (pts: FlatPoints, angle: number): FlatPoints => {
  const [c, s] = [Math.cos(angle), Math.sin(angle)]
  return pts.map((_, at) => (at % 2 ? pts[at - 1] * s + pts[at] * c : pts[at] * c - pts[at + 1] * s))
}

/** Slants a polygon: points to the right of `left` move down by `slope` px for each px. */
const shear = (pts: FlatPoints, left: number, slope: number): FlatPoints =>
  pts.map((value, at) => (at % 2 ? value + (pts[at - 1] - left) * slope : value))

/** The direction of the ridge, which runs along the longest side, from west to east. */
function ridgeAngle(pts: FlatPoints): number {
  let longest = 0
  let angle = 0
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
    const [dx, dy] = [pts[i] - pts[j], pts[i + 1] - pts[j + 1]]
    const length = Math.hypot(dx, dy)
    if (length > longest) [longest, angle] = [length, Math.atan(dy / dx)]
  }
  return angle
}

function addRoof(coats: Coat[], pts: FlatPoints, wallPx: number, inks: Vars) {
  const angle = ridgeAngle(pts)
  const level = turn(pts, -angle)
  const { x0, y0, x1, y1 } = boundsOfPoints(level)
  const [w, h] = [x1 - x0, y1 - y0]
  const [aside, below] = [wallPx * Math.sin(angle), wallPx * Math.cos(angle)]
  const seen = { seenX: Math.max(0, -aside), seenW: w - Math.abs(aside), seenH: h - below }
  addCoats(coats, structures.hallRoof, { ...inks, ...seen, w, h }, (x, y, width, height) =>
    turn(cutToBox(level, { x0: x0 + x, y0: y0 + y, x1: x0 + x + width, y1: y0 + y + height }), angle),
  )
}

function addWalls(coats: Coat[], pts: FlatPoints, wallPx: number, inks: Vars) {
  for (let i = 0, j = pts.length - 2; i < pts.length; j = i, i += 2) {
    const [left, foot] = [pts[i], pts[i + 1]]
    const w = pts[j] - left
    // On a clockwise outline the southern sides lead from east to west.
    if (w < 1) continue
    const slope = (pts[j + 1] - foot) / w
    const upright = shear(pts, left, -slope)
    const top = foot - wallPx
    addCoats(coats, structures.hallWall, { ...inks, w, h: wallPx, isAside: slope < -0.3 }, (x, y, width, height) =>
      shear(cutToBox(upright, { x0: left + x, y0: top + y, x1: left + x + width, y1: top + y + height }), left, slope),
    )
  }
}

export function hallCoats(outline: FlatPoints, wallPx: number, inks: Vars): Coat[] {
  const pts = clockwise(outline)
  const coats: Coat[] = []
  addRoof(coats, pts, wallPx, inks)
  addWalls(coats, pts, wallPx, inks)
  return coats
}
