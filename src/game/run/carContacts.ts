// Cars are as solid as walls, but they move, and none holds the player fast.
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { clamp } from '../../basics/clamp.ts'
import { shakeCamera } from '../camera.ts'
import { footing } from '../drive/footing.ts'
import { type Contact, hull, probeHull } from '../drive/hull.ts'
import { type TrafficCar, traffic } from '../figures.ts'
import { spoilOrder } from '../orders/deliveries.ts'
import { type PlayerBody, state } from '../state.ts'

/** Neither a car nor the player's vehicle is longer than twice that. */
const FARTHEST_TOUCH = 60

/** The answer of `touchCar`, overwritten by the next. */
const contact: Contact = { depth: 0, nx: 0, ny: 0 }

type CarBody = Pick<TrafficCar, 'x' | 'y' | 'ang' | 'w' | 'h'>

/** The deepest contact of the vehicle's hull with the car's body; the normal points away from the car. */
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
      // The centre lies inside: out through the nearest side.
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

/** A vehicle that meets a car more slowly than this only leans on it. */
const BLOW_SPEED = 150
const BLOW_SPOILS = 0.35
/** Between two blows that can spoil an order. */
const BLOW_PAUSE = 1.5

export function feelBlow(car: Pick<TrafficCar, 'struck'>) {
  if (car.struck) return
  car.struck = true
  shakeCamera(6)
  SoundEngine.play('bump')
  if (state.hitT > 0) return
  state.hitT = BLOW_PAUSE
  if (state.carrying && Math.random() < BLOW_SPOILS) spoilOrder('blow')
}

/**
 * Pushes the vehicle out of what it touches, which moves at that speed, and takes the speed that it had into it. Answers
 * whether that was a blow: it isn't the player's when a car comes up to a vehicle at rest.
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

/** Where a wall leaves no room, the car passes through. */
export function bumpCars(body: PlayerBody) {
  // Boats pass under the bridges.
  if (footing.handling.feelsBanks) return
  for (let i = 0; i < traffic.length; i++) {
    const car = traffic[i]
    if (Math.abs(car.x - body.x) > FARTHEST_TOUCH || Math.abs(car.y - body.y) > FARTHEST_TOUCH) continue
    if (!touchCar(body, car)) continue
    const { depth, nx, ny } = contact
    if (!probeHull(body.x + nx * depth, body.y + ny * depth) && bumpInto(body, car.ang, car.v)) feelBlow(car)
  }
}
