// Draws the green strips between an avenue's carriageways. Two that run side by side are the kerbs of one broad strip.
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { Box, FlatPoints, Median } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, polylinePath, strokePath } from '../shapes.ts'

type Drawn<Line> = Line & { _aabb?: Box; _path?: Path2D }

export interface MedianPair {
  a: Median
  b: Median
  /** The distance between the two medians, in px. */
  sep: number
  /** The width of each median. */
  w: number
  /** The line in the middle between the two. */
  centre: FlatPoints
}

interface MedianPairs {
  pairs: MedianPair[]
  singles: Median[]
}

/** A tile, or the medians of several tiles without copies. */
export interface MedianGround {
  medians: readonly Median[]
  _medPairs?: MedianPairs
}

const FARTHEST_PX = 26
const NEAREST_PX = 2
/** The most px by which the gap between two medians of a pair may vary. */
const SLACK_PX = 8

/** The mean distance of two medians that run side by side, measured in five places; undefined for others. */
export function medianPairGap(a: Median, b: Median): number | undefined {
  const last = a.pts.length / 2 - 1
  if (last < 2 || b.pts.length < 6) return undefined
  const gaps = [0, 1, 2, 3, 4].map((k) => {
    const i = 2 * Math.round((k / 4) * last)
    return nearestOnPolyline(b.pts, a.pts[i], a.pts[i + 1]).d
  })
  const widest = Math.max(...gaps)
  const narrowest = Math.min(...gaps)
  if (widest > FARTHEST_PX || narrowest < NEAREST_PX || widest - narrowest > SLACK_PX) return undefined
  return gaps.reduce((sum, gap) => sum + gap) / gaps.length
}

export function medianMidline(a: Median, b: Median): FlatPoints {
  const midline: FlatPoints = []
  for (let i = 0; i < a.pts.length; i += 2) {
    const { x, y } = nearestOnPolyline(b.pts, a.pts[i], a.pts[i + 1])
    midline.push((a.pts[i] + x) / 2, (a.pts[i + 1] + y) / 2)
  }
  return midline
}

export function pairMedians(ground: MedianGround): MedianPairs {
  return (ground._medPairs ??= findPairs(ground.medians))
}

function findPairs(medians: readonly Median[]): MedianPairs {
  const found: MedianPairs = { pairs: [], singles: [] }
  const paired = new Set<Median>()
  for (const [i, a] of medians.entries()) {
    if (paired.has(a)) continue
    let sep: number | undefined
    const b = medians.slice(i + 1).find((other) => {
      if (paired.has(other) || !boxesOverlap(boxOf(a), boxOf(other), FARTHEST_PX)) return false
      sep = medianPairGap(a, other)
      return sep !== undefined
    })
    if (b) {
      paired.add(b)
      found.pairs.push({ a, b, sep: sep!, w: a.w, centre: medianMidline(a, b) })
    } else found.singles.push(a)
  }
  return found
}

const boxOf = (median: Drawn<Median>) => (median._aabb ??= boundsOfPoints(median.pts))
const pathOf = (median: Drawn<Median>) => (median._path ??= polylinePath(median.pts))

export function paintMedians(ground: MedianGround, view: ViewRect) {
  const ctx = drawing.currentContext
  const { soil, grass } = materials.median
  const { pairs, singles } = pairMedians(ground)
  const shown = singles.filter((median) => boxesOverlap(boxOf(median), view, median.w + 6))
  ctx.lineJoin = ctx.lineCap = 'round'
  for (const median of shown) strokePath(ctx, pathOf(median), soil, median.w + 3)
  for (const median of shown) strokePath(ctx, pathOf(median), grass, median.w)
  for (const pair of pairs) paintMedianPair(pair, view)
  ctx.lineCap = 'butt'
}

export function paintMedianPair(pair: MedianPair, view: ViewRect) {
  const { a, b, sep, w } = pair
  const strip: Drawn<MedianPair> = pair
  const width = sep + w
  if (!boxesOverlap((strip._aabb ??= boundsOfPoints(pair.centre)), view, width + 6)) return
  const ctx = drawing.currentContext
  const { soil, grass, rail } = materials.median
  const path = (strip._path ??= polylinePath(pair.centre))
  strokePath(ctx, path, soil, width + 3)
  strokePath(ctx, path, grass, width)
  for (const kerb of [a, b]) strokePath(ctx, pathOf(kerb), rail, 2)
}
