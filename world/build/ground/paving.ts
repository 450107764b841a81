// Paints streets, squares, piers and the ways to kiosks onto the ground. Land vehicles stop at land, sidewalks, promenade and
// water, so all sidewalks are painted before all carriageways: no street may be closed by another's sidewalk.
import { Surface } from '../../../src/world/enums.ts'
import { lineEnds } from '../../../src/world/lineEnds.ts'
import type { Pier } from '../../../src/world/manifestTypes.ts'
import { nearestOnPolyline } from '../../../src/world/nearestOnPolyline.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { Area, AtlasRoad } from '../atlas/read.ts'
import type { KioskWay } from '../town/kiosks.ts'
import { backwards } from './lines.ts'
import { MEDIAN_PX, type MedianRun } from './medians.ts'
import { eachCellNear, fillRings, type Ground, paintLine } from './raster.ts'

const ACERA_PX = 12
/** Half the width of the way to a kiosk. It's drawn 28 px wide, but the pickup truck needs more. */
const KIOSK_PATH_HALF = 20

const isDeck = (road: AtlasRoad) => road.bridge || road.cls === 'bridge'

function carriageway(road: AtlasRoad): Surface {
  if (isDeck(road)) return Surface.BRIDGE
  if (road.barro) return Surface.BARRO
  if (road.gravel) return Surface.GRAVEL
  return road.cls === 'pedestrian' ? Surface.BOULEVARD : Surface.ROAD
}

// Where carriageways overlap, the later kind counts, as in the picture.
const paintOrder: Surface[] = [Surface.BARRO, Surface.GRAVEL, Surface.BOULEVARD, Surface.ROAD]

/** Areas lie over the sidewalks but under the carriageways, so they end at the kerb. */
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
  for (const surface of paintOrder) {
    for (const road of roads) if (carriageway(road) === surface) paintLine(ground, road.pts, road.w / 2, surface)
  }
  clearDirt(ground, roads)
}

/** Two streets whose ends are within this many px are one street that changes its surface. */
const MEETING_PX = 12

/**
 * Clears a dirt road of the asphalt of streets that end in it. At a crossing the asphalt ends at the dirt road's edge. Where a
 * street goes on as a dirt road, the asphalt ends in a straight line.
 */
function clearDirt(ground: Ground, roads: AtlasRoad[]) {
  const isDirt = ({ barro, gravel }: AtlasRoad) => barro || gravel
  const boxed = roads.map((road) => ({ road, half: road.w / 2, ...flatBounds(road.pts) }))
  const roadsAt = (x: number, y: number) =>
    boxed
      .filter(({ half, x0, y0, x1, y1 }) => x > x0 - half && x < x1 + half && y > y0 - half && y < y1 + half)
      .filter(({ road, half }) => nearestOnPolyline(road.pts, x, y).d < half)
      .map(({ road }) => road)
  for (const road of roads) {
    if (isDirt(road)) continue
    for (const { x, y, ux, uy } of lineEnds(road.pts)) {
      const dirt = roadsAt(x, y).filter((other) => other !== road)
      if (!dirt.length || !dirt.every(isDirt)) continue
      const isJoint = dirt.length === 1 && lineEnds(dirt[0].pts).some((end) => Math.hypot(end.x - x, end.y - y) < MEETING_PX)
      const length = (isJoint ? 1 : -2) * dirt[0].w
      const covered = new Set<number>()
      eachCellNear([x, y, x + ux * length, y + uy * length], road.w / 2, (cell) => covered.add(cell), isJoint)
      for (const { pts, w } of dirt) {
        eachCellNear(pts, w / 2, (cell) => {
          if (covered.has(cell)) ground[cell] = carriageway(dirt[0])
        })
      }
    }
  }
}

/** Two strips that begin and end within this many px of each other are the kerbs of one broad strip. */
const BROADEST_STRIP_PX = 26

/** Paints the strips as land, which stops vehicles. */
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
