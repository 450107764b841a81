// Planted strips in the middle of avenues. Vehicles can pass them only at crossings.
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import type { FlatPoints, Median } from '../../../src/world/tileTypes.ts'
import type { AtlasRoad, MedianLine } from '../atlas/read.ts'
import { every, lineLength, walk } from './lines.ts'

export const MEDIAN_PX = 10
const SAMPLE_PX = 4
const GAP_PX = 44
/** A street within this many px of the strip meets the avenue there. */
const MEETS_PX = 30
/** A road that stays within ALONG_PX for ALONG_SAMPLES samples is the avenue itself. */
const ALONG_PX = 24
const ALONG_SAMPLES = 40

export interface MedianRun {
  median: Median
  plants: MedianLine['plants']
  id: string
}

export function cutMedians(lines: MedianLine[], roads: AtlasRoad[]): MedianRun[] {
  return lines.flatMap(({ id, plants, pts }) => {
    const steps = walk(pts, every(SAMPLE_PX, lineLength(pts)))
    const open = new Set<number>()
    for (const road of roads) {
      const distances = steps.map(({ x, y }) => nearestOnPolyline(road.pts, x, y).d)
      if (distances.filter((distance) => distance < ALONG_PX).length > ALONG_SAMPLES) continue
      const nearest = Math.min(...distances)
      if (nearest > MEETS_PX) continue
      const at = distances.indexOf(nearest)
      const gap = Math.round(GAP_PX / SAMPLE_PX)
      for (let i = at - gap + 1; i < at + gap; i++) open.add(i)
    }
    const runs: FlatPoints[] = [[]]
    for (const [i, { x, y }] of steps.entries()) {
      if (open.has(i)) runs.push([])
      else runs[runs.length - 1].push(Math.round(x * 10) / 10, Math.round(y * 10) / 10)
    }
    return runs.filter((run) => run.length > 4).map((run, i) => ({ id: `${id}-${i}`, plants, median: { pts: run, w: MEDIAN_PX } }))
  })
}
