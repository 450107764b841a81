// The oncoming lane: who takes it to go round something, and who comes along it.
import type { TileRoad } from '../../world/tileTypes.ts'
import { lineKey } from '../../world/townLines.ts'
import type { Driver, TrafficCar, Way } from '../figures.ts'
import { laneOf } from './streets.ts'

/** Whether a car that drives `aside` px to the right of its lane takes up some of the oncoming lane. */
export const takesOtherLane = ({ road, h }: Driver, aside: number) => laneOf(road) + aside < h / 2

const isSameRoad = (a: TileRoad, b: TileRoad) => a === b || (a.len === b.len && lineKey(a) === lineKey(b))

/** The px along the street to a car that comes towards this place. Infinite for all other cars. */
function oncomingOn(one: TrafficCar, { road, dir, s }: Way): number {
  const between = one.road && one.dir !== dir ? (one.s - s) * dir : 0
  return between > 0 && isSameRoad(one.road!, road) ? between : Number.POSITIVE_INFINITY
}

/** In a sharper bend, in radians, a driver turns off and needn't mind who comes along the next street. */
const STRAIGHT_ON = 0.8

/** The px to another car that comes towards this one, on its street or straight on in the next one. Infinite for all other cars. */
export function oncomingIn(one: TrafficCar, car: Driver): number {
  const { bend, s, dir } = car
  const here = oncomingOn(one, car)
  return bend && Math.abs(bend.angle) < STRAIGHT_ON ? Math.min(here, (bend.from - s) * dir + bend.len + oncomingOn(one, bend.way)) : here
}
