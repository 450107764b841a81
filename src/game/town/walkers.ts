// Walkers keep to the sidewalk of one street, and cross it now and then.
import { anyOf, chance, eitherWay } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { npcSpeed } from '../data/npcTypes.ts'
import { type Pedestrian, pedestrians, traffic } from '../figures.ts'
import { besideStreet } from './beside.ts'
import { newPerson } from './person.ts'
import { anyPlaceOn, streetSpawnRadius, streetsAround, toAnchor } from './surroundings.ts'

const SHORTEST_STREET = 80
/** Of a crossing, per second. */
const CROSSING_PACE = 0.72
const CROSSES_PER_FRAME = 0.0016
/** How far from a street's end they turn back at the latest. */
const END_MARGIN = 10

/** On a lonely country road nobody comes who would walk at another's heels. */
const APART_PX = 60

const streets = streetsAround(({ cls, len }) => cls !== 'bridge' && len >= SHORTEST_STREET)

export function spawnPedestrian(): Pedestrian | undefined {
  const road = anyOf(streets())
  if (!road) return
  const s = anyPlaceOn(road)
  if (pedestrians.some((other) => other.road === road && Math.abs((other.s ?? 0) - s) < APART_PX)) return
  const baseOff = road.w / 2 + Math.max(4, world.ACERA_PX / 2)
  const first = eitherWay()
  for (const side of [first, -first]) {
    const { x, y, ang } = besideStreet(road, s, side * baseOff)
    const place = { x, y }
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

/** Where nobody walks but to cross. */
const carriageways: readonly Surface[] = [Surface.ROAD, Surface.BRIDGE, Surface.BARRO, Surface.GRAVEL, Surface.WATER]

function isSidewalk({ road }: Pedestrian, s: number, off: number) {
  const { x, y } = besideStreet(road!, s, off)
  return !carriageways.includes(world.surfaceAt(x, y))
}

/** Vehicles that are nearer are let by. */
const SAFE_PX = 120

/** To where there is a sidewalk, too. */
export function crossStreet(walker: Pedestrian) {
  const { s = 0, side = 1, baseOff = 0 } = walker
  if (walker.crossing || !isSidewalk(walker, s, side * baseOff) || !isSidewalk(walker, s, -side * baseOff)) return
  walker.crossing = true
  walker.crossPhase = 0
}

const isQuiet = ({ x, y }: Pedestrian) => !traffic.some((car) => Math.hypot(car.x - x, car.y - y) < SAFE_PX)

const LOOK_AHEAD = 6
const WIDEST_MOUTH = 120

/** Over the mouth of a side street the sidewalk goes on; where it doesn't, it has ended. */
function sidewalkLeadsOn(walker: Pedestrian): boolean {
  const { road, s = 0, v } = walker
  for (let far = LOOK_AHEAD; far < WIDEST_MOUTH; far += 8) {
    const at = v < 0 ? s - far : s + far
    if (at < END_MARGIN || at > road!.len - END_MARGIN) return false
    if (isSidewalk(walker, at, walker.off ?? 0)) return true
  }
  return false
}

/** Round the outside of a bend the way is longer than along the street. */
function walkOn(walker: Pedestrian, step: number) {
  const { road, s = 0, off = 0 } = walker
  const to = besideStreet(road!, s + step, off)
  const way = Math.hypot(to.x - walker.x, to.y - walker.y)
  walker.s = s + step * Math.min(1, Math.abs(step) / (way || 1))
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
    if (sidewalkLeadsOn(walker)) walkOn(walker, walker.v * dt)
    else {
      walker.v = -walker.v
      // Shut in on both sides, one stays.
      walker.stationary = !sidewalkLeadsOn(walker)
    }
    if (chance(CROSSES_PER_FRAME, dt) && isQuiet(walker)) crossStreet(walker)
  }
  const { x, y, ang } = besideStreet(road, walker.s ?? 0, walker.off ?? 0)
  walker.x = x
  walker.y = y
  walker.ang = walker.v < 0 ? ang + Math.PI : ang
}
