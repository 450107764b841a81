// Where a vehicle looks if it was put down without a heading: holding "forward" has to lead on, ideally toward the goal.
import type { Point } from '../../basics/route.ts'
import { controls } from '../drive/controls.ts'
import { grip, limitSpeed, pushForward, readDriver, slowDown } from '../drive/drive.ts'
import { findFooting, footing } from '../drive/footing.ts'
import { pushOutOfGround, shapeHull } from '../drive/hull.ts'
import { restingBody } from '../drive/placeBody.ts'
import { kioskInReach } from '../orders/deliveries.ts'
import { streetsKnown } from '../orders/orders.ts'
import { state } from '../state.ts'
import { nextStop } from './nextStop.ts'

const WAYS = 24
const RIDE_SECONDS = 3
const STEP = 1 / 30
/** A vehicle that still stands after this time, or stands again, gets no farther. */
const START_SECONDS = 0.6
const STANDING = 3
/** A way leads on if it takes the vehicle this share as far as the longest does, or so near to the goal. */
const LEADS_ON = 0.6
const ARRIVED = 36

/** Vehicles slide along kerbs, so free room in a straight line tells little: each way is really driven. */
function tryWay({ x, y }: Point, heading: number, goal: Point) {
  const p = restingBody(x, y, heading)
  state.p = p
  let t = 0
  for (; t < RIDE_SECONDS && (t < START_SECONDS || p.speed > STANDING); t += STEP) {
    findFooting()
    shapeHull(state.veh, footing.handling)
    readDriver(STEP)
    pushForward(STEP)
    grip(STEP)
    slowDown(STEP)
    limitSpeed()
    p.x += p.vx * STEP
    p.y += p.vy * STEP
    pushOutOfGround(p, STEP)
    p.speed = Math.hypot(p.vx, p.vy)
  }
  const dx = p.x - x
  const dy = p.y - y
  const away = Math.hypot(goal.x - x, goal.y - y)
  return {
    heading,
    length: Math.hypot(dx, dy),
    /** How fast the goal comes nearer. */
    pace: (dx * (goal.x - x) + dy * (goal.y - y)) / away / t,
    arrives: Math.hypot(goal.x - p.x, goal.y - p.y) < ARRIVED,
  }
}

/** Waits until the streets around are there, unless the player sets off before. */
export function lookAround() {
  const { p, cam } = state
  const known = streetsKnown(p)
  p.looksAround = !known && p.speed === 0
  if (!known || p.speed > 0) return
  // From a kiosk the way leads to the customer. Where nothing is sold yet, it sets off to the east.
  const goal = (kioskInReach() && state.pendingOrder) || nextStop() || { x: p.x + 1000, y: p.y }

  const { shake } = cam
  const held = { ...controls }
  Object.assign(controls, { up: 1, down: 0, left: 0, right: 0, brake: 0, boost: 0 })
  const ways = Array.from({ length: WAYS }, (_, n) => tryWay(p, (n / WAYS) * Math.PI * 2, goal))
  Object.assign(controls, held)
  state.p = p
  cam.shake = shake
  findFooting()
  shapeHull(state.veh, footing.handling)

  const longest = Math.max(...ways.map(({ length }) => length))
  const leading = ways.filter(({ length, arrives }) => length >= LEADS_ON * longest || arrives)
  p.a = leading.reduce((best, way) => (way.pace > best.pace ? way : best)).heading
}
