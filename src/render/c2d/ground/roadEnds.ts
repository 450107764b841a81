// The ends of streets: some end in the open and are round, some go on as other streets, some end at the side of another street.
import { lineEnds } from '../../../world/lineEnds.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'
import { pointInBox } from '../shapes.ts'
import { type StreetEnd, shareCorner, traceCorner } from './streetCorners.ts'
import { isBridge, isDirt } from './streetKinds.ts'

/** The piece that has to be added to a street's square end. */
export interface RoadEnd extends StreetEnd {
  /** If streets meet end to end: the one whose right kerb continues this street's left kerb. */
  next?: StreetEnd
  /** If the two streets look different: the one whose surface fills the piece between them. */
  owner?: TileRoad
  /** The street in whose side this one ends. */
  through?: TileRoad
  /** The px that its left and its right edge have to be extended by, to reach into the other street. */
  missing?: readonly [left: number, right: number]
}

/** Streets whose ends are within this many px of each other go on as one another. */
const MEETING_PX = 3

/** Ends that are farther apart have to point at each other: the cosine between them has to be less than this. */
const FACING = 0.4

/** Whether one street goes on as the other, even if their ends don't lie on the same spot. */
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
    // A dirt road that reaches a place where asphalt goes on as asphalt ends there, and the reverse.
    const stops = !alike.length && around.some(goesOnAlike)
    const meeting = alike.length ? alike : stops ? [] : around
    // If this street goes on, it can't end in the side of a street that itself ends here.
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
    // This street lies beneath all streets that go on here.
    if (mouth && stops) for (const next of around) found.push({ ...mouth, through: next.road })
    else if (mouth) found.push(mouth)
    else if (!meeting.length) found.push(end)
  }
  return found
}

/** Whether two side streets meet in the middle of a third one. They end there, since a bend would show beyond its far kerb. */
const coversBend = (through: TileRoad, { road, x, y }: StreetEnd, next: StreetEnd) =>
  through.w >= Math.max(road.w, next.road.w) && nearestOnPolyline(through.pts, x, y).d < MEETING_PX

/** The sine of the angle below which two streets count as running side by side. */
const LEAST_SLANT = 0.2
const LONGEST_MOUTH_PX = 60
/** Px added to each edge, since a street that bends at its mouth would leave a gap at one corner. */
const BEND_PX = 5
/** Ends within this many px of another street's kerb are joined to it: a round end so near would look wrong. */
const KERB_PX = 12

/** The end at the side of another street, if there is one whose kerb is at most `far` px away. */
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
    // The other street's own end isn't its side.
    if (d > through.w / 2 && lineEnds(pts).some((last) => Math.hypot(last.x - foot.x, last.y - foot.y) < half)) continue
    const dx = pts[i + 2] - pts[i]
    const dy = pts[i + 3] - pts[i + 1]
    const length = Math.hypot(dx, dy) || 1
    const across = (dx * uy - dy * ux) / length
    const slant = Math.abs(across)
    // The distance by which the end lies beyond the other street's middle line.
    const beyond = (((dx * (y - foot.y) - dy * (x - foot.x)) / length) * across) / (slant || 1)
    if (d > through.w / 2 && (beyond > 0 || slant < LEAST_SLANT)) continue
    /** The distance from the street's middle to its corners, measured across the other street. */
    const aside = ((dx * ux + dy * uy) / length) * half * Math.sign(across)
    const missingAt = (corner: number) => {
      const short = corner - beyond - through.w / 2
      return short > -BEND_PX ? Math.min(LONGEST_MOUTH_PX, (Math.max(0, short) + BEND_PX) / slant) : 0
    }
    nearest = d - through.w / 2
    best = { ...end, through, missing: [missingAt(aside), missingAt(-aside)] }
    // Beside a street with the same direction, a round end leads over into its kerb. A very short street needs none.
    if (slant < LEAST_SLANT) best.missing = road.len < road.w ? [0, 0] : undefined
  }
  return best
}

/**
 * Adds the piece at a street's end to the current path. It reaches `wider` px beyond the carriageway, and `seam` px over the
 * street's square end.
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
