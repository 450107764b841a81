// Draws the railway: ballast, sleepers and two rails, and a bridge where it crosses water.
import { oncePer } from '../../../basics/oncePer.ts'
import { lengthsAlong } from '../../../basics/route.ts'
import { world } from '../../../world/current.ts'
import { type LineEnd, lineEnds } from '../../../world/lineEnds.ts'
import type { Box, FlatPoints, Rail } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, pointInBox, polylinePath, strokePath } from '../shapes.ts'

type Track = Rail & { aabb?: Box; _path?: Path2D; _steel?: Path2D }

const { ballast, ties, steel } = materials.streets.rails
const { kerbFace, cano } = materials.streets.roadway

const SLEEPER_GAP_PX = 7
const HALF_SLEEPER_PX = 5
const HALF_GAUGE_PX = 3.2

/** Shorter pieces of track are left out, since they lead nowhere. */
const SHORTEST_PX = 40
/** Two ends within this many px are joined at one point. */
const TOUCHING_PX = 25
/** Two ends that face each other are joined by a straight track if they are at most this many px apart. */
const WIDEST_GAP_PX = 200
/** The cosine of the greatest angle at which two ends still face each other. */
const FACING = 0.95

interface End extends LineEnd {
  pts: FlatPoints
  /** The index in `pts` of the end's point. */
  at: number
}

const endsOf = (pts: FlatPoints): End[] => lineEnds(pts).map((end, n) => ({ ...end, pts, at: n ? pts.length - 2 : 0 }))

/** Closes the gaps between the railways, whose records stop before some streets and before one another. */
export function wholeTracks(rails: readonly Rail[]): Track[] {
  const lines = rails.filter(({ pts }) => lengthsAlong(pts).at(-1)! > SHORTEST_PX).map(({ pts }) => [...pts])
  const ends = lines.flatMap(endsOf)
  const links: FlatPoints[] = []
  for (const a of ends) {
    const others = ends.filter(({ pts }) => pts !== a.pts)
    const gapTo = (b: End) => Math.hypot(b.x - a.x, b.y - a.y)
    const touching = others.find((b) => gapTo(b) < TOUCHING_PX)
    if (touching) {
      a.pts[a.at] = (a.x + touching.x) / 2
      a.pts[a.at + 1] = (a.y + touching.y) / 2
      continue
    }
    const facing = others.find((b) => {
      const gap = gapTo(b)
      const along = (end: End, sign: number) => (sign * (end.ux * (b.x - a.x) + end.uy * (b.y - a.y))) / gap
      return gap < WIDEST_GAP_PX && along(a, 1) > FACING && along(b, -1) > FACING
    })
    // The link may already have been made from the other end.
    if (facing && !links.some(([, , x, y]) => x === a.x && y === a.y)) links.push([a.x, a.y, facing.x, facing.y])
  }
  return [...lines, ...links].map((pts) => ({ pts }))
}

const tracksOf = oncePer(wholeTracks)

export function paintRails(rails: readonly Rail[], view: ViewRect) {
  const ctx = drawing.currentContext
  ctx.lineJoin = ctx.lineCap = 'round'
  const shown = tracksOf(rails).filter((rail) => boxesOverlap((rail.aabb ??= boundsOfPoints(rail.pts)), view, BRIDGE_PX))
  paintBridges(shown, view)
  for (const rail of shown) {
    // The ballast is translucent, and would be darker where two round ends overlap.
    ctx.lineCap = 'butt'
    strokePath(ctx, (rail._path ??= polylinePath(rail.pts)), ballast, 9)
    ctx.lineCap = 'round'
    paintSleepers(rail, view)
    strokePath(ctx, (rail._steel ??= steelPath(rail)), steel, 1.4)
  }
  ctx.lineCap = 'butt'
}

type Visit = (x: number, y: number, acrossX: number, acrossY: number, at: number) => void

/** Calls `visit` for each sleeper in view, with its place, the vector to one of its ends, and its distance along its segment. */
function eachSleeper({ pts }: Rail, view: ViewRect, visit: Visit) {
  // The distance is carried on from segment to segment, so that sleepers stay evenly spaced in bends.
  let at = 0
  for (let i = 2; i < pts.length; i += 2) {
    const dx = pts[i] - pts[i - 2]
    const dy = pts[i + 1] - pts[i - 1]
    const length = Math.hypot(dx, dy)
    if (length < 0.001) continue
    const acrossX = (-dy / length) * HALF_SLEEPER_PX
    const acrossY = (dx / length) * HALF_SLEEPER_PX
    for (; at <= length; at += SLEEPER_GAP_PX) {
      const x = pts[i - 2] + (dx / length) * at
      const y = pts[i - 1] + (dy / length) * at
      if (pointInBox(x, y, view, BRIDGE_PX / 2)) visit(x, y, acrossX, acrossY, at)
    }
    at -= length
  }
}

function paintSleepers(rail: Rail, view: ViewRect) {
  const ctx = drawing.currentContext
  ctx.strokeStyle = ties
  ctx.lineWidth = 1.6
  ctx.beginPath()
  eachSleeper(rail, view, (x, y, acrossX, acrossY) => {
    ctx.moveTo(x - acrossX, y - acrossY)
    ctx.lineTo(x + acrossX, y + acrossY)
  })
  ctx.stroke()
}

const BRIDGE_PX = 18
const TO_LAST = SLEEPER_GAP_PX / HALF_SLEEPER_PX

/** Draws a deck under all sleepers that lie over water. */
function paintBridges(tracks: readonly Rail[], view: ViewRect) {
  const deck = new Path2D()
  let isBridge = false
  for (const rail of tracks) {
    eachSleeper(rail, view, (x, y, acrossX, acrossY, at) => {
      if (!at || !world.inWater(x, y)) return
      isBridge = true
      deck.moveTo(x - acrossY * TO_LAST, y + acrossX * TO_LAST)
      deck.lineTo(x, y)
    })
  }
  if (!isBridge) return
  strokePath(drawing.currentContext, deck, kerbFace, BRIDGE_PX)
  strokePath(drawing.currentContext, deck, cano, BRIDGE_PX - 4)
}

function steelPath({ pts }: Rail) {
  const path = new Path2D()
  for (const side of [-HALF_GAUGE_PX, HALF_GAUGE_PX]) {
    for (let i = 0; i < pts.length; i += 2) {
      // The last point has no segment of its own, and takes the direction of the one before.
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
