// The town's bus stops.
import { oncePer } from '../../basics/oncePer.ts'
import { distanceAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { worldTuning } from '../data/worldTuning.ts'
import type { BusStop, Way } from '../figures.ts'
import { isMain, laneOf, roadsAround, WIDEST_STREET, waysOn } from './streets.ts'
import { toAnchor } from './surroundings.ts'

const { stopSpawnRadius, lateralRadius } = worldTuning.buses

const stopsAmong = oncePer((signs: readonly Sign[]) =>
  signs.filter(({ kind }) => kind === 'bus').map(({ x, y, ang }): BusStop => ({ x, y, ang, quiet: 0 })),
)

/** All bus stops. A town has a few dozen: looking at each is faster than an index. */
export const busStops = () => stopsAmong(world.SIGNS)

/** Whether a stop is near enough to the player for buses and passengers. */
const isNearStop = (stop: BusStop) => toAnchor(stop) <= stopSpawnRadius && world.groundKnown(stop.x, stop.y)

/** Finds the place on a street where buses halt for a stop, and their direction. Buses use only main streets. */
function haltOn(road: TileRoad, { x, y }: BusStop): Way | undefined {
  if (!isMain(road)) return
  const { pts } = road
  const foot = nearestOnPolyline(pts, x, y)
  if (foot.d >= laneOf(road) + lateralRadius) return
  const right = (pts[foot.i + 2] - pts[foot.i]) * (y - foot.y) - (pts[foot.i + 3] - pts[foot.i + 1]) * (x - foot.x)
  return { road, s: distanceAlong(road, foot), dir: right < 0 ? -1 : 1 }
}

const isServed = oncePer(
  (stop: BusStop) => roadsAround(stop, WIDEST_STREET).some((road) => haltOn(road, stop)),
  () => world.changes,
)

export const stopsInUse = () => busStops().filter((stop) => isNearStop(stop) && isServed(stop))

/** Whether a stop lies ahead on this street at which no bus has halted lately. */
const hasStopAhead = ({ road, s, dir }: Way) =>
  stopsInUse().some((stop) => {
    const halt = stop.quiet > 0 ? undefined : haltOn(road, stop)
    return halt?.dir === dir && (halt.s - s) * dir > 0
  })

const SOON_PX = 500

/** Whether such a stop lies ahead on this street or the next ones. `seen` ends circles: two streets may lead to each other. */
export function leadsToStop(way: Way, within = SOON_PX, seen: Way[] = []): boolean {
  if (seen.some(({ road, dir }) => road === way.road && dir === way.dir)) return false
  seen.push(way)
  const beyond = within - (way.dir > 0 ? way.road.len - way.s : way.s)
  return hasStopAhead(way) || (beyond > 0 && waysOn(way).some((next) => leadsToStop(next, beyond, seen)))
}
