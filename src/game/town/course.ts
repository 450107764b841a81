// A driver's course: the places of the front axle in the next steps, and the step at which it meets somebody.
import type { Point } from '../../basics/route.ts'
import type { Driver } from '../figures.ts'
import { placeAhead } from './bends.ts'

export const STEP_PX = 7
export const MOST_STEPS = 24
/** Drivers know the street farther ahead than they see people, so that they pull out only where they can get back. */
export const STREET_STEPS = 34

const xs = new Float64Array(STREET_STEPS)
const ys = new Float64Array(STREET_STEPS)

let driver: Driver
/** The number of steps that are worked out already. Most drivers need none, since nobody is near. */
let known = 0

/** Chooses the driver for the calls below. */
export function beginCourse(car: Driver) {
  driver = car
  known = 0
}

/** The result of `courseAt`. The next call overwrites it. */
const place = { x: 0, y: 0 }

export function courseAt(step: number): Readonly<typeof place> {
  for (; known <= step; known++) {
    const { x, y } = placeAhead(driver, known * STEP_PX)
    xs[known] = x
    ys[known] = y
  }
  place.x = xs[step]
  place.y = ys[step]
  return place
}

/** Anything that takes up room on a street: a car, the player's vehicle, a person. */
export interface Body {
  x: number
  y: number
  ang: number
  w: number
  h: number
  v: number
}

export const SIGHT = 200

export const isNear = ({ x, y }: Point, car: Point) => Math.abs(x - car.x) < SIGHT && Math.abs(y - car.y) < SIGHT

export const NOBODY = -1

/** The px by which a vehicle's rear cuts corners, as a share of its length. */
const REAR = 0.3

/**
 * The step at which the course meets a body, or NOBODY. The body counts as `lead` px longer at its front. With a berth it has
 * that many px of room around it, and the car's rear has to pass it too.
 */
export function meets({ x, y, ang, w, h }: Body, lead: number, steps = MOST_STEPS, berth = 0): number {
  const farthest = steps * STEP_PX + lead + w + driver.w
  if (Math.abs(x - driver.x) > farthest || Math.abs(y - driver.y) > farthest) return NOBODY
  const cos = Math.cos(ang)
  const sin = Math.sin(ang)
  const crosswise = Math.abs(Math.sin(ang - driver.ang))
  const rear = berth && REAR * driver.w
  const back = w / 2 + rear * (1 - crosswise)
  const side = h / 2 + rear * crosswise
  const room = driver.h / 2 + berth
  for (let step = 0; step < steps; step++) {
    const at = courseAt(step)
    const along = (at.x - x) * cos + (at.y - y) * sin
    const beyond = Math.max(0, -along - back, along - back - lead)
    if (beyond > room) continue
    const beside = Math.max(0, Math.abs((at.y - y) * cos - (at.x - x) * sin) - side)
    if (beyond * beyond + beside * beside < room * room) return step
  }
  return NOBODY
}
