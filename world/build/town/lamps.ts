// Street lamps: evenly spaced from a street's first point, on the right and the left in turn, 6 px beyond the kerb.
import { Surface } from '../../../src/world/enums.ts'
import { toPx, worldScale } from '../../../src/world/scale.ts'
import type { Lamp } from '../../../src/world/tileTypes.ts'
import type { AtlasRoad } from '../atlas/read.ts'
import { beside, every, lineLength, walk } from '../ground/lines.ts'
import { type Ground, groundAt } from '../ground/raster.ts'

const SPACING_PX = toPx(worldScale.world.lighting.lampSpacingM)
const BEYOND_KERB_PX = 6
const UNLIT = ['service', 'pedestrian', 'bridge']
/** No lamp stands on a carriageway, on sand or in water. */
const FOOTING: readonly number[] = [Surface.LAND, Surface.ACERA, Surface.MALECON]

interface PlacedLamp {
  lamp: Lamp
  road: AtlasRoad
}

export function placeLamps(roads: AtlasRoad[], ground: Ground): PlacedLamp[] {
  return roads.flatMap((road) => {
    if (UNLIT.includes(road.cls)) return []
    // A lamp never stands at the very end of a road.
    const steps = walk(road.pts, every(SPACING_PX, lineLength(road.pts) - 1e-6, SPACING_PX))
    return steps.flatMap((step, i) => {
      const k = i + 1
      const [x, y] = beside(step, (road.w / 2 + BEYOND_KERB_PX) * (k % 2 ? 1 : -1)).map(Math.round)
      if (road.dark.has(k) || !FOOTING.includes(groundAt(ground, x, y))) return []
      return [{ road, lamp: { x, y, ang: Math.round(Math.atan2(step.dy, step.dx) * 1000) / 1000, type: 'warm' } }]
    })
  })
}
