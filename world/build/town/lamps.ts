// Street lamps: evenly spaced from a street's first point, on the right and the left in turn, 6 px beyond the kerb.
import { toPx, worldScale } from '../../../src/world/scale.ts'
import type { Lamp } from '../../../src/world/tileTypes.ts'
import type { AtlasRail, AtlasRoad } from '../atlas/read.ts'
import { beside, every, lineLength, walk } from '../ground/lines.ts'
import { type Ground, groundAt } from '../ground/raster.ts'
import { FIRM_GROUND } from './lattice.ts'
import { postsOff } from './posts.ts'

const SPACING_PX = toPx(worldScale.world.lighting.lampSpacingM)
const BEYOND_KERB_PX = 6
/** From a lamp's point down to its foot, as it is drawn. */
const FOOT_PX = 8
const UNLIT = ['service', 'pedestrian', 'bridge']

interface PlacedLamp {
  lamp: Lamp
  road: AtlasRoad
}

export function placeLamps(roads: AtlasRoad[], rails: AtlasRail[], ground: Ground): PlacedLamp[] {
  const placePost = postsOff(rails, ground, FOOT_PX)
  return roads.flatMap((road) => {
    if (UNLIT.includes(road.cls)) return []
    // A lamp never stands at the very end of a road.
    const steps = walk(road.pts, every(SPACING_PX, lineLength(road.pts) - 1e-6, SPACING_PX))
    return steps.flatMap((step, i) => {
      const k = i + 1
      const off = (road.w / 2 + BEYOND_KERB_PX) * (k % 2 ? 1 : -1)
      const [kerbX, kerbY] = beside(step, off).map(Math.round)
      if (road.dark.has(k) || !FIRM_GROUND.includes(groundAt(ground, kerbX, kerbY))) return []
      const [x, y] = placePost(step, off)
      return [{ road, lamp: { x, y, ang: Math.round(Math.atan2(step.dy, step.dx) * 1000) / 1000, type: 'warm' } }]
    })
  })
}
