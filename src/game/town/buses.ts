// Buses halt beside every stop on their side of the street, where some get in and others get off.
import { eitherWay, randomIn } from '../../basics/chance.ts'
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { distanceAlong, townLines } from '../../world/townLines.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { type BusStop, type Pedestrian, pedestrians, type StreetWalk, type TrafficCar } from '../figures.ts'
import { busStops, waitingAt } from './busStops.ts'
import { BRAKES } from './caution.ts'
import { beginTo, newPerson } from './person.ts'
import { stepTraffic } from './traffic.ts'
import { walkAlong } from './walkers.ts'

const { brakeRadius, haltRadius, lateralRadius, creepSpeed } = worldTuning.buses
const { dwellSeconds, alightMax, quietAfterSeconds } = worldTuning.buses
/** Where the last stop is forgotten. */
const LEFT_BEHIND = 1.6 * brakeRadius
const ALIGHTING_CHANCE = 0.55

/**
 * The next stop to halt at, and how far along the street it is. Stops stand beside the road, so the straight distance
 * never gets small. Those on the left belong to the other direction.
 */
export function stopAhead(bus: TrafficCar): { stop: BusStop; along: number } | undefined {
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

export function stepBus(bus: TrafficCar, dt: number, withPlayer: boolean) {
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

export function arriveAtStop(bus: TrafficCar, stop: BusStop) {
  bus.dwell = randomIn(dwellSeconds)
  bus.v = 0
  bus.doors = true
  bus.lastStop = stop
  stop.quiet = quietAfterSeconds
  const door = { x: (bus.x + stop.x) / 2, y: (bus.y + stop.y) / 2 }
  for (const person of waitingAt(stop)) beginTo(person, 'board', door)
  if (Math.random() >= ALIGHTING_CHANCE) return
  for (let left = 1 + Math.floor(Math.random() * alightMax); left > 0; left--) {
    const place = { x: stop.x + randomIn([-5, 5]), y: stop.y + randomIn([-5, 5]) }
    pedestrians.push(newPerson('alight', place, { ...door, ang: 0, kind: 'passenger', v: randomIn([16, 24]) }))
  }
}

/** Whether they are there. */
function walkTo({ x, y }: Point, person: Pedestrian, dt: number): boolean {
  person.ph += 6 * dt
  const dx = x - person.x
  const dy = y - person.y
  const distance = Math.hypot(dx, dy)
  if (distance <= 1.5) return true
  const share = Math.min(1, (person.v * dt) / distance)
  person.x += dx * share
  person.y += dy * share
  person.ang = Math.atan2(dy, dx)
  return false
}

export function board(person: Pedestrian<'board'>, dt: number) {
  if (walkTo(person.where, person, dt)) person.dead = true
}

export function alight(person: Pedestrian<'alight'>, dt: number) {
  if (walkTo(person.where, person, dt)) joinTheSidewalk(person)
}

const SHORTEST_STREET = 60
const STREET_REACH = 60

/** The sidewalk of the nearest street, where somebody stands beside one. */
function nearestSidewalk({ x, y }: Point) {
  let nearest: StreetWalk | undefined
  let best = Number.POSITIVE_INFINITY
  const r = STREET_REACH
  for (const road of townLines(world.visibleTiles(x - r, y - r, x + r, y + r)).roads) {
    if (road.cls === 'pedestrian' || road.len < SHORTEST_STREET) continue
    const { pts } = road
    const foot = nearestOnPolyline(pts, x, y)
    if (foot.d >= best) continue
    best = foot.d
    const { i } = foot
    const s = Math.min(road.len - 10, Math.max(10, distanceAlong(road, foot)))
    const right = (pts[i + 2] - pts[i]) * (y - foot.y) - (pts[i + 3] - pts[i + 1]) * (x - foot.x)
    nearest = walkAlong(road, s, right < 0 ? -1 : 1, best)
  }
  return nearest
}

/** Whoever got off is a walker like all others from here on. */
export function joinTheSidewalk(person: Pedestrian) {
  const sidewalk = nearestSidewalk(person)
  if (!sidewalk) {
    person.dead = true
    return
  }
  person.kind = undefined
  person.v = eitherWay() * randomIn([14, 26])
  beginTo(person, 'walk', sidewalk)
}
