// The corners between streets that meet at their ends, where the kerb of one leads over into the kerb of the next.
import type { LineEnd } from '../../../world/lineEnds.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import type { Ctx } from '../drawing.ts'

export interface StreetEnd extends LineEnd {
  road: TileRoad
}

/** The angle from one street clockwise to the other, in radians. */
const clockwise = (a: StreetEnd, b: StreetEnd) =>
  (Math.atan2(a.ux * b.uy - a.uy * b.ux, a.ux * b.ux + a.uy * b.uy) + 2 * Math.PI) % (2 * Math.PI)

function nearestBy(ends: readonly StreetEnd[], far: (end: StreetEnd) => number): StreetEnd | undefined {
  let nearest: StreetEnd | undefined
  for (const end of ends) if (!nearest || far(end) < far(nearest)) nearest = end
  return nearest
}

const [LEFT, RIGHT] = [1, -1]

/** A corner that shows by fewer px counts as covered. */
const HARDLY_PX = 2

/** Whether no other street covers this corner of a street's square end. */
function isOpen({ road, x, y, ux, uy }: StreetEnd, side: number, around: readonly StreetEnd[]) {
  const cornerX = x + (uy * side * road.w) / 2
  const cornerY = y - (ux * side * road.w) / 2
  return !around.some((other) => {
    const dx = cornerX - other.x
    const dy = cornerY - other.y
    const aside = Math.abs(dx * other.uy - dy * other.ux)
    return other.road !== road && dx * other.ux + dy * other.uy < 0 && aside < other.road.w / 2 + HARDLY_PX
  })
}

/** The street whose kerb continues from an open corner. Narrow streets that are covered by a wide one don't count. */
function facing(end: StreetEnd, side: number, around: readonly StreetEnd[]) {
  if (!isOpen(end, side, around)) return
  const far = (other: StreetEnd) => (side === LEFT ? clockwise(end, other) : clockwise(other, end))
  const beyond = around.filter((other) => other !== end && far(other) >= Math.PI / 2)
  const open = beyond.filter((other) => isOpen(other, -side, around))
  return nearestBy(open.length ? open : beyond, far)
}

/** Whether the left kerb of `a` leads over into the right kerb of `b`. `around` are all streets that meet there. */
export function shareCorner(a: StreetEnd, b: StreetEnd, around: readonly StreetEnd[]): boolean {
  const others = around.filter((other) => other !== a)
  return nearestBy(others, (other) => clockwise(a, other)) === b || facing(a, LEFT, around) === b || facing(b, RIGHT, around) === a
}

/** If a corner shows beside the next street, the kerb tapers over this many times the px by which it shows. */
const TAPER = 5
/** The longest handle of the curve round the outside of a bend, as a multiple of the street's half width. */
const LONGEST_HANDLE = 1.05

/**
 * Adds the corner between the left edge of `a` and the right edge of `b` to the path. It reaches `wider` px beyond the
 * carriageway, and `seam` px under the streets.
 */
export function traceCorner(ctx: Ctx, a: StreetEnd, b: StreetEnd, owner: TileRoad | undefined, wider: number, seam: number) {
  const halfA = a.road.w / 2 + wider
  const halfB = b.road.w / 2 + wider
  const ax = a.x + a.uy * halfA
  const ay = a.y - a.ux * halfA
  const bx = b.x - b.uy * halfB
  const by = b.y + b.ux * halfB
  const dx = bx - ax
  const dy = by - ay
  // The px by which each corner shows beyond the other street's edge.
  const outA = dx * b.uy - dy * b.ux
  const outB = dx * a.uy - dy * a.ux
  // The px by which each edge would have to be extended to meet the other.
  const turn = a.ux * b.uy - a.uy * b.ux
  const onA = outA / turn
  const onB = outB / turn
  const isBend = onA > 0 && onB > 0
  const taper = (out: number, ahead: number, on: number) =>
    isBend || out <= 0 ? 0 : Math.max(0, Math.min(TAPER * out - ahead, on < 0 ? -on : Infinity))
  const backA = owner === b.road ? 0 : taper(outB, dx * a.ux + dy * a.uy, onA)
  const backB = owner === a.road ? 0 : taper(outA, -dx * b.ux - dy * b.uy, onB)

  // The piece begins and ends beyond the streets' middles, under the pieces on their other sides.
  ctx.moveTo(a.x - (a.ux + a.uy) * seam, a.y - (a.uy - a.ux) * seam)
  ctx.lineTo(ax - a.ux * (backA + seam), ay - a.uy * (backA + seam))
  if (!backA) ctx.lineTo(ax, ay)
  if (isBend) {
    const handleA = Math.min((2 / 3) * onA, LONGEST_HANDLE * halfA)
    const handleB = Math.min((2 / 3) * onB, LONGEST_HANDLE * halfB)
    ctx.bezierCurveTo(ax + a.ux * handleA, ay + a.uy * handleA, bx + b.ux * handleB, by + b.uy * handleB, bx, by)
  } else if (!backB) ctx.lineTo(bx, by)
  ctx.lineTo(bx - b.ux * (backB + seam), by - b.uy * (backB + seam))
  ctx.lineTo(b.x - (b.ux - b.uy) * seam, b.y - (b.uy + b.ux) * seam)
}
