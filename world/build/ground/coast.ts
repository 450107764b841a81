// Land, inland water and sand: the manifest's polygons and the first layer of the ground, from the same rings.
import { Surface } from '../../../src/world/enums.ts'
import type { CoastRing } from '../atlas/read.ts'
import { fillRings, type Ground } from './raster.ts'

export function paintCoast(ground: Ground, coast: CoastRing[]) {
  const felt = (kind: CoastRing['kind']) => coast.filter((ring) => ring.kind === kind && !ring.picture).map((ring) => ring.pts)
  for (const ring of felt('land')) fillRings(ground, [ring], Surface.LAND)
  for (const ring of felt('water')) fillRings(ground, [ring], Surface.WATER)
  // All sand is one path when it is drawn, so a ring within another is a hole.
  fillRings(ground, felt('beach'), Surface.BEACH)
}
