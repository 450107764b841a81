// Trains never stop for the player: the engine pushes the vehicle off the track. The wagons are as solid as cars.
import { clamp01 } from '../../basics/clamp.ts'
import { world } from '../../world/current.ts'
import { footing } from '../drive/footing.ts'
import { hull } from '../drive/hull.ts'
import { type Train, trains } from '../figures.ts'
import type { PlayerBody } from '../state.ts'
import { bumpInto, feelBlow, touchCar } from './carContacts.ts'

/** A vehicle farther from the engine's middle than this can't touch the train, px. */
const FARTHEST_TOUCH = 140

/** Whether a vehicle whose middle stands here keeps at least two wheels on the street. */
const hasRoom = (x: number, y: number) => !footing.handling.blocked[world.surfaceAt(x, y)]

/**
 * Pushes a vehicle that is ahead of the engine aside, across the track: the nearer the engine, the farther. Returns whether
 * the vehicle is ahead of the engine.
 */
function giveWay(body: PlayerBody, train: Train): boolean {
  const [engine] = train.cars
  const cos = Math.cos(engine.ang)
  const sin = Math.sin(engine.ang)
  const dx = body.x - engine.x
  const dy = body.y - engine.y
  const ahead = dx * cos + dy * sin - engine.w / 2
  if (ahead < 0) return false
  const across = dy * cos - dx * sin
  const turn = body.a - engine.ang
  const berth = engine.h / 2 + hull.radius + hull.offset * Math.abs(Math.sin(turn))
  const far = ahead / (hull.radius + hull.offset * Math.abs(Math.cos(turn)))
  const wanted = berth * clamp01(1 - far * far)
  if (Math.abs(across) >= wanted) return true
  let side = across < 0 ? -1 : 1
  const here = berth * side - across
  const there = -berth * side - across
  if (!hasRoom(body.x - sin * here, body.y + cos * here) && hasRoom(body.x - sin * there, body.y + cos * there)) side = -side
  const way = wanted * side - across
  // The vehicle turns on the way, until it stands beside the track and along it.
  body.a += (Math.atan(Math.tan(engine.ang - body.a)) * way) / (berth * side - across)
  body.x -= sin * way
  body.y += cos * way
  // A vehicle that the engine only brushes isn't thrown.
  if (Math.abs(across) > engine.h / 2) return true
  body.vx = -sin * side * train.v
  body.vy = cos * side * train.v
  feelBlow(train)
  return true
}

/** Lets trains push the player's vehicle, even onto the kerb where the street is too narrow for both. */
export function bumpTrains(body: PlayerBody) {
  // Boats pass under the bridges.
  if (footing.handling.feelsBanks) return
  for (const train of trains) {
    if (Math.hypot(train.x - body.x, train.y - body.y) > FARTHEST_TOUCH) train.struck = false
    else if (!giveWay(body, train)) {
      for (const wagon of train.cars) if (touchCar(body, wagon) && bumpInto(body, wagon.ang, train.v)) feelBlow(train)
    }
  }
}
