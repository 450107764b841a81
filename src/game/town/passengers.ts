// Bus passengers: some wait at a stop and get in, others get off and walk away.
import { eitherWay, randomIn } from '../../basics/chance.ts'
import { distanceAlong, type Point } from '../../basics/route.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { type BusStop, type Pedestrian, pedestrians, type StreetWalk } from '../figures.ts'
import { stopsInUse } from './busStops.ts'
import { beginTo, newPerson } from './person.ts'
import { roadsAround } from './streets.ts'
import { walkAlong } from './walkers.ts'

const { waitingPerStop, alightMax } = worldTuning.buses
/** The px between two people in the queue. */
const QUEUE_GAP = 6
const ALIGHTING_CHANCE = 0.55

/** The number of people who wait at a stop. It's always the same for the same stop. */
const waitingTarget = ({ x, y }: Point) => ((Math.imul(x, 73856093) ^ Math.imul(y, 19349663)) >>> 0) % (waitingPerStop + 1)

const waitsAt = (person: Pedestrian, stop: BusStop) => person.moves === 'wait' && person.where === stop

function joinQueue(stop: BusStop, place: number, wanted: number) {
  const offset = (place - (wanted - 1) / 2) * QUEUE_GAP
  pedestrians.push(
    newPerson('wait', stop, {
      x: stop.x + Math.cos(stop.ang) * offset,
      y: stop.y + Math.sin(stop.ang) * offset,
      ang: stop.ang + Math.PI / 2,
      kind: 'passenger',
      v: 15,
    }),
  )
}

export function refillStopQueues(dt: number) {
  for (const stop of stopsInUse()) {
    if (stop.quiet > 0) {
      stop.quiet -= dt
      continue
    }
    const wanted = waitingTarget(stop)
    let waiting = 0
    for (const person of pedestrians) if (waitsAt(person, stop)) waiting++
    for (; waiting < wanted; waiting++) joinQueue(stop, waiting, wanted)
  }
}

/** Opens the door of a bus at the stop: the people who wait there get in, and others may get out. */
export function openDoor(stop: BusStop, x: number, y: number) {
  const door = { x, y }
  for (const person of pedestrians) if (waitsAt(person, stop)) beginTo(person, 'board', door)
  if (Math.random() >= ALIGHTING_CHANCE) return
  for (let left = 1 + Math.floor(Math.random() * alightMax); left > 0; left--) {
    const place = { x: stop.x + randomIn([-5, 5]), y: stop.y + randomIn([-5, 5]) }
    pedestrians.push(newPerson('alight', place, { ...door, ang: 0, kind: 'passenger', v: randomIn([16, 24]) }))
  }
}

/** Walks toward a place, and returns whether the person has arrived. */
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

/** The place on the nearest street's sidewalk, if there is a street near. */
function nearestSidewalk({ x, y }: Point) {
  let nearest: StreetWalk | undefined
  let best = Number.POSITIVE_INFINITY
  for (const road of roadsAround({ x, y }, STREET_REACH)) {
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

/** Turns a passenger who got off into an ordinary walker. */
function joinTheSidewalk(person: Pedestrian) {
  const sidewalk = nearestSidewalk(person)
  if (!sidewalk) {
    person.dead = true
    return
  }
  person.kind = undefined
  person.v = eitherWay() * randomIn([14, 26])
  beginTo(person, 'walk', sidewalk)
}
