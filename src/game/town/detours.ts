// Drivers go round what stands in their lane, and make way for a train that comes along it.
import { clamp } from '../../basics/clamp.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { type Driver, pedestrians } from '../figures.ts'
import { state } from '../state.ts'
import { placeAhead } from './bends.ts'
import { ahead, BRAKES, lookOut, STANDS_BELOW, STEP_PX } from './caution.ts'
import { isTrainNear } from './trains.ts'

/** Px to the right of the lane: the nearest way round is the best. */
const detours = [0, -4, 4, -8, 8, -12, 12, -16, 16, -20, 20, -24, 24, -28, 28, -32, 32, -36, 36, -40, 40]

const carriageways: readonly Surface[] = [Surface.ROAD, Surface.BRIDGE, Surface.BARRO, Surface.GRAVEL, Surface.PASEO]
/** The street has to have room for a detour this far ahead. */
const GROUND_PX = 60

/** In need the vehicle takes the sidewalk, where nobody is. */
function staysOnStreet(car: Driver, detour: number, inNeed: boolean): boolean {
  car.aside = detour + (Math.sign(detour) * car.h) / 2
  for (let far = 0; far < GROUND_PX; far += STEP_PX) {
    const { x, y } = placeAhead(car, far)
    const surface = world.surfaceAt(x, y)
    if (carriageways.includes(surface)) continue
    if (!inNeed || surface !== Surface.ACERA || pedestrians.some((one) => Math.hypot(one.x - x, one.y - y) < car.w)) return false
  }
  return true
}

/** A car that has to be slower than this is too close to an obstacle to change to its other side. */
const UNDECIDED = 45

function findDetour(car: Driver, withPlayer: boolean, inNeed: boolean): number | undefined {
  const { aside } = car
  const decided = isTrainNear(car) || ahead.firm < UNDECIDED || ahead.firm === Number.POSITIVE_INFINITY
  const found = detours.find((detour) => {
    if (decided && detour * aside < 0) return false
    if (detour && detour !== car.detour && !staysOnStreet(car, detour, inNeed)) return false
    car.aside = detour
    lookOut(car, withPlayer, true)
    return ahead.firm === Number.POSITIVE_INFINITY && !ahead.onTrack && ahead.speed > 0
  })
  car.aside = aside
  return found
}

/** Standing in a jam, drivers look for a way round this many times a second: each look costs as much as twenty ahead. */
const LOOKS_PER_SECOND = 6

const DETOUR_SPEED = 45
/** Px to the side on each px ahead, and in each second. */
const SLANT = 0.6
const SLIDE = 4
/** A car that can't get by yet keeps this much room to pull out later. */
const ROOM_PX = 18

/** Steers to the side and back into the lane. The answer is the speed that this allows. */
export function goRound(car: Driver, dt: number, withPlayer: boolean, waited: boolean): number {
  const { firm, speed, onTrack } = ahead
  const blocked = firm < speed && state.p.speed < STANDS_BELOW
  const seeks = car.aside || onTrack || blocked || waited
  const looks = car.v > 0 || onTrack || Math.random() < LOOKS_PER_SECOND * dt
  const detour = !seeks ? 0 : looks ? findDetour(car, withPlayer, waited || onTrack) : undefined
  if (detour !== undefined) car.detour = detour
  const slide = (SLANT * car.v + SLIDE) * dt
  car.aside += clamp(car.detour - car.aside, -slide, slide)
  const pace = detour === undefined ? Math.sqrt(Math.max(0, firm ** 2 - 2 * BRAKES * ROOM_PX)) : firm
  return car.aside ? Math.min(pace, DETOUR_SPEED) : pace
}
