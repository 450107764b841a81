// Streets, squares, piers and kiosk pads on the ground. Land vehicles stop at land, sidewalks, promenade and water,
// so what is painted later has to leave every street open: all sidewalks come before all carriageways.
import { Surface } from '../../../src/world/enums.ts'
import { layingOrder } from '../../../src/world/layingOrder.ts'
import type { Pier } from '../../../src/world/manifestTypes.ts'
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { Area, AtlasRoad } from '../atlas/read.ts'
import type { KioskWay } from '../town/kiosks.ts'
import { backwards } from './lines.ts'
import { MEDIAN_PX, type MedianRun } from './medians.ts'
import { eachCellNear, fillRings, type Ground, paintLine } from './raster.ts'

const ACERA_PX = 12
/** Kiosk paths are drawn 28 px wide; the pickup truck needs more. */
const KIOSK_PATH_HALF = 20

const isDeck = (road: AtlasRoad) => road.bridge || road.cls === 'bridge'

function carriageway(road: AtlasRoad): Surface {
  if (isDeck(road)) return Surface.BRIDGE
  if (road.barro) return Surface.BARRO
  if (road.gravel) return Surface.GRAVEL
  return road.cls === 'pedestrian' ? Surface.BOULEVARD : Surface.ROAD
}

// Where carriageways overlap, the later one holds, as in the picture.
const paintOrder: Surface[] = [Surface.BARRO, Surface.GRAVEL, Surface.BOULEVARD, Surface.ROAD]

/** Areas lie over the sidewalks and end at the kerb: whatever reaches into a street is drawn beneath its asphalt. */
export function paintStreets(ground: Ground, roads: AtlasRoad[], areas: Area[] = []) {
  for (const road of roads) {
    if (isDeck(road)) continue
    eachCellNear(road.pts, road.w / 2 + ACERA_PX, (index) => {
      if (ground[index] === Surface.LAND) ground[index] = Surface.ACERA
    })
  }
  for (const { ground: surface, w, pts } of areas) {
    if (surface === undefined) continue
    if (w) paintLine(ground, pts, w / 2, surface)
    else fillRings(ground, [pts], surface)
  }
  const onGround = paintOrder.flatMap((surface) => roads.filter((road) => carriageway(road) === surface))
  const sides = pavedSides(onGround)
  for (const road of layingOrder(onGround, (through) => sides.get(through) ?? []))
    paintLine(ground, road.pts, road.w / 2, carriageway(road))
}

/** By each dirt road, the asphalt that ends in its side. */
function pavedSides(roads: AtlasRoad[]): Map<AtlasRoad, AtlasRoad[]> {
  const isDirt = ({ barro, gravel }: AtlasRoad) => barro || gravel
  const paved = roads.filter((road) => !isDirt(road))
  const endsIn = ({ pts, w }: AtlasRoad, [x, y]: FlatPoints) => {
    const foot = nearestOnPolyline(pts, x, y)
    return foot.d < w / 2 && [pts.slice(0, 2), pts.slice(-2)].every(([ex, ey]) => Math.hypot(foot.x - ex, foot.y - ey) > w / 2)
  }
  return new Map(
    roads.filter(isDirt).map((dirt) => {
      const { x0, y0, x1, y1 } = flatBounds(dirt.pts)
      const isNear = ([x, y]: FlatPoints) => x > x0 - dirt.w && x < x1 + dirt.w && y > y0 - dirt.w && y < y1 + dirt.w
      return [dirt, paved.filter(({ pts }) => [pts.slice(0, 2), pts.slice(-2)].some((end) => isNear(end) && endsIn(dirt, end)))]
    }),
  )
}

/** Two strips that begin and end this near to each other are the kerbs of one broad strip. */
const BROADEST_STRIP_PX = 26

/** A strip is a wall between the carriageways. */
export function paintMedians(ground: Ground, runs: MedianRun[]) {
  const lines = runs.map(({ median }) => median.pts)
  for (const [i, pts] of lines.entries()) {
    paintLine(ground, pts, MEDIAN_PX / 2, Surface.LAND, true)
    for (const other of lines.slice(i + 1)) {
      const [atStart, atEnd] = [0, pts.length - 2].map((at) => nearestOnPolyline(other, pts[at], pts[at + 1]).d)
      if (Math.max(atStart, atEnd) < BROADEST_STRIP_PX) fillRings(ground, [[...pts, ...backwards(other)]], Surface.LAND)
    }
  }
}

export function paintDecks(ground: Ground, roads: AtlasRoad[], piers: Pier[], ways: KioskWay[]) {
  for (const road of roads) if (isDeck(road)) paintLine(ground, road.pts, road.w / 2, Surface.BRIDGE)
  for (const { pts, w, surface } of piers) paintLine(ground, pts, w / 2, surface === 'bridge' ? Surface.BRIDGE : Surface.ROAD, true)
  for (const way of ways) {
    eachCellNear(way.ground, KIOSK_PATH_HALF, (index) => {
      if (ground[index] !== Surface.BRIDGE) ground[index] = Surface.ROAD
    })
  }
}
