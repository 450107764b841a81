// Street lamps: evenly spaced from a street's first point, on the right and the left in turn, 6 px beyond the kerb.
import { Surface } from '../../src/world/enums.ts'
import { toPx, worldScale } from '../../src/world/scale.ts'
import type { Lamp } from '../../src/world/tileTypes.ts'
import { beside, every, lineLength, walk } from './lines.ts'
import { type Ground, groundAt } from './raster.ts'
import type { AtlasRoad } from './read.ts'
import { nearestStreet } from './streets.ts'

const SPACING_PX = toPx(worldScale.world.lighting.lampSpacingM)
const BEYOND_KERB_PX = 6
const UNLIT = ['service', 'pedestrian', 'bridge']
/** No lamp stands on a carriageway, on sand or in water. */
const FOOTING: readonly number[] = [Surface.LAND, Surface.ACERA, Surface.MALECON]

interface PlacedLamp {
  lamp: Lamp
  road: AtlasRoad
  /** Its number along the road, by which a `dark` list names it. */
  k: number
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
      return [{ road, k, lamp: { x, y, ang: Math.round(Math.atan2(step.dy, step.dx) * 1000) / 1000, type: 'warm' } }]
    })
  })
}

/** Which lamps of a tile could go when it has too many: those nearest to a junction first, as entries for the `dark` lists. */
export function proposeDark(lamps: PlacedLamp[], roads: AtlasRoad[], surplus: number): string {
  const ranked = lamps.map(({ road, k, lamp }) => {
    const others = roads.filter((other) => other !== road && other.cls !== 'service')
    const spot = nearestStreet(others, lamp.x, lamp.y)
    return { road, k, kerb: spot ? spot.distance - spot.road.w / 2 : Infinity }
  })
  const chosen = new Map<string, number[]>()
  for (const { road, k } of ranked.sort((a, b) => a.kerb - b.kerb).slice(0, surplus))
    chosen.set(road.id, [...(chosen.get(road.id) ?? []), k])
  return [...chosen].map(([id, ks]) => `${id} ${ks.sort((a, b) => a - b).join(',')}`).join('; ')
}
