// Land, inland water and sand. The same rings make the manifest's polygons and the first layer of the ground.
import { Surface } from '../../../src/world/enums.ts'
import type { CoastRing } from '../atlas/read.ts'
import { fillRings, type Ground } from './raster.ts'

export function paintCoast(ground: Ground, coast: CoastRing[]) {
  const felt = (kind: CoastRing['kind']) => coast.filter((ring) => ring.kind === kind && !ring.picture).map((ring) => ring.pts)
  for (const ring of felt('land')) fillRings(ground, [ring], Surface.LAND)
  for (const ring of felt('water')) fillRings(ground, [ring], Surface.WATER)
  // All sand is drawn as one path, so a ring inside another is a hole.
  fillRings(ground, felt('beach'), Surface.BEACH)
}
