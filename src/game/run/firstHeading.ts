// Where a vehicle looks if it was put down without a heading: holding "forward" has to lead on, and toward the goal.
import { streetsKnown } from '../orders/orders.ts'
import { state } from '../state.ts'
import { streetAhead } from './needle.ts'

/** From this speed on the player has set off, whatever the vehicle looked at. */
const SETTING_OFF = 30

/** Waits until the streets around are there and the way is found, unless the player sets off before. */
export function lookAround() {
  const { p } = state
  const isWaiting = p.speed < SETTING_OFF
  const bearing = isWaiting && streetsKnown(p) ? streetAhead() : null
  // It was put down at 0, and what the player has steered since stays.
  if (bearing !== null) p.a += bearing
  p.looksAround = isWaiting && bearing === null
}
