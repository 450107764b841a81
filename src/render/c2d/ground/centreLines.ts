// The dashes along the middle of streets. They end before the street's ends and before every crossing. Where two carriageways
// join, only those of the greater street go on.
import { distanceAlong, pointAlong } from '../../../basics/route.ts'
import { world } from '../../../world/current.ts'
import { RoadClassRank } from '../../../world/enums.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { Median, TileRecord, TileRoad } from '../../../world/tileTypes.ts'
import { lineKey } from '../../../world/townLines.ts'
import { boundsOfPoints, boxesOverlap, pointInBox } from '../shapes.ts'
import { centreLines } from './streets.ts'

/** A gap in the dashes: `s` is the distance of its middle along the road, `c` half its length. */
interface Cut {
  s: number
  c: number
}

type CutRoad = TileRoad & { _cutList?: Cut[]; _dash?: Path2D | null; _dashCuts?: number; _dashChanges?: number }
type CutTile = TileRecord & { _copies?: Map<string, CutRoad> }

/** A crossing counts even if it lies a little beyond the end of a segment. This is a share of the segment's length. */
const OVERSHOOT = 0.02
const SIDEWALK_PX = 12
/** The sine of the least angle at which streets cross. At a smaller one they join or part. */
const MERGING = 0.5
/** Px by which segments and gaps are lengthened, or dashes would show in the wedge between two segments of a bend. */
const JOINT_PX = 8
/** The width of a railway, which also interrupts the dashes. */
const TRACK_PX = 14

/** Finds the gaps of the tile's roads, once per tile. */
export function roadCrossingCuts(tile: CutTile): Map<string, CutRoad> {
  if (tile._copies) return tile._copies
  const roads: CutRoad[] = tile.roads
  for (const road of roads) road._cutList ??= []
  for (let i = 0; i < roads.length; i++) {
    for (let j = i + 1; j < roads.length; j++) {
      if (!boxesOverlap(roads[i].aabb, roads[j].aabb, (roads[i].w + roads[j].w) / 2)) continue
      const [less, greater] = isGreater(roads[i], roads[j]) ? [roads[j], roads[i]] : [roads[i], roads[j]]
      cutWhereTheyCross(less, greater)
      if (centreLines[greater.cls] && centreLines[less.cls]) cutInsideOf(greater, less)
    }
  }
  for (const road of roads) for (const median of tile.medians) cutUnderMedian(road, median)
  for (const { pts } of tile.rails) {
    const track = { pts, w: TRACK_PX, aabb: boundsOfPoints(pts) }
    for (const road of roads) if (centreLines[road.cls] && boxesOverlap(road.aabb, track.aabb, 0)) cutInsideOf(track, road)
  }
  tile._copies = new Map(roads.map((road) => [lineKey(road), road]))
  return tile._copies
}

/** Adds a gap where a planted strip lies on the dashes: they would show at its edges. */
function cutUnderMedian({ pts, cum, w, aabb, _cutList }: CutRoad, median: Median) {
  let from = Infinity
  let to = -Infinity
  for (let i = 0; i < median.pts.length; i += 2) {
    if (!pointInBox(median.pts[i], median.pts[i + 1], aabb, w / 2)) continue
    const foot = nearestOnPolyline(pts, median.pts[i], median.pts[i + 1])
    if (foot.d > w / 2) continue
    const s = distanceAlong({ pts, cum }, foot)
    from = Math.min(from, s)
    to = Math.max(to, s)
  }
  if (from < to) _cutList!.push({ s: (from + to) / 2, c: (to - from) / 2 + SHORTEST_PX })
}

/** Whether `a` is the greater street. Every tile comes to the same answer, whatever the order of its roads. */
function isGreater(a: TileRoad, b: TileRoad) {
  const byRank = RoadClassRank[a.cls] - RoadClassRank[b.cls] || a.w - b.w || a.len - b.len
  return byRank > 0 || (!byRank && lineKey(a) > lineKey(b))
}

/** Narrows `shares` of a way to the part where a value, which goes from `at` to `at + change`, is between `least` and `most`. */
function narrow(shares: { from: number; to: number }, at: number, change: number, least: number, most: number) {
  const a = (least - at) / (change || 1e-9)
  const b = (most - at) / (change || 1e-9)
  shares.from = Math.max(shares.from, Math.min(a, b))
  shares.to = Math.min(shares.to, Math.max(a, b))
}

/** Adds gaps where the dashes would lie on a greater street's carriageway or on a railway. */
function cutInsideOf(greater: Pick<TileRoad, 'pts' | 'w' | 'aabb'>, { pts, cum, _cutList }: CutRoad) {
  const reach = greater.w / 2
  const { x0, y0, x1, y1 } = greater.aabb
  for (let i = 0; i < pts.length - 2; i += 2) {
    if (Math.max(pts[i], pts[i + 2]) < x0 - reach || Math.min(pts[i], pts[i + 2]) > x1 + reach) continue
    if (Math.max(pts[i + 1], pts[i + 3]) < y0 - reach || Math.min(pts[i + 1], pts[i + 3]) > y1 + reach) continue
    const dx = pts[i + 2] - pts[i]
    const dy = pts[i + 3] - pts[i + 1]
    const piece = cum[i / 2 + 1] - cum[i / 2]
    for (let j = 0; j < greater.pts.length - 2; j += 2) {
      const ahead = greater.pts[j + 2] - greater.pts[j]
      const down = greater.pts[j + 3] - greater.pts[j + 1]
      const length = Math.hypot(ahead, down) || 1
      const ux = ahead / length
      const uy = down / length
      const x = pts[i] - greater.pts[j]
      const y = pts[i + 1] - greater.pts[j + 1]
      const inside = { from: 0, to: 1 }
      narrow(inside, x * uy - y * ux, dx * uy - dy * ux, -reach, reach)
      narrow(inside, x * ux + y * uy, dx * ux + dy * uy, -JOINT_PX, length + JOINT_PX)
      const { from, to } = inside
      if (from < to) _cutList!.push({ s: cum[i / 2] + ((from + to) / 2) * piece, c: ((to - from) / 2) * piece + JOINT_PX })
    }
  }
}

function cutWhereTheyCross(less: CutRoad, greater: CutRoad) {
  for (let i = 0; i < less.pts.length - 2; i += 2) {
    const [ax, ay, ax1, ay1] = [less.pts[i], less.pts[i + 1], less.pts[i + 2], less.pts[i + 3]]
    const adx = ax1 - ax
    const ady = ay1 - ay
    for (let j = 0; j < greater.pts.length - 2; j += 2) {
      const bx = greater.pts[j]
      const by = greater.pts[j + 1]
      const bdx = greater.pts[j + 2] - bx
      const bdy = greater.pts[j + 3] - by
      const cross = adx * bdy - ady * bdx
      if (Math.abs(cross) < 1e-6) continue
      const u = ((bx - ax) * bdy - (by - ay) * bdx) / cross
      const v = ((bx - ax) * ady - (by - ay) * adx) / cross
      if (u < -OVERSHOOT || u > 1 + OVERSHOOT || v < -OVERSHOOT || v > 1 + OVERSHOOT) continue
      const lengthA = Math.hypot(adx, ady)
      const lengthB = Math.hypot(bdx, bdy)
      less._cutList!.push({ s: less.cum[i / 2] + u * lengthA, c: greater.w / 2 + SIDEWALK_PX })
      if (Math.abs(cross) < MERGING * lengthA * lengthB) continue
      greater._cutList!.push({ s: greater.cum[j / 2] + v * lengthB, c: less.w / 2 + SIDEWALK_PX })
    }
  }
}

/** Joins the gaps of a road's copies. Every tile that the road touches has a copy, and knows other crossings. */
function cutsOfAllCopies(road: CutRoad): Cut[] {
  const { x0, y0, x1, y1 } = road.aabb
  const key = lineKey(road)
  return world.visibleTiles(x0, y0, x1, y1).flatMap((tile) => roadCrossingCuts(tile).get(key)?._cutList ?? [])
}

export function roadDashPath(road: CutRoad): Path2D | null {
  if (road._dashChanges === world.changes) return road._dash!
  road._dashChanges = world.changes
  const cuts = cutsOfAllCopies(road)
  if (road._dash === undefined || road._dashCuts !== cuts.length) road._dash = dashPath(road, cuts)
  road._dashCuts = cuts.length
  return road._dash
}

const SHORTEST_PX = 14

function dashPath(road: TileRoad, cuts: Cut[]): Path2D | null {
  const { cls, pts, cum, len, w } = road
  const margin = Math.max(26, 0.8 * w)
  if (!cum.length || len <= 2 * margin + 8) return null
  let stretches = [[margin, len - margin]]
  for (const { s, c } of cuts) {
    stretches = stretches.flatMap(([from, to]) => {
      if (s + c <= from || s - c >= to) return [[from, to]]
      return [
        [from, s - c],
        [s + c, to],
      ].filter(([start, end]) => end > start)
    })
  }
  const [dash, gap] = centreLines[cls]?.pattern ?? [0, 1]
  const path = new Path2D()
  let empty = true
  for (const [from, end] of stretches) {
    if (end - from < SHORTEST_PX) continue
    empty = false
    // A short rest of a dash is left out, since it would look like a stain.
    const rest = (end - from) % (dash + gap)
    const to = rest < dash / 2 ? end - rest : end
    const start = pointAlong(road, from)
    const last = pointAlong(road, to)
    path.moveTo(start.x, start.y)
    for (let i = 0; i < cum.length; i++) if (cum[i] > from && cum[i] < to) path.lineTo(pts[2 * i], pts[2 * i + 1])
    path.lineTo(last.x, last.y)
  }
  return empty ? null : path
}
