// Draws stadiums: the stands around the pitch, four light towers and the name. The pitch belongs to the ground.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import type { Landmark, StadiumStands } from '../../../world/manifestTypes.ts'
import type { FlatPoints } from '../../../world/tileTypes.ts'
import { drawing } from '../drawing.ts'
import { drawAreaLabel } from '../labels.ts'
import { paintStadiumTowers } from '../lamps.ts'
import { shadowForHeight, sunShadowRgba } from '../shadows.ts'
import { boundsOfPoints } from '../shapes.ts'
import { drawGreenSpace } from './greens.ts'

const { stadium } = assetCatalogue.scenes

type StandsConfig = typeof stadium.stands
type StandsPalette = StandsConfig['palette']

const isArea = (pts: FlatPoints | undefined): pts is FlatPoints => !!pts && pts.length >= 6

export function drawStadium(landmark: Landmark) {
  const { x, y, name, footprint, w = 156, h = 122 } = landmark
  const { pillFg, pillBg } = stadium.palette
  const label = ({ x0, y0, x1, y1 }: { x0: number; y0: number; x1: number; y1: number }, text: string) =>
    drawAreaLabel(drawing.currentContext, x0, y0, x1, y1, text, pillFg, pillBg)
  if (!isArea(footprint)) {
    drawGreenSpace(landmark, w, h, { pitch: true })
    label({ x0: x - w / 2, y0: y - h / 2, x1: x + w / 2, y1: y + h / 2 }, 'ESTADIO')
    return
  }
  drawStands(landmark, stadium.stands)
  paintStadiumTowers(landmark, stadium.towers)
  label(boundsOfPoints(footprint), (name || 'Estadio').toUpperCase())
}

export function drawStands(landmark: Landmark, config: StandsConfig) {
  const stands = landmark.stands as StadiumStands | undefined
  if (!stands) return
  const palette = { ...config.palette, ...stands.palette }
  for (const quad of standQuads(landmark, config)) drawStand(quad, config, palette)
}

export function standQuads({ stands, footprint }: Pick<Landmark, 'stands' | 'footprint'>, config: StandsConfig): FlatPoints[] {
  const { quads, sides, side } = (stands ?? {}) as Partial<StadiumStands>
  if (quads?.length) return quads.filter(({ length }) => length === 8)
  if (!isArea(footprint)) return []
  return (sides ?? (side ? [side] : [])).map((name) => standQuad(footprint, name, config))
}

const towards: Record<string, (x: number, y: number) => number> = {
  west: (x) => -x,
  east: (x) => x,
  north: (_, y) => -y,
  south: (_, y) => y,
}

/** The footprint's edge that lies farthest to the side, and the direction that leads out of the pitch there. */
export function standEdge(footprint: FlatPoints, side: string) {
  const score = Object.hasOwn(towards, side) ? towards[side] : towards.west
  const n = footprint.length
  let cx = 0
  let cy = 0
  for (let i = 0; i < n; i += 2) {
    cx += footprint[i] / (n / 2)
    cy += footprint[i + 1] / (n / 2)
  }
  let from = 0
  let best = Number.NEGATIVE_INFINITY
  for (let i = 0; i < n; i += 2) {
    const value = score((footprint[i] + footprint[(i + 2) % n]) / 2, (footprint[i + 1] + footprint[(i + 3) % n]) / 2)
    if (value > best) {
      best = value
      from = i
    }
  }
  const a = [footprint[from], footprint[from + 1]] as const
  const b = [footprint[(from + 2) % n], footprint[(from + 3) % n]] as const
  const mid = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2] as const
  const length = Math.hypot(b[0] - a[0], b[1] - a[1])
  const nx = (b[1] - a[1]) / (length || 1)
  const ny = (a[0] - b[0]) / (length || 1)
  const out = (mid[0] - cx) * nx + (mid[1] - cy) * ny >= 0 ? 1 : -1
  return { a, b, mid, normal: [nx * out, ny * out] as const, length }
}

/** The corners of a stand: its front edge, then its back edge the other way round. */
export function standQuad(footprint: FlatPoints, side: string, { depth, rake }: Pick<StandsConfig, 'depth' | 'rake'>): FlatPoints {
  const { a, b, normal, length } = standEdge(footprint, side)
  const inset = rake * depth
  const ux = ((b[0] - a[0]) / (length || 1)) * inset
  const uy = ((b[1] - a[1]) / (length || 1)) * inset
  const [dx, dy] = [normal[0] * depth, normal[1] * depth]
  return [...a, ...b, b[0] - ux + dx, b[1] - uy + dy, a[0] + ux + dx, a[1] + uy + dy]
}

export function drawStand(quad: FlatPoints, { heightM, tiers, roofFrom }: StandsConfig, palette: StandsPalette) {
  const ctx = drawing.currentContext
  const [ax, ay, bx, by, b1x, b1y, a1x, a1y] = quad
  /** The ends of a row of seats. `f` is 0 at the front and 1 at the back. */
  const row = (f: number) => [ax + f * (a1x - ax), ay + f * (a1y - ay), bx + f * (b1x - bx), by + f * (b1y - by)]
  const trace = (from: number, to: number) => {
    const [px, py, qx, qy] = row(from)
    const [p1x, p1y, q1x, q1y] = row(to)
    ctx.beginPath()
    ctx.moveTo(px, py)
    ctx.lineTo(qx, qy)
    ctx.lineTo(q1x, q1y)
    ctx.lineTo(p1x, p1y)
    ctx.closePath()
  }
  const strokeRow = (f: number, ink: string, width: number) => {
    const [px, py, qx, qy] = row(f)
    ctx.strokeStyle = ink
    ctx.lineWidth = width
    ctx.beginPath()
    ctx.moveTo(px, py)
    ctx.lineTo(qx, qy)
    ctx.stroke()
  }

  // The shadow always falls northward: across the pitch it would hide the game.
  const { dx, dy, alpha } = shadowForHeight(heightM)
  ctx.save()
  ctx.translate(dx, -Math.abs(dy))
  trace(0, 1)
  ctx.fillStyle = sunShadowRgba(alpha, 0.22)
  ctx.fill()
  ctx.restore()
  trace(0, 1)
  ctx.fillStyle = palette.tierA
  ctx.fill()
  trace(roofFrom, 1)
  ctx.fillStyle = palette.tierB
  ctx.fill()
  ctx.save()
  trace(0, 1)
  ctx.clip()
  for (let k = 1; k <= tiers; k++) strokeRow(k / (tiers + 1), palette.row, 1)
  ctx.restore()
  const depth = (Math.hypot(a1x - ax, a1y - ay) + Math.hypot(b1x - bx, b1y - by)) / 2
  strokeRow(1, palette.structure, Math.max(2, 0.14 * depth))
  strokeRow(0, palette.rail, 1.2)
}
