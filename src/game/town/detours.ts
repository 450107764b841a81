// Drivers go round obstacles in their lane, and make way for a train that comes along it.
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { type Driver, traffic } from '../figures.ts'
import { follows, goesSameWay, hasWaited, type Outlook, passesUnder, STANDS_BELOW } from './caution.ts'
import { beginCourse, courseAt, MOST_STEPS, meets, NOBODY, STEP_PX, STREET_STEPS } from './course.ts'
import { oncomingIn, takesOtherLane } from './otherLane.ts'
import { peopleNear } from './peopleOnStreet.ts'
import { asideAhead } from './sidestep.ts'
import { distanceToTrain, isTrainNear, WAGON } from './trains.ts'

/** The px to the right of the lane at which drivers try to pass, the nearest first. Negative ones are to the left. */
const detours = Array.from({ length: 41 }, (_, n) => 2 * Math.ceil(n / 2) * (n % 2 ? -1 : 1))

/**
 * The manners of going round, in the order in which drivers try them. `slope` is the px ahead for each px to the side, `least`
 * the least px of a changeover, and `berth` the px kept free around people.
 */
const politely = [
  { slope: 3, least: 40, berth: 5, onSidewalk: false },
  { slope: 2, least: 0, berth: 5, onSidewalk: false },
]
const inNeed = [...politely, { slope: 3, least: 40, berth: 3, onSidewalk: true }, { slope: 2, least: 0, berth: 3, onSidewalk: true }]
type Manner = (typeof politely)[number]

/** The course has to be free for this many px beyond the changeover. */
const BEYOND_PX = 40
/** Drivers pass obstacles at most at this speed. */
export const PASSING_SPEED = 50
/** The time that it takes to go round an obstacle. Other cars drive on meanwhile. */
const DETOUR_SECONDS = 3
/** The px that drivers keep free beside a train. */
const TRAIN_BERTH = 3

/** Whether the detour gets in the way of other cars, which all go first. */
function meetsCar(car: Driver, steps: number): boolean {
  const pullsOut = !takesOtherLane(car, car.aside) && takesOtherLane(car, car.detour)
  for (const one of traffic) {
    // Oncoming drivers who have been held up are about to drive on, and it's their turn.
    if (pullsOut && oncomingIn(one, car) < ((one.held ? PASSING_SPEED : one.v) + PASSING_SPEED) * DETOUR_SECONDS) return true
    if (one === car || passesUnder(one, car) || follows(one, car)) continue
    const queues = goesSameWay(one.ang, car)
    if (queues && one.v > STANDS_BELOW) continue
    if (meets(one, queues ? 0 : one.v * DETOUR_SECONDS, steps) !== NOBODY) return true
  }
  return false
}

const meetsPerson = (car: Driver, withPlayer: boolean, berth: number) =>
  peopleNear(car, car.detour, withPlayer).some((one) => !follows(one, car) && meets(one, one.v, MOST_STEPS, berth) !== NOBODY)

/** Whether the detour meets a train. A car on the track has to leave it by the end of the changeover, and not across its middle. */
function meetsTrain(car: Driver, steps: number): boolean {
  if (!isTrainNear(car)) return false
  const berth = (car.h + WAGON.h) / 2 + TRAIN_BERTH
  let free = 0
  for (let step = 0; step < steps; step++) {
    const { x, y } = courseAt(step)
    const distance = distanceToTrain(x, y)
    if (distance < (step * STEP_PX < car.changeover ? Math.min(free, berth) : berth)) return true
    free = distance - 1
  }
  return false
}

const carriageways: readonly Surface[] = [Surface.ROAD, Surface.BRIDGE, Surface.BARRO, Surface.GRAVEL, Surface.PASEO]
const walkways: readonly Surface[] = [Surface.ACERA, Surface.BOULEVARD, Surface.MALECON]

/** A wheel may touch the kerb by this many px, or nobody would get past in a narrow lane. */
const KERB_PX = 2
/** The ground is looked at in places this many px apart. Planted medians are wider. */
const ACROSS_PX = 4

/** Whether the car stays on the street, and no median comes between it and its lane. */
function staysOnStreet(car: Driver, steps: number, onSidewalk: boolean): boolean {
  // Medians are on the left. A car that passed the end of one on the wrong side couldn't get back.
  const last = car.detour < 0 ? STREET_STEPS : steps
  let { x, y } = courseAt(0)
  for (let step = 1; step < last; step++) {
    const next = courseAt(step)
    const px = Math.hypot(next.x - x, next.y - y)
    // The course ends with the street until the driver has chosen the next one.
    if (!px) break
    const toLane = -asideAhead(car, step * STEP_PX)
    const rightmost = Math.max(0, toLane) + car.h / 2 - KERB_PX
    for (let right = Math.min(0, toLane) - car.h / 2 + KERB_PX; right <= rightmost; right += ACROSS_PX) {
      const surface = world.surfaceAt(next.x - ((next.y - y) * right) / px, next.y + ((next.x - x) * right) / px)
      if (!carriageways.includes(surface) && !(onSidewalk && walkways.includes(surface))) return false
    }
    x = next.x
    y = next.y
  }
  return true
}

/** Whether nothing stands in the way of the detour that is set in the car. */
function isClear(car: Driver, withPlayer: boolean, { berth, onSidewalk }: Manner): boolean {
  beginCourse(car)
  const wanted = Math.ceil((car.changeover + BEYOND_PX) / STEP_PX)
  const steps = Math.min(wanted, MOST_STEPS)
  // Drivers take no detour whose end they can't see.
  if (car.detour && wanted > steps) return false
  if (meetsPerson(car, withPlayer, berth) || meetsCar(car, steps) || meetsTrain(car, steps)) return false
  // The street comes last, since looking along it takes the longest.
  return !car.detour || staysOnStreet(car, steps, onSidewalk)
}

/** The time between two searches for a way round. They take much longer than looking ahead. */
const LOOK_SECONDS = 1 / 6
/** A changeover takes at least this long, if there is room for that. */
const CHANGEOVER_SECONDS = 1.2

/** Finds a way round obstacles in the lane, and back into the lane. Returns false if there is none. */
export function chooseCourse(car: Driver, { blocked, onTrack }: Outlook, dt: number, withPlayer: boolean): boolean {
  const waited = hasWaited(car)
  if (!car.detour && !blocked && !onTrack && !waited) return true
  car.looksIn -= dt
  if (car.looksIn > 0) return true
  car.looksIn = LOOK_SECONDS
  const { detour: before, changeover: left } = car
  for (const manner of waited || onTrack ? inNeed : politely) {
    const least = manner.least && Math.max(manner.least, CHANGEOVER_SECONDS * car.v)
    for (const detour of detours) {
      car.detour = detour
      car.changeover = detour === before ? left : Math.max(least, manner.slope * Math.abs(detour - car.aside))
      if (isClear(car, withPlayer, manner)) return true
    }
  }
  car.detour = before
  car.changeover = left
  return false
}
