// How streets end: in the open with a round end, as the next street in one bend, or at the side of a street that runs on.
import { type LineEnd, lineEnds } from '../../../world/lineEnds.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { pointInBox } from '../shapes.ts'
import { isBridge, isDirt } from './streetKinds.ts'

interface End extends LineEnd {
  road: TileRoad
}

/** What a street's square end lacks. */
export interface RoadEnd extends End {
  /** The end of the street that goes on from here. */
  next?: End
  /** If the two look different, the bend looks like this one, and the other ends in a straight line. */
  owner?: TileRoad
  /** Another street comes in from the outside of this bend. */
  faced?: boolean
  /** The street in whose side this one ends. */
  through?: TileRoad
  /** How far its left and its right edge have to go on to end in the other street. */
  missing?: readonly [left: number, right: number]
}

/** Streets whose ends are this close are one way. */
const MEETING_PX = 3

/** Sharper bends, as the cosine between the two ends, get a round outside. */
const SHARP = 0.4

/** Whether the way goes on from one end to the other, though they may not lie on the same spot. */
function goOn(a: End, b: End) {
  const gap = Math.hypot(a.x - b.x, a.y - b.y)
  if (a.road === b.road || gap > Math.min(a.road.w, b.road.w) / 2) return false
  return gap < MEETING_PX || a.ux * b.ux + a.uy * b.uy < SHARP
}

const isAlike = (a: TileRoad, b: TileRoad) => isDirt(a) === isDirt(b)

function ownerOfBend(a: TileRoad, b: TileRoad): TileRoad | undefined {
  if (isBridge(a) !== isBridge(b)) return isBridge(a) ? b : a
  if (isDirt(a) !== isDirt(b)) return isDirt(a) ? a : b
}

export function roadEnds(roads: readonly TileRoad[]): RoadEnd[] {
  const found: RoadEnd[] = []
  const ends: End[] = roads.flatMap((road) => lineEnds(road.pts).map((end) => ({ ...end, road })))
  const meetingAt = (end: End) => ends.filter((other) => goOn(end, other))
  const goesOnAlike = (end: End) => meetingAt(end).some((other) => isAlike(end.road, other.road))
  for (const [i, end] of ends.entries()) {
    const { road } = end
    const around = meetingAt(end)
    const alike = around.filter((other) => isAlike(road, other.road))
    // Dirt that comes to where asphalt goes on as asphalt only ends there.
    const stops = !alike.length && around.some(goesOnAlike)
    const meeting = alike.length ? alike : stops ? [] : around
    // Where the street goes on, one that only ends beside it is no side to end in.
    const endingHere = alike.length ? ends.filter(({ x, y }) => Math.hypot(x - end.x, y - end.y) < road.w / 2) : []
    const sides = roads.filter((other) => {
      if (other === road || (alike.length && !isAlike(road, other)) || endingHere.some((one) => one.road === other)) return false
      return stops || !around.some((next) => next.road === other)
    })
    const mouth = mouthOf(end, sides, meeting.length ? 0 : road.w / 2 + KERB_PX)
    // Each pair is one bend.
    for (const next of meeting) {
      if (ends.indexOf(next) > i || (mouth && coversBend(mouth.through!, end, next))) continue
      const faced = around.some((other) => other !== next && !isInside(end, next, other))
      found.push({ ...end, next, owner: ownerOfBend(end.road, next.road), faced })
    }
    // It lies beneath all that go on.
    if (mouth && stops) for (const next of around) found.push({ ...mouth, through: next.road })
    else if (mouth) found.push(mouth)
    else if (!meeting.length) found.push(end)
  }
  return found
}

const crossOf = (a: LineEnd, b: LineEnd) => a.ux * b.uy - a.uy * b.ux

/** Whether a third street comes in from the inside of the bend between two. */
function isInside(a: End, b: End, third: End) {
  const turn = Math.sign(crossOf(a, b))
  return crossOf(a, third) * turn >= 0 && crossOf(third, b) * turn >= 0
}

/** Two side streets that meet in the middle of a third one end there; the outside of a bend would look out of its far kerb. */
const coversBend = (through: TileRoad, { road, x, y }: End, next: End) =>
  through.w >= Math.max(road.w, next.road.w) && nearestOnPolyline(through.pts, x, y).d < MEETING_PX

/** Below this slant, as a sine, two streets run side by side. */
const LEAST_SLANT = 0.2
const LONGEST_MOUTH_PX = 60
/** A street that bends at the mouth draws back from one of its corners by so much. */
const BEND_PX = 5
/** A round end that comes this near to a street would look as if it leaned on it. */
const KERB_PX = 12

/** The street in whose side this one ends, if it lies no more than `far` px beyond its kerb. */
function mouthOf(end: End, roads: readonly TileRoad[], far: number): RoadEnd | undefined {
  const { road, x, y, ux, uy } = end
  const half = road.w / 2
  let best: RoadEnd | undefined
  let nearest = Infinity
  for (const through of roads) {
    const reach = through.w / 2 + far
    if (!pointInBox(x, y, through.aabb, reach)) continue
    const { pts } = through
    const foot = nearestOnPolyline(pts, x, y)
    const { d, i } = foot
    if (d > reach || d - through.w / 2 > nearest) continue
    // A street ends in another's side, never in its end.
    if (d > through.w / 2 && lineEnds(pts).some((last) => Math.hypot(last.x - foot.x, last.y - foot.y) < half)) continue
    const dx = pts[i + 2] - pts[i]
    const dy = pts[i + 3] - pts[i + 1]
    const length = Math.hypot(dx, dy) || 1
    const across = (dx * uy - dy * ux) / length
    const slant = Math.abs(across)
    // How far the end lies beyond the through street's middle.
    const beyond = (((dx * (y - foot.y) - dy * (x - foot.x)) / length) * across) / (slant || 1)
    if (d > through.w / 2 && (beyond > 0 || slant < LEAST_SLANT)) continue
    /** From the street's middle line to that of its corners, along the other street's normal. */
    const aside = ((dx * ux + dy * uy) / length) * half * Math.sign(across)
    const missingAt = (corner: number) => {
      const short = corner - beyond - through.w / 2
      return short > -BEND_PX ? Math.min(LONGEST_MOUTH_PX, (Math.max(0, short) + BEND_PX) / slant) : 0
    }
    nearest = d - through.w / 2
    best = { ...end, through, missing: [0, 0] }
    // Beside a street that runs the same way a round end, as in the open, leads over into its kerb. A stump needs none.
    if (slant < LEAST_SLANT) best.missing = road.len < road.w ? [0, 0] : undefined
    else best.missing = [missingAt(aside), missingAt(-aside)]
  }
  return best
}

/** Pieces reach this far under the square end, or a hair of the ground would show between the two. */
const SEAM_PX = 1

/** Adds what the end lacks to the path that is being made, for a coat that reaches `wider` px beyond the carriageway. */
export function traceRoadEnd(ctx: Ctx, end: RoadEnd, wider: number) {
  const { road, x, y, ux, uy, next, owner, missing } = end
  const half = road.w / 2 + wider
  if (next) {
    for (const side of [end, next]) traceStretch(ctx, side, Math.min(half, next.road.w / 2 + wider), [SEAM_PX, SEAM_PX])
    traceBend(ctx, end, next, wider)
    if (!owner || owner.w < Math.max(road.w, next.road.w)) traceTaper(ctx, end, next, wider)
  } else if (missing === undefined) {
    const ang = Math.atan2(uy, ux)
    ctx.moveTo(x + uy * half - ux * SEAM_PX, y - ux * half - uy * SEAM_PX)
    ctx.arc(x, y, half, ang - Math.PI / 2, ang + Math.PI / 2)
    ctx.lineTo(x - uy * half - ux * SEAM_PX, y + ux * half - uy * SEAM_PX)
  } else if (missing[0] || missing[1]) traceStretch(ctx, end, half, missing)
}

/** All pieces of a coat run the same way round, or one would cut a hole into another. */
function traceStretch(ctx: Ctx, { x, y, ux, uy }: End, half: number, [left, right]: readonly [number, number]) {
  ctx.moveTo(x + uy * half - ux * SEAM_PX, y - ux * half - uy * SEAM_PX)
  ctx.lineTo(x + uy * half + ux * left, y - ux * half + uy * left)
  ctx.lineTo(x - uy * half + ux * right, y + ux * half + uy * right)
  ctx.lineTo(x - uy * half - ux * SEAM_PX, y + ux * half - uy * SEAM_PX)
}

/** The outside of a bend between two square ends. Both edges run on into the curve, however wide the streets are, unless a street comes in there. */
function traceBend(ctx: Ctx, a: RoadEnd, b: End, wider: number) {
  const { x, y } = a
  if (a.ux * b.ux + a.uy * b.uy > SHARP) {
    const r = Math.min(a.road.w, b.road.w) / 2 + wider
    ctx.moveTo(x + r, y)
    ctx.arc(x, y, r, 0, 2 * Math.PI)
    return
  }
  const [from, to] = a.ux * b.uy < a.uy * b.ux ? [a, b] : [b, a]
  const turn = from.uy * to.ux - from.ux * to.uy
  const near = from.road.w / 2 + wider
  const far = to.road.w / 2 + wider
  const x0 = from.x + from.uy * near
  const y0 = from.y - from.ux * near
  const x1 = to.x - to.uy * far
  const y1 = to.y + to.ux * far
  ctx.moveTo(x, y)
  ctx.lineTo(x0 - from.ux * SEAM_PX, y0 - from.uy * SEAM_PX)
  ctx.lineTo(x0, y0)
  // The corner lies before both ends, or one street's edge would run back along the other.
  const fromHere = turn > LEAST_SLANT && !a.faced ? ((y1 - y0) * to.ux - (x1 - x0) * to.uy) / turn : 0
  const fromThere = ((y1 - y0) * from.ux - (x1 - x0) * from.uy) / turn
  if (fromHere > 0 && fromThere > 0) ctx.quadraticCurveTo(x0 + from.ux * fromHere, y0 + from.uy * fromHere, x1, y1)
  else ctx.lineTo(x1, y1)
  ctx.lineTo(x1 - to.ux * SEAM_PX, y1 - to.uy * SEAM_PX)
}

/** How far a narrower street takes to reach its width, for each px that either side is less. */
const TAPER = 3

/** Where a street goes on narrower, its kerbs run in rather than stop. */
function traceTaper(ctx: Ctx, a: End, b: End, wider: number) {
  if (a.road.w === b.road.w || a.ux * b.ux + a.uy * b.uy > -0.9) return
  const [wide, { road, x, y, ux, uy }] = a.road.w > b.road.w ? [a, b] : [b, a]
  const near = road.w / 2 + wider
  const far = wide.road.w / 2 + wider
  const length = TAPER * (far - near)
  for (const side of [-1, 1]) {
    const nx = -uy * side
    const ny = ux * side
    const corners = [
      [wide.x + wide.uy * side * far - wide.ux * SEAM_PX, wide.y - wide.ux * side * far - wide.uy * SEAM_PX],
      [x + nx * near - ux * length, y + ny * near - uy * length],
      [x + nx * (near - SEAM_PX) - ux * length, y + ny * (near - SEAM_PX) - uy * length],
      [x + nx * (near - SEAM_PX) + ux * SEAM_PX, y + ny * (near - SEAM_PX) + uy * SEAM_PX],
    ]
    if (side < 0) corners.reverse()
    ctx.moveTo(corners[0][0], corners[0][1])
    for (const [cx, cy] of corners) ctx.lineTo(cx, cy)
  }
}
