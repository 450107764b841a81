// Walkers keep to the sidewalk of one street, and cross it now and then.
import { anyOf, chance, eitherWay } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { pointAlongRoad } from '../../world/townLines.ts'
import { npcSpeed } from '../data/npcTypes.ts'
import { type Pedestrian, pedestrians } from '../figures.ts'
import { newPerson } from './person.ts'
import { anyPlaceOn, streetSpawnRadius, streetsAround, toAnchor } from './surroundings.ts'

const SHORTEST_STREET = 80
/** Of a crossing, per second. */
const CROSSING_PACE = 0.72
const CROSSES_PER_FRAME = 0.0016
/** How far from a street's end they turn back. */
const END_MARGIN = 10

/** On a lonely country road nobody comes who would walk at another's heels. */
const APART_PX = 60

const streets = streetsAround(({ cls, len }) => cls !== 'bridge' && len >= SHORTEST_STREET)

export function spawnPedestrian(): Pedestrian | undefined {
  const road = anyOf(streets())
  if (!road) return
  const s = anyPlaceOn(road)
  if (pedestrians.some((other) => other.road === road && Math.abs((other.s ?? 0) - s) < APART_PX)) return
  const { x, y, ang } = pointAlongRoad(road, s)
  const baseOff = road.w / 2 + Math.max(4, world.ACERA_PX / 2)
  const first = eitherWay()
  for (const side of [first, -first]) {
    const place = { x: x - Math.sin(ang) * side * baseOff, y: y + Math.cos(ang) * side * baseOff }
    if (world.surfaceAt(place.x, place.y) !== Surface.ACERA) continue
    if (toAnchor(place) > streetSpawnRadius) return
    return newPerson({
      ...place,
      ang,
      v: eitherWay() * npcSpeed('walker'),
      road,
      s,
      side,
      baseOff,
      off: side * baseOff,
    })
  }
}

export function crossStreet(walker: Pedestrian) {
  if (walker.crossing) return
  walker.crossing = true
  walker.crossPhase = 0
}

export function stepPedestrian(walker: Pedestrian, dt: number) {
  const { road, side = 1, baseOff = 0 } = walker
  if (!road) {
    walker.dead = true
    return
  }
  walker.ph += 6 * dt
  if (walker.crossing) {
    walker.crossPhase = (walker.crossPhase ?? 0) + CROSSING_PACE * dt
    const share = Math.min(1, walker.crossPhase)
    walker.off = side * baseOff * (1 - 2 * share)
    if (share === 1) {
      walker.crossing = false
      walker.side = -side
    }
  } else {
    let s = (walker.s ?? 0) + walker.v * dt
    if (s < END_MARGIN) {
      s = END_MARGIN
      walker.v = Math.abs(walker.v)
    } else if (s > road.len - END_MARGIN) {
      s = road.len - END_MARGIN
      walker.v = -Math.abs(walker.v)
    }
    walker.s = s
    if (chance(CROSSES_PER_FRAME, dt)) crossStreet(walker)
  }
  const { x, y, ang } = pointAlongRoad(road, walker.s ?? 0)
  const off = walker.off ?? 0
  walker.x = x - Math.sin(ang) * off
  walker.y = y + Math.cos(ang) * off
  walker.ang = walker.v < 0 ? ang + Math.PI : ang
}
