// The walls of closed districts and of the world: tape and cones on every way that leads into one. Signs at districts tell why.
import { oncePer } from '../../basics/oncePer.ts'
import { isWall } from '../../game/run/openGround.ts'
import { type Barrier, state } from '../../game/state.ts'
import { languageVersion, translate } from '../../i18n/text.ts'
import { world } from '../../world/current.ts'
import type { Box, TileRecord, TileRoad } from '../../world/tileTypes.ts'
import { townLines } from '../../world/townLines.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from './drawing.ts'
import { beginUpright } from './labels.ts'
import { materials } from './palettes.ts'
import { grownBox, pointInBox } from './shapes.ts'
import { tilesIn } from './tilesIn.ts'
import { streetsBeyond } from './worldEdge.ts'

interface BarrierCrossing {
  x: number
  y: number
  /** The width of the road. */
  w: number
  /** The direction of the road. */
  ang: number
}

interface BarrierSign {
  name: string
  reason: string
  accent: string
}

interface ShownBarrier {
  crossings: BarrierCrossing[]
  sign: BarrierSign
}

type Edge = [x0: number, y0: number, x1: number, y1: number]

const inks = materials.streets.barrier

/** Cones stand up to this many px beyond the tape. */
const CONE_REACH = 10

const isInView = ({ x, y, w }: BarrierCrossing, view: ViewRect) => pointInBox(x, y, view, w / 2 + CONE_REACH)

/** The nose of a vehicle is this many px beyond the world's edge when its middle has come as near to it as it can. */
const NOSE_PX = 12

const closedAtTheEdge = oncePer((roads: readonly TileRoad[]) =>
  barrierCrossings(sidesOf(grownBox({ x0: 0, y0: 0, x1: world.W, y1: world.H }, NOSE_PX)), streetsBeyond(roads)),
)

export function paintBarriers(view: ViewRect, _t: number, { zoom, viewportHeight }: CameraView) {
  const tiles = tilesIn(view)
  for (const crossing of closedAtTheEdge(townLines(tiles).roads)) {
    if (isInView(crossing, view)) paintBarrierTape(crossing)
  }
  if (!state.barriers.length) return
  const cx = (view.x0 + view.x1) / 2
  const cy = (view.y0 + view.y1) / 2
  // This reads the camera, not the view: a vehicle that hits the barrier shakes the view, and the sign would jump.
  const top = state.cam.y - (viewportHeight / 2 - CARDS_PX) / zoom
  const bottom = state.cam.y + viewportHeight / 2 / zoom
  for (const { crossings, sign } of shownBarriers(tiles)) {
    let nearest: BarrierCrossing | undefined
    let least = Infinity
    for (const crossing of crossings) {
      if (!isInView(crossing, view)) continue
      paintBarrierTape(crossing)
      const distance = (crossing.x - cx) ** 2 + Math.max(0, Math.abs(crossing.y - cy) - crossing.w / 2) ** 2
      if (distance >= least) continue
      least = distance
      nearest = crossing
    }
    if (nearest) paintBarrierSign(sign, nearest, top, bottom)
  }
}

let shown: { tiles: readonly TileRecord[]; barriers: Barrier[]; language: number; rows: ShownBarrier[] } | undefined

/** The barriers in view. The list is made anew when the ground in view, the run's barriers or the language have changed. */
function shownBarriers(tiles: readonly TileRecord[]): ShownBarrier[] {
  const { barriers } = state
  if (shown?.tiles !== tiles || shown.barriers !== barriers || shown.language !== languageVersion) {
    const { roads } = townLines(tiles)
    const rows = barriers.map((barrier) => ({
      crossings: barrier.mvp ? barrierCrossings(sidesOf(barrier), roads) : lineCrossings(barrier.x, tiles),
      sign: barrierSign(barrier),
    }))
    shown = { tiles, barriers, language: languageVersion, rows }
  }
  return shown.rows
}

function sidesOf({ x0, y0, x1, y1 }: Box): Edge[] {
  return [
    [x0, y0, x0, y1],
    [x1, y0, x1, y1],
    [x0, y0, x1, y0],
    [x0, y1, x1, y1],
  ]
}

function barrierCrossings(edges: Edge[], roads: readonly TileRoad[]): BarrierCrossing[] {
  const crossings: BarrierCrossing[] = []
  for (const edge of edges) {
    for (const { pts, w } of roads) {
      for (let i = 2; i < pts.length; i += 2) {
        const point = segmentIntersection([pts[i - 2], pts[i - 1], pts[i], pts[i + 1]], edge)
        if (!point) continue
        let crossing: BarrierCrossing = { ...point, w, ang: Math.atan2(pts[i + 1] - pts[i - 1], pts[i] - pts[i - 2]) }
        for (let n = crossings.length - 1; n >= 0; n--) {
          if (overlaps(crossings[n], crossing)) crossing = joined(crossing, crossings.splice(n, 1)[0])
        }
        crossings.push(crossing)
      }
    }
  }
  return crossings
}

/** The room for the cones at a tape's two ends. */
const CONES_ROOM = 12

/** Between two carriageways a median of up to this many px is taped over, or the sign at one of them would cover the other. */
const WIDEST_MEDIAN = 28

/**
 * The open ground on a district's line: streets, beaches, and streets that run along the line for a while. The tape stands where
 * vehicles are stopped.
 */
function lineCrossings(x: number, tiles: readonly TileRecord[]): BarrierCrossing[] {
  const stretches: [from: number, to: number][] = []
  for (const tile of tiles) {
    const end = tile.y + world.TILE_PX
    if (x < tile.x || x >= tile.x + world.TILE_PX) continue
    for (let y = tile.y, from = y; y <= end; y += world.CELL) {
      if (y < end && !isWall(x, y)) continue
      const last = stretches.at(-1)
      if (last && y > from && from - last[1] <= WIDEST_MEDIAN) last[1] = y
      else if (y - from > CONES_ROOM) stretches.push([from, y])
      from = y + world.CELL
    }
  }
  return stretches.map(([from, to]) => ({ x, y: (from + to) / 2, w: to - from - CONES_ROOM, ang: 0 }))
}

/** The least distance between two tapes. Nearer ones would have no room for their cones. */
const CONES_PX = 20
/** Whether one tape closes both roads: two pieces of a street that meet on the barrier, or two carriageways side by side. */
const overlaps = (a: BarrierCrossing, b: BarrierCrossing) => Math.hypot(a.x - b.x, a.y - b.y) < (a.w + b.w) / 2 + CONES_PX

function joined(a: BarrierCrossing, b: BarrierCrossing): BarrierCrossing {
  const across = (b.y - a.y) * Math.cos(a.ang) - (b.x - a.x) * Math.sin(a.ang)
  const from = Math.min(-a.w / 2, across - b.w / 2)
  const to = Math.max(a.w / 2, across + b.w / 2)
  const middle = (from + to) / 2
  return { x: a.x - Math.sin(a.ang) * middle, y: a.y + Math.cos(a.ang) * middle, w: to - from, ang: a.ang }
}

function segmentIntersection([x1, y1, x2, y2]: Edge, [x3, y3, x4, y4]: Edge): { x: number; y: number } | undefined {
  const across = (x2 - x1) * (y4 - y3) - (y2 - y1) * (x4 - x3)
  if (across === 0) return
  const t = ((x3 - x1) * (y4 - y3) - (y3 - y1) * (x4 - x3)) / across
  const u = ((x3 - x1) * (y2 - y1) - (y3 - y1) * (x2 - x1)) / across
  if (t >= 0 && t <= 1 && u >= 0 && u <= 1) return { x: x1 + t * (x2 - x1), y: y1 + t * (y2 - y1) }
}

function barrierSign(barrier: Barrier): BarrierSign {
  const district = world.DISTRICTS.find(({ id }) => id === barrier.district)
  return {
    name: district?.name ?? barrier.district.toUpperCase(),
    reason: barrier.mvp ? translate('sign.soon') : translate('sign.level', { n: barrier.requiredStage || '—' }),
    accent: district?.tone ?? inks.tapeA,
  }
}

const STRIPE_PX = 11

function paintBarrierTape({ x, y, w, ang }: BarrierCrossing) {
  const ctx = drawing.currentContext
  const half = w / 2 + 2
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(ang)
  for (let from = -half, dark = true; from < half; from += STRIPE_PX, dark = !dark) {
    ctx.fillStyle = dark ? inks.tapeB : inks.tapeA
    ctx.fillRect(-4, from, 8, Math.min(STRIPE_PX, half - from))
  }
  paintCone(ctx, half + 4, -3)
  paintCone(ctx, -half - 4, 3)
  ctx.restore()
}

function paintCone(ctx: Ctx, y: number, tip: number) {
  ctx.fillStyle = inks.cone
  ctx.beginPath()
  ctx.moveTo(-6, y - tip)
  ctx.lineTo(0, y + tip)
  ctx.lineTo(6, y - tip)
  ctx.closePath()
  ctx.fill()
  ctx.fillStyle = inks.trestle
  ctx.fillRect(-2, y - 0.7, 4, 1.4)
}

/** The height of the cards along the screen's upper edge, in CSS px. */
const CARDS_PX = 50

/** Paints the sign above the tape, or below it if it can't be read there. Beside a long tape it lies on it, just below `top`. */
function paintBarrierSign({ name, reason, accent }: BarrierSign, { x, y, w }: BarrierCrossing, top: number, bottom: number) {
  const ctx = drawing.currentContext
  const above = y - w / 2 - 26
  const below = y + w / 2 + 26
  const middle = above - 20 >= top ? above : below + 20 <= bottom ? below : top + 20
  const turned = beginUpright(ctx, x, middle)
  const cx = turned ? 0 : x
  const cy = turned ? 0 : middle
  ctx.fillStyle = inks.signBg
  ctx.fillRect(cx - 69, cy - 20, 138, 40)
  ctx.fillStyle = accent
  ctx.fillRect(cx - 69, cy - 20, 138, 4)
  ctx.textAlign = 'center'
  ctx.font = "bold 9px 'JetBrains Mono', monospace"
  ctx.fillStyle = inks.signTitle
  ctx.fillText(translate('sign.blocked'), cx, cy - 6)
  ctx.font = "bold 8px 'JetBrains Mono', monospace"
  ctx.fillStyle = inks.signText
  // Long names are squeezed into this width.
  ctx.fillText(name, cx, cy + 5, 130)
  ctx.fillStyle = accent
  ctx.fillText(reason, cx, cy + 15)
  if (turned) ctx.restore()
}
