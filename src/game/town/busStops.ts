// The town's bus stops.
import { oncePer } from '../../basics/oncePer.ts'
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { worldTuning } from '../data/worldTuning.ts'
import type { BusStop } from '../figures.ts'
import { toAnchor } from './surroundings.ts'

const { stopSpawnRadius } = worldTuning.buses

const stopsAmong = oncePer((signs: readonly Sign[]) =>
  signs.filter(({ kind }) => kind === 'bus').map(({ x, y, ang }): BusStop => ({ x, y, ang, quiet: 0 })),
)

/** A town has some dozen of them: looking at each is faster than any index. */
export const busStops = () => stopsAmong(world.SIGNS)

/** How far from the carriageway's edge a stop stands at most. */
const STOP_GAP = 20

/** Around those that are near, something is going on. */
export const isNearStop = (stop: BusStop) => toAnchor(stop) <= stopSpawnRadius

/** Whether buses can halt along the street, near the player. */
export const stopsBeside = ({ pts, w }: TileRoad) =>
  busStops().some((stop) => isNearStop(stop) && nearestOnPolyline(pts, stop.x, stop.y).d < w / 2 + STOP_GAP)
