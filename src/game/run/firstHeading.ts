// Chooses the heading of a vehicle that was placed without one: holding "forward" has to lead along a street, toward the goal.
import { streetsKnown } from '../orders/orders.ts'
import { state } from '../state.ts'
import { stepNeedle, streetAhead } from './needle.ts'

/** A player who is faster than this has set off, and the heading is left alone. */
const SETTING_OFF = 30

/** The search for the way takes some frames. For a player who holds "forward" already, up to this many of its steps are made at once. */
const MOST_STEPS = 12

function findBearing() {
  let bearing = streetAhead()
  for (let step = 0; step < MOST_STEPS && bearing === null && state.p.speed > 0; step++) {
    stepNeedle(0)
    bearing = streetAhead()
  }
  return bearing
}

/** Turns the vehicle once the streets are loaded and the way is found, unless the player sets off before. */
export function lookAround() {
  const { p } = state
  const isWaiting = p.speed < SETTING_OFF
  const bearing = isWaiting && streetsKnown(p) ? findBearing() : null
  // The vehicle was placed with a heading of 0. The bearing is added, so that the player's own steering since then counts.
  if (bearing !== null) p.a += bearing
  p.looksAround = isWaiting && bearing === null
}
