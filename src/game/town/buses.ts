// Buses, which halt at every stop on their side of the street.
import { randomIn } from '../../basics/chance.ts'
import { worldTuning } from '../data/worldTuning.ts'
import type { BusStop, Driver } from '../figures.ts'
import { busStops } from './busStops.ts'
import { BRAKES } from './caution.ts'
import { openDoor } from './passengers.ts'
import { stepTraffic } from './traffic.ts'

const { brakeRadius, haltRadius, lateralRadius, creepSpeed, dwellSeconds, quietAfterSeconds } = worldTuning.buses
/** The distance at which a bus forgets its last stop. */
const LEFT_BEHIND = 1.6 * brakeRadius

/**
 * The next stop to halt at, and its distance along the street. The straight distance wouldn't do, since stops stand beside the
 * road. Stops on the left belong to the other direction.
 */
function stopAhead(bus: Driver): { stop: BusStop; along: number } | undefined {
  const cos = Math.cos(bus.ang)
  const sin = Math.sin(bus.ang)
  let next: { stop: BusStop; along: number } | undefined
  for (const stop of busStops()) {
    if (stop === bus.lastStop) continue
    const dx = stop.x - bus.x
    const dy = stop.y - bus.y
    const along = dx * cos + dy * sin
    const across = dy * cos - dx * sin
    if (along < -haltRadius || along > brakeRadius || across < 0 || across > lateralRadius) continue
    if (!next || along < next.along) next = { stop, along }
  }
  return next
}

export function stepBus(bus: Driver, dt: number, withPlayer: boolean) {
  if (bus.dwell) {
    bus.dwell = Math.max(0, bus.dwell - dt)
    bus.doors = bus.dwell > 0
    return
  }
  const next = stopAhead(bus)
  if (next && next.along <= haltRadius) {
    arriveAtStop(bus, next.stop)
    return
  }
  const { lastStop } = bus
  if (!next && lastStop && Math.hypot(lastStop.x - bus.x, lastStop.y - bus.y) > LEFT_BEHIND) bus.lastStop = undefined
  stepTraffic(bus, dt, withPlayer, next ? Math.max(creepSpeed, Math.sqrt(2 * BRAKES * (next.along - haltRadius))) : undefined)
}

function arriveAtStop(bus: Driver, stop: BusStop) {
  bus.dwell = randomIn(dwellSeconds)
  bus.v = 0
  bus.doors = true
  bus.lastStop = stop
  stop.quiet = quietAfterSeconds
  openDoor(stop, (bus.x + stop.x) / 2, (bus.y + stop.y) / 2)
}
