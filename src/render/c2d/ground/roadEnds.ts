// How streets end: in the open with a round end, where others go on, or at the side of a street that runs on.
import { lineEnds } from '../../../world/lineEnds.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { pointInBox } from '../shapes.ts'
import { type StreetEnd, shareCorner, traceCorner } from './streetCorners.ts'
import { isBridge, isDirt } from './streetKinds.ts'

/** What a street's square end lacks. */
export interface RoadEnd extends StreetEnd {
  /** Where streets meet: the one whose right kerb this one's left kerb leads into. */
  next?: StreetEnd
  /** If the two look different, what lies between them looks like this one, and the other ends in a straight line. */
  owner?: TileRoad
  /** The street in whose side this one ends. */
  through?: TileRoad
  /** How far its left and its right edge have to go on to end in the other street. */
  missing?: readonly [left: number, right: number]
}

/** Streets whose ends are this close are one way. */
const MEETING_PX = 3

/** If they lie farther apart, they have to point at each other: the most that the cosine between them may be. */
const FACING = 0.4

/** Whether the way goes on from one end to the other, though they may not lie on the same spot. */
function goOn(a: StreetEnd, b: StreetEnd) {
  const gap = Math.hypot(a.x - b.x, a.y - b.y)
  if (a.road === b.road || gap > Math.min(a.road.w, b.road.w) / 2) return false
  return gap < MEETING_PX || a.ux * b.ux + a.uy * b.uy < FACING
}

const isAlike = (a: TileRoad, b: TileRoad) => isDirt(a) === isDirt(b)

function ownerOfBend(a: TileRoad, b: TileRoad): TileRoad | undefined {
  if (isBridge(a) !== isBridge(b)) return isBridge(a) ? b : a
  if (isDirt(a) !== isDirt(b)) return isDirt(a) ? a : b
}

export function roadEnds(roads: readonly TileRoad[]): RoadEnd[] {
  const found: RoadEnd[] = []
  const ends: StreetEnd[] = roads.flatMap((road) => lineEnds(road.pts).map((end) => ({ ...end, road })))
  const meetingAt = (end: StreetEnd) => ends.filter((other) => goOn(end, other))
  const goesOnAlike = (end: StreetEnd) => meetingAt(end).some((other) => isAlike(end.road, other.road))
  for (const end of ends) {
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
    for (const next of meeting) {
      if (!shareCorner(end, next, [end, ...meeting]) || (mouth && coversBend(mouth.through!, end, next))) continue
      found.push({ ...end, next, owner: ownerOfBend(road, next.road) })
    }
    // It lies beneath all that go on.
    if (mouth && stops) for (const next of around) found.push({ ...mouth, through: next.road })
    else if (mouth) found.push(mouth)
    else if (!meeting.length) found.push(end)
  }
  return found
}

/** Two side streets that meet in the middle of a third one end there; the outside of a bend would look out of its far kerb. */
const coversBend = (through: TileRoad, { road, x, y }: StreetEnd, next: StreetEnd) =>
  through.w >= Math.max(road.w, next.road.w) && nearestOnPolyline(through.pts, x, y).d < MEETING_PX

/** Below this slant, as a sine, two streets run side by side. */
const LEAST_SLANT = 0.2
const LONGEST_MOUTH_PX = 60
/** A street that bends at the mouth draws back from one of its corners by so much. */
const BEND_PX = 5
/** A round end that comes this near to a street would look as if it leaned on it. */
const KERB_PX = 12

/** The street in whose side this one ends, if it lies no more than `far` px beyond its kerb. */
function mouthOf(end: StreetEnd, roads: readonly TileRoad[], far: number): RoadEnd | undefined {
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
    best = { ...end, through, missing: [missingAt(aside), missingAt(-aside)] }
    // Beside a street that runs the same way a round end, as in the open, leads over into its kerb. A stump needs none.
    if (slant < LEAST_SLANT) best.missing = road.len < road.w ? [0, 0] : undefined
  }
  return best
}

/**
 * Adds what the end lacks to the path that is being made, for a coat that reaches `wider` px beyond the carriageway.
 * `seam` px of it lie over the street's square end.
 */
export function traceRoadEnd(ctx: Ctx, end: RoadEnd, wider: number, seam: number) {
  const { road, x, y, ux, uy, next, owner, missing } = end
  const half = road.w / 2 + wider
  if (next) traceCorner(ctx, end, next, owner, wider, seam)
  else if (missing === undefined) {
    const ang = Math.atan2(uy, ux)
    ctx.moveTo(x + uy * half - ux * seam, y - ux * half - uy * seam)
    ctx.arc(x, y, half, ang - Math.PI / 2, ang + Math.PI / 2)
    ctx.lineTo(x - uy * half - ux * seam, y + ux * half - uy * seam)
  } else if (missing[0] || missing[1]) {
    const [left, right] = missing
    ctx.moveTo(x + uy * half - ux * seam, y - ux * half - uy * seam)
    ctx.lineTo(x + uy * half + ux * left, y - ux * half + uy * left)
    ctx.lineTo(x - uy * half + ux * right, y + ux * half + uy * right)
    ctx.lineTo(x - uy * half - ux * seam, y + ux * half - uy * seam)
  }
}
