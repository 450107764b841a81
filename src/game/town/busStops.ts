// The town's bus stops.
import { oncePer } from '../../basics/oncePer.ts'
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { worldTuning } from '../data/worldTuning.ts'
import type { BusStop } from '../figures.ts'
import { isMain, laneOf, roadsAround, WIDEST_STREET } from './streets.ts'
import { toAnchor } from './surroundings.ts'

const { stopSpawnRadius, lateralRadius } = worldTuning.buses

const stopsAmong = oncePer((signs: readonly Sign[]) =>
  signs.filter(({ kind }) => kind === 'bus').map(({ x, y, ang }): BusStop => ({ x, y, ang, quiet: 0 })),
)

/** A town has some dozen of them: looking at each is faster than any index. */
export const busStops = () => stopsAmong(world.SIGNS)

/** Around those that are near, something is going on. */
const isNearStop = (stop: BusStop) => toAnchor(stop) <= stopSpawnRadius && world.groundKnown(stop.x, stop.y)

/** Buses keep to the main streets. */
const isServed = oncePer(
  (stop: BusStop) =>
    roadsAround(stop, WIDEST_STREET).some(
      (road) => isMain(road) && nearestOnPolyline(road.pts, stop.x, stop.y).d < laneOf(road) + lateralRadius,
    ),
  () => world.changes,
)

/** The stops near the player at which buses halt. */
export const stopsInUse = () => busStops().filter((stop) => isNearStop(stop) && isServed(stop))
