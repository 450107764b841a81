// The people whom drivers never push aside: walkers on the street, the player, the waiting customer, and everybody on a sidewalk that
// a car has to use.
import { footing } from '../drive/footing.ts'
import { type Driver, type Pedestrian, pedestrians } from '../figures.ts'
import { state } from '../state.ts'
import { type Body, isNear } from './course.ts'
import { laneOf } from './streets.ts'

export interface Person extends Body {
  /** Drivers wait for them, and don't go round. */
  walks: boolean
}

const player: Person = { x: 0, y: 0, ang: 0, w: 0, h: 0, v: 0, walks: false }
const customer: Person = { ...player, w: 10, h: 10 }
const WALKER_PX = 4
/** Cars that stay within this many px of the kerb don't disturb people on the sidewalk. */
const KERB_PX = 4
/** Walkers more px away are left out, since they will have walked on. */
const WALKERS_MATTER = 120

/** The result of `peopleNear`. The next call overwrites it. */
const people: Person[] = []
/** One for each walker in the result. */
const walkers: Person[] = []

function addWalker(one: Pedestrian, n: number) {
  walkers[n] ??= { ...player, w: WALKER_PX, h: WALKER_PX }
  const walker = walkers[n]
  walker.x = one.x
  walker.y = one.y
  walker.ang = one.ang
  walker.walks = one.moves === 'walk'
  walker.v = one.moves === 'walk' && !one.where.waits ? Math.abs(one.v) : 0
  people.push(walker)
}

const takesSidewalk = ({ road, h }: Driver, aside: number) => Math.abs(laneOf(road) + aside) + h / 2 > road.w / 2 + KERB_PX

/** The people near a car that is, or will be, `aside` px to the right of its lane. */
export function peopleNear(car: Driver, aside: number, withPlayer: boolean): readonly Person[] {
  people.length = 0
  const onSidewalk = takesSidewalk(car, aside)
  for (let i = 0; i < pedestrians.length; i++) {
    const one = pedestrians[i]
    if (!onSidewalk && !(one.moves === 'walk' && one.where.onStreet)) continue
    if (Math.abs(one.x - car.x) < WALKERS_MATTER && Math.abs(one.y - car.y) < WALKERS_MATTER) addWalker(one, people.length)
  }
  if (!withPlayer) return people
  const { p, veh, carrying } = state
  // Boats are left out, since they pass under the bridges.
  if (isNear(p, car) && !footing.handling.feelsBanks) {
    player.x = p.x
    player.y = p.y
    player.ang = p.a
    player.w = veh.w
    player.h = veh.h
    player.v = p.speed
    people.push(player)
  }
  if (carrying && isNear(carrying.customer, car)) {
    customer.x = carrying.customer.x
    customer.y = carrying.customer.y
    people.push(customer)
  }
  return people
}
