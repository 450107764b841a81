// Proves that every landmark has a drawing and every dish a stall, and that no stall stands in a street.

import { landmarks as drawings } from '../../src/assets/landmarks.ts'
import { parcels } from '../../src/assets/parcels.ts'
import { products } from '../../src/assets/products.ts'
import { nearestOnPolyline } from '../../src/world/nearestOnPolyline.ts'
import type { BuiltWorld } from '../build/output.ts'
import { stallOf } from '../build/town/kiosks.ts'

/** The game has its own painters for these types. */
const PAINTED = ['lighthouse', 'stadium', 'park']
/** The dish of the plain stall, which needs no stall of its own. */
const TOWN_DISH = 'copaluz'

export function* drawingFaults({ atlas: { roads }, manifest }: BuiltWorld) {
  const built = new Set((manifest.parcels ?? []).flatMap(({ lm, use }) => (lm && parcels.uses[use]?.drawsBuilding ? [lm] : [])))
  for (const { id, type } of manifest.landmarks) {
    if (![id, type].some((key) => Object.hasOwn(drawings, key)) && !PAINTED.includes(type) && !built.has(id))
      yield `the landmark "${id}" has no drawing, neither of its own nor as a "${type}"`
  }
  for (const dish of Object.keys(products))
    if (dish !== TOWN_DISH && !Object.hasOwn(drawings, `kiosk:${dish}`)) yield `there is no stall for the dish "${dish}"`

  for (const kiosk of manifest.landmarks.filter(({ type }) => type === 'kiosk')) {
    const stall = stallOf(kiosk)
    const corners = [0, 2, 4, 6].map((at) => [stall[at], stall[at + 1]])
    for (const { id, pts, w } of roads) {
      if (corners.some(([x, y]) => nearestOnPolyline(pts, x, y).d < w / 2))
        yield `the stall of ${kiosk.id} stands in the carriageway of "${id}"`
    }
  }
}
