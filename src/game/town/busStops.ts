// The town's bus stops, and who waits there.
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { worldTuning } from '../data/worldTuning.ts'
import { type BusStop, type Pedestrian, pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { populationAnchor, toAnchor } from './surroundings.ts'

const { stopSpawnRadius, waitingPerStop } = worldTuning.buses
/** Between two who wait. */
const QUEUE_GAP = 6

let signs: Sign[] | undefined
let stops: BusStop[] = []

/** A town has some dozen of them: looking at each is faster than any index. */
export function busStops(): readonly BusStop[] {
  if (signs !== world.SIGNS) {
    signs = world.SIGNS
    stops = signs.filter(({ kind }) => kind === 'bus').map(({ x, y, ang }) => ({ x, y, ang, quiet: 0 }))
  }
  return stops
}

/** How far from the carriageway's edge a stop stands at most. */
const STOP_GAP = 20

/** Whether buses can halt along the street, near the player. */
export const stopsBeside = ({ pts, w }: TileRoad) =>
  busStops().some((stop) => toAnchor(stop) < stopSpawnRadius && nearestOnPolyline(pts, stop.x, stop.y).d < w / 2 + STOP_GAP)

/** How many wait there, always the same for the same stop. */
export const waitingTarget = ({ x, y }: Point) => ((Math.imul(x, 73856093) ^ Math.imul(y, 19349663)) >>> 0) % (waitingPerStop + 1)

const waitsAt = (person: Pedestrian, stop: BusStop) => person.moves === 'wait' && person.where === stop

export const waitingAt = (stop: BusStop) => pedestrians.filter((person) => waitsAt(person, stop))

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
  const { x, y } = populationAnchor
  for (const stop of busStops()) {
    if (Math.hypot(stop.x - x, stop.y - y) > stopSpawnRadius || !world.groundKnown(stop.x, stop.y)) continue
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
