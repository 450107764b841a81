// Places the street lamps: evenly spaced from a street's first point, in turn on the right and on the left, 6 px beyond the kerb. If
// two streets would have a lamp in the same place, the second is moved across its street, or else a little along it.
import { toPx, worldScale } from '../../../src/world/scale.ts'
import type { Lamp } from '../../../src/world/tileTypes.ts'
import type { AtlasRail, AtlasRoad } from '../atlas/read.ts'
import { tileOfPoint } from '../cut.ts'
import { beside, every, lineLength, walk } from '../ground/lines.ts'
import { cellAt, eachCellNear, type Ground, groundAt } from '../ground/raster.ts'
import { FIRM_GROUND } from './lattice.ts'
import { postsBesideTracks } from './posts.ts'

const SPACING_PX = toPx(worldScale.world.lighting.lampSpacingM)
const BEYOND_KERB_PX = 6
/** The px from a lamp's point down to its drawn foot. */
const FOOT_PX = 8
/** The least distance between two lamps. Nearer ones would look like a mistake. */
const APART_PX = 24
/** The px along the street by which a lamp may be moved. */
const FARTHER_PX = [0, 12, -12, 24, -24]
const UNLIT = ['service', 'pedestrian', 'bridge']

interface PlacedLamp {
  lamp: Lamp
  road: AtlasRoad
}

export function placeLamps(roads: AtlasRoad[], rails: AtlasRail[], ground: Ground): PlacedLamp[] {
  const placePost = postsBesideTracks(rails, ground, FOOT_PX)
  const besideLamps = new Set<number>()
  return roads.flatMap((road) => {
    if (UNLIT.includes(road.cls)) return []
    // There is never a lamp at the very end of a road.
    const lengths = [...every(SPACING_PX, lineLength(road.pts) - 1e-6, SPACING_PX)]
    return walk(road.pts, lengths).flatMap((step, i) => {
      const k = i + 1
      const off = (road.w / 2 + BEYOND_KERB_PX) * (k % 2 ? 1 : -1)
      const [kerbX, kerbY] = beside(step, off).map(Math.round)
      if (road.dark.has(k) || !FIRM_GROUND.includes(groundAt(ground, kerbX, kerbY))) return []
      const hasRoom = ([x, y]: readonly number[]) =>
        FIRM_GROUND.includes(groundAt(ground, x, y)) && tileOfPoint(x, y) === tileOfPoint(kerbX, kerbY) && !besideLamps.has(cellAt(x, y))
      const farther = FARTHER_PX.map((by) => lengths[i] + by)
      const places = walk(road.pts, farther).flatMap((at) => [placePost(at, off), placePost(at, -off)])
      const [x, y] = places.find(hasRoom) ?? places[0]
      eachCellNear([x, y, x, y], APART_PX, (cell) => besideLamps.add(cell))
      return [{ road, lamp: { x, y, ang: Math.round(Math.atan2(step.dy, step.dx) * 1000) / 1000, type: 'warm' } }]
    })
  })
}
