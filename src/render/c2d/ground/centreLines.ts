// The dashes along a street's middle, which stop short of its ends and of every street that crosses it.
import { world } from '../../../world/current.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { Median, TileRecord, TileRoad } from '../../../world/tileTypes.ts'
import { lineKey, pointAlongRoad } from '../../../world/townLines.ts'
import { boxesOverlap, pointInBox } from '../shapes.ts'
import { centreLines } from './streets.ts'

/** No dashes within `c` of the length `s` along the road. */
interface Cut {
  s: number
  c: number
}

type CutRoad = TileRoad & { _cutList?: Cut[]; _dash?: Path2D | null; _dashCuts?: number; _dashChanges?: number }
type CutTile = TileRecord & { _copies?: Map<string, CutRoad> }

/** How far beyond the end of a segment a crossing still counts, as a share of the segment. */
const OVERSHOOT = 0.02
const SIDEWALK_PX = 12

/** Finds where the tile's roads cross, once per tile. */
export function roadCrossingCuts(tile: CutTile): Map<string, CutRoad> {
  if (tile._copies) return tile._copies
  const roads: CutRoad[] = tile.roads
  for (const road of roads) road._cutList ??= []
  for (let i = 0; i < roads.length; i++) {
    for (let j = i + 1; j < roads.length; j++) {
      if (boxesOverlap(roads[i].aabb, roads[j].aabb, (roads[i].w + roads[j].w) / 2)) cutWhereTheyCross(roads[i], roads[j])
    }
  }
  for (const road of roads) for (const median of tile.medians) cutUnderMedian(road, median)
  tile._copies = new Map(roads.map((road) => [lineKey(road), road]))
  return tile._copies
}

/** Nor does a dash look out from under a planted strip. */
function cutUnderMedian({ pts, cum, w, aabb, _cutList }: CutRoad, median: Median) {
  let from = Infinity
  let to = -Infinity
  for (let i = 0; i < median.pts.length; i += 2) {
    if (!pointInBox(median.pts[i], median.pts[i + 1], aabb, w / 2)) continue
    const foot = nearestOnPolyline(pts, median.pts[i], median.pts[i + 1])
    if (foot.d > w / 2) continue
    const s = cum[foot.i / 2] + Math.hypot(foot.x - pts[foot.i], foot.y - pts[foot.i + 1])
    from = Math.min(from, s)
    to = Math.max(to, s)
  }
  if (from < to) _cutList!.push({ s: (from + to) / 2, c: (to - from) / 2 + SHORTEST_PX })
}

function cutWhereTheyCross(a: CutRoad, b: CutRoad) {
  for (let i = 0; i < a.pts.length - 2; i += 2) {
    const [ax, ay, ax1, ay1] = [a.pts[i], a.pts[i + 1], a.pts[i + 2], a.pts[i + 3]]
    const adx = ax1 - ax
    const ady = ay1 - ay
    for (let j = 0; j < b.pts.length - 2; j += 2) {
      const bx = b.pts[j]
      const by = b.pts[j + 1]
      const bdx = b.pts[j + 2] - bx
      const bdy = b.pts[j + 3] - by
      const cross = adx * bdy - ady * bdx
      if (Math.abs(cross) < 1e-6) continue
      const u = ((bx - ax) * bdy - (by - ay) * bdx) / cross
      const v = ((bx - ax) * ady - (by - ay) * adx) / cross
      if (u < -OVERSHOOT || u > 1 + OVERSHOOT || v < -OVERSHOOT || v > 1 + OVERSHOOT) continue
      a._cutList!.push({ s: a.cum[i / 2] + u * Math.hypot(adx, ady), c: b.w / 2 + SIDEWALK_PX })
      b._cutList!.push({ s: b.cum[j / 2] + v * Math.hypot(bdx, bdy), c: a.w / 2 + SIDEWALK_PX })
    }
  }
}

/** A road lies whole in every tile that it touches, and each of them knows other crossings. */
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
    // The stump of a dash at the end would look like a stain.
    const rest = (end - from) % (dash + gap)
    const to = rest < dash / 2 ? end - rest : end
    const start = pointAlongRoad(road, from)
    const last = pointAlongRoad(road, to)
    path.moveTo(start.x, start.y)
    for (let i = 0; i < cum.length; i++) if (cum[i] > from && cum[i] < to) path.lineTo(pts[2 * i], pts[2 * i + 1])
    path.lineTo(last.x, last.y)
  }
  return empty ? null : path
}
