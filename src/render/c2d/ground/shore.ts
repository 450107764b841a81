// Draws the edge between beaches and the sea: wet sand, a line of foam, and the wash, which runs up and back with tide and swell.
import { clamp01 } from '../../../basics/clamp.ts'
import { state } from '../../../game/state.ts'
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'
import type { Box, FlatPoints } from '../../../world/tileTypes.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { blendWeatherPalette } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap } from '../shapes.ts'
import { currentSwell, seaIntensity, seaPalette } from './seaPalette.ts'
import { strokeWith } from './swell.ts'
import { isDrawnAsLand, landWaterPaths, type Outline, pathsAround } from './waterBodies.ts'

/** A part of a beach's edge with the sea on one side. */
interface ShoreRun {
  pts: FlatPoints
  /** For every point the direction toward the sea. */
  nrm: FlatPoints
  aabb: Box
  /** The indices in `pts` between which the run may be in view. */
  from: number
  to: number
}

interface BeachShore {
  runs: ShoreRun[]
  /** For each edge the side on which the sea lies, 1 or -1. 0 means no sea, undefined that the ground isn't loaded yet. */
  sides: (number | undefined)[]
  /** The world's `changes` when the sides were last looked up; infinite once all are known. */
  changes: number
}

/** The ground on both sides of an edge is looked up this many px away from it. */
const PROBE_PX = 11

const shores = new WeakMap<Outline, BeachShore>()

export function shoreRuns(beach: Outline): BeachShore {
  let shore = shores.get(beach)
  if (!shore) {
    shore = { runs: [], sides: new Array(beach.pts.length / 2).fill(undefined), changes: -1 }
    shores.set(beach, shore)
  }
  if (shore.changes !== world.changes && shore.changes !== Infinity) {
    const { pts } = beach
    const sides = shore.sides.map((side, i) => side ?? seaSide(pts, 2 * i))
    if (sides.some((side, i) => side !== shore!.sides[i])) {
      shore.runs = runsAlong(pts, sides)
      for (const run of shore.runs) joinNeighbours(run)
    }
    shore.sides = sides
    shore.changes = sides.includes(undefined) ? world.changes : Infinity
  }
  return shore
}

const isSea = (x: number, y: number) => world.surfaceAt(x, y) === Surface.WATER && !isDrawnAsLand(x, y)

function seaSide(pts: FlatPoints, i: number): number | undefined {
  const j = (i + 2) % pts.length
  const dx = pts[j] - pts[i]
  const dy = pts[j + 1] - pts[i + 1]
  const length = Math.hypot(dx, dy)
  if (length < 1) return 0
  const x = (pts[i] + pts[j]) / 2
  const y = (pts[i + 1] + pts[j + 1]) / 2
  const nx = (-dy / length) * PROBE_PX
  const ny = (dx / length) * PROBE_PX
  if (!world.groundKnown(x + nx, y + ny) || !world.groundKnown(x - nx, y - ny)) return undefined
  const left = isSea(x + nx, y + ny)
  const right = isSea(x - nx, y - ny)
  return Number(left) - Number(right)
}

function runsAlong(pts: FlatPoints, sides: readonly (number | undefined)[]): ShoreRun[] {
  const edges = sides.length
  const runs: ShoreRun[] = []
  const start = Math.max(
    0,
    sides.findIndex((side) => !side),
  )
  let run: ShoreRun | undefined
  for (let n = 0; n < edges; n++) {
    const edge = (start + n) % edges
    const side = sides[edge]
    if (!side) {
      run = undefined
      continue
    }
    const i = 2 * edge
    const j = (i + 2) % pts.length
    const length = Math.hypot(pts[j] - pts[i], pts[j + 1] - pts[i + 1])
    const nx = (side * (pts[i + 1] - pts[j + 1])) / length
    const ny = (side * (pts[j] - pts[i])) / length
    if (!run) {
      run = { pts: [pts[i], pts[i + 1]], nrm: [nx, ny], aabb: { x0: 0, y0: 0, x1: 0, y1: 0 }, from: 0, to: 0 }
      runs.push(run)
    } else {
      turnToward(run.nrm, run.nrm.length - 2, nx, ny)
    }
    run.pts.push(pts[j], pts[j + 1])
    run.nrm.push(nx, ny)
  }
  for (const found of runs) found.aabb = boundsOfPoints(found.pts)
  return runs
}

/** Turns a direction halfway toward another one. */
function turnToward(nrm: FlatPoints, i: number, nx: number, ny: number) {
  const x = nrm[i] + nx
  const y = nrm[i + 1] + ny
  const size = Math.hypot(x, y) || 1
  nrm[i] = x / size
  nrm[i + 1] = y / size
}

/** Gives beaches that touch the same direction at their common corner, so that the surf goes on evenly. */
function joinNeighbours({ pts, nrm }: ShoreRun) {
  for (const beach of landWaterPaths().beach) {
    for (const other of shores.get(beach)?.runs ?? []) {
      if (other.pts === pts) continue
      for (const i of [0, pts.length - 2]) {
        for (const j of [0, other.pts.length - 2]) {
          if (pts[i] !== other.pts[j] || pts[i + 1] !== other.pts[j + 1]) continue
          turnToward(nrm, i, other.nrm[j], other.nrm[j + 1])
          other.nrm[j] = nrm[i]
          other.nrm[j + 1] = nrm[i + 1]
        }
      }
    }
  }
}

const SURF_PX = 60

function findShown(run: ShoreRun, view: ViewRect) {
  const { pts } = run
  run.from = pts.length
  run.to = 0
  for (let i = 2; i < pts.length; i += 2) {
    if (Math.max(pts[i], pts[i - 2]) < view.x0 - SURF_PX || Math.min(pts[i], pts[i - 2]) > view.x1 + SURF_PX) continue
    if (Math.max(pts[i + 1], pts[i - 1]) < view.y0 - SURF_PX || Math.min(pts[i + 1], pts[i - 1]) > view.y1 + SURF_PX) continue
    run.from = Math.min(run.from, i - 2)
    run.to = i
  }
}

/** The runs of all beaches that are in view. */
const shown: ShoreRun[] = []

/** Draws a line along the runs in view from number `first` on, moved `offset` px toward the sea, or up the beach if negative. */
function strokeRuns(ctx: Ctx, first: number, offset: number, ink: string, alpha: number, width: number) {
  ctx.beginPath()
  for (let n = first; n < shown.length; n++) {
    const { pts, nrm, from, to } = shown[n]
    for (let i = from; i <= to; i += 2) {
      const x = pts[i] + nrm[i] * offset
      const y = pts[i + 1] + nrm[i + 1] * offset
      if (i === from) ctx.moveTo(x, y)
      else ctx.lineTo(x, y)
    }
  }
  strokeWith(ctx, ink, alpha, width)
}

const smooth = (u: number) => u * u * (3 - 2 * u)

/** How far the wash has run up, 0 to 1. In each turn it runs up for three tenths of the time, and back for the rest. */
function swashCurve(x: number): number {
  const turn = x - Math.floor(x)
  return turn < 0.3 ? smooth(turn / 0.3) : 1 - smooth((turn - 0.3) / 0.7)
}

const shoreTide = () => (Number.isFinite(state.tide) ? clamp01(state.tide) : 0.5)

export function paintShoreBreak(view: ViewRect, t: number) {
  const ctx = drawing.currentContext
  const { wet, cap } = seaPalette()
  const { waterTop } = blendWeatherPalette()
  const { run: period } = currentSwell()
  const storm = state.weather === 'storm' ? seaIntensity() : 0
  const tide = shoreTide()
  const waterline = -(tide - 0.5) * 26
  const reach = 9 + 8 * storm
  const wetWidth = 5 + 17 * (1 - tide) + 4 * storm

  const wash = swashCurve(t / period)
  const foam = swashCurve(t / period + 0.52)
  const front = waterline - reach * wash
  const washWidth = 4 + 5 * wash + 5 * storm
  // The sand between the beach's edge and the front of the wash is under water.
  const flooded = Math.max(0, -front)

  ctx.save()
  ctx.lineCap = ctx.lineJoin = 'round'
  const { beach } = landWaterPaths()
  const near = pathsAround(view).beach
  shown.length = 0
  for (let i = 0; i < beach.length; i++) {
    if (!boxesOverlap(beach[i].aabb, view, 40)) continue
    const first = shown.length
    for (const run of shoreRuns(beach[i]).runs) {
      if (!boxesOverlap(run.aabb, view, SURF_PX)) continue
      findShown(run, view)
      shown.push(run)
    }
    if (shown.length === first) continue
    ctx.save()
    ctx.clip(near[i].path)
    strokeRuns(ctx, first, -(wetWidth + flooded) / 2, wet, 0.42, wetWidth + flooded)
    if (flooded) strokeRuns(ctx, first, -flooded / 2, waterTop, 0.7, flooded)
    ctx.restore()
  }
  if (shown.length) {
    strokeRuns(ctx, 0, waterline + 11 + 12 * storm - 5 * foam, cap, (0.1 + 0.16 * foam) * (0.6 + storm), 2 + 2 * foam + 3 * storm)
    strokeRuns(ctx, 0, front + washWidth / 2, cap, 0.2 + 0.26 * wash + 0.12 * storm, washWidth)
    strokeRuns(ctx, 0, front, cap, 0.22 + 0.44 * wash, 1.2 + 1.1 * wash)
  }
  ctx.restore()
}
