// Contacts between the player's vehicle and cars. Cars are solid, but they never hold the player fast.
import { clamp } from '../../basics/clamp.ts'
import { shakeCamera } from '../camera.ts'
import { footing } from '../drive/footing.ts'
import { type Contact, hull, probeHull } from '../drive/hull.ts'
import { type TrafficCar, traffic } from '../figures.ts'
import { spoilOrder } from '../orders/deliveries.ts'
import { type PlayerBody, state } from '../state.ts'

/** Cars more px away can be skipped: no vehicle is longer than this, and only half of each lies between their middles. */
const FARTHEST_TOUCH = 60

/** The result of `touchCar`. The next call overwrites it. */
const contact: Contact = { depth: 0, nx: 0, ny: 0 }

type CarBody = Pick<TrafficCar, 'x' | 'y' | 'ang' | 'w' | 'h'>

/** Finds the deepest contact between the vehicle's hull and the car, if there is any. The normal points away from the car. */
export function touchCar({ x, y, a }: PlayerBody, car: CarBody): boolean {
  const cos = Math.cos(car.ang)
  const sin = Math.sin(car.ang)
  contact.depth = 0
  for (let side = hull.offset ? -1 : 0; side <= 1; side += 2) {
    const dx = x + side * hull.offset * Math.cos(a) - car.x
    const dy = y + side * hull.offset * Math.sin(a) - car.y
    const along = dx * cos + dy * sin
    const across = dy * cos - dx * sin
    let outX = along - clamp(along, -car.w / 2, car.w / 2)
    let outY = across - clamp(across, -car.h / 2, car.h / 2)
    let distance = Math.hypot(outX, outY)
    let depth = hull.radius - distance
    if (!distance) {
      // If the circle's centre lies inside the car, the way out leads through the nearest side.
      const toEnd = car.w / 2 - Math.abs(along)
      const toSide = car.h / 2 - Math.abs(across)
      if (toEnd < toSide) outX = along < 0 ? -1 : 1
      else outY = across < 0 ? -1 : 1
      distance = 1
      depth = hull.radius + Math.min(toEnd, toSide)
    }
    if (depth <= contact.depth) continue
    contact.depth = depth
    contact.nx = (outX * cos - outY * sin) / distance
    contact.ny = (outX * sin + outY * cos) / distance
  }
  return contact.depth > 0
}

/** The least speed of a blow. A slower vehicle only leans on the car. */
const BLOW_SPEED = 150
const BLOW_SPOILS = 0.35
/** The least seconds between two blows that can spoil an order. */
const BLOW_PAUSE = 1.5

export function feelBlow(car: Pick<TrafficCar, 'struck'>) {
  if (car.struck) return
  car.struck = true
  shakeCamera(6)
  if (state.hitT > 0) return
  state.hitT = BLOW_PAUSE
  if (state.carrying && Math.random() < BLOW_SPOILS) spoilOrder('blow')
}

/**
 * Pushes the vehicle out of the thing that it touches, which moves at the speed `v`, and takes away its speed toward the thing.
 * Returns whether that was a blow by the player. A car that drives into a resting vehicle isn't one.
 */
export function bumpInto(body: PlayerBody, ang: number, v: number): boolean {
  const { depth, nx, ny } = contact
  body.x += nx * depth
  body.y += ny * depth
  const own = body.vx * nx + body.vy * ny
  const into = own - (Math.cos(ang) * nx + Math.sin(ang) * ny) * v
  if (into >= 0) return false
  body.vx -= into * nx
  body.vy -= into * ny
  return Math.max(own, into) < -BLOW_SPEED
}

/** Pushes the vehicle away from cars. If a wall leaves no room for that, the car passes through it. */
export function bumpCars(body: PlayerBody) {
  // Boats are left out, since they pass under the bridges.
  if (footing.handling.feelsBanks) return
  for (let i = 0; i < traffic.length; i++) {
    const car = traffic[i]
    if (Math.abs(car.x - body.x) > FARTHEST_TOUCH || Math.abs(car.y - body.y) > FARTHEST_TOUCH) continue
    if (!touchCar(body, car)) continue
    const { depth, nx, ny } = contact
    if (!probeHull(body.x + nx * depth, body.y + ny * depth) && bumpInto(body, car.ang, car.v)) feelBlow(car)
  }
}
