// Chooses the heading of a vehicle that was placed without one: holding "forward" has to lead along a street, toward the goal.
import { streetsKnown } from '../orders/orders.ts'
import { state } from '../state.ts'
import { streetAhead } from './needle.ts'

/** A player who is faster than this has set off, and the heading is left alone. */
const SETTING_OFF = 30

/** Turns the vehicle once the streets are loaded and the way is found, unless the player sets off before. */
export function lookAround() {
  const { p } = state
  const isWaiting = p.speed < SETTING_OFF
  const bearing = isWaiting && streetsKnown(p) ? streetAhead() : null
  // The vehicle was placed with a heading of 0. The bearing is added, so that the player's own steering since then counts.
  if (bearing !== null) p.a += bearing
  p.looksAround = isWaiting && bearing === null
}
