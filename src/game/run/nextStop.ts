// The player's present goal, which needle, map and tips show.
import { distance, type Point } from '../../basics/route.ts'
import { nextGateGuide } from '../crossing/channel.ts'
import { ferryList } from '../drive/ferries.ts'
import { state } from '../state.ts'

/** The launch that waits to take the player home from the far shore, if the goal lies there. No road leads back. */
const launchHome = (goal: Point) =>
  ferryList().find(
    (ferry) => ferry.far && ferry.phase === 'docked' && Math.hypot(goal.x - ferry.pts[0], goal.y - ferry.pts[1]) < distance(goal, ferry),
  )

/**
 * The next gate or the far shore on a crossing, the launch home after it, otherwise the waiting customer or a kiosk. A won run leads
 * nowhere.
 */
export function nextStop() {
  if (state.won) return null
  const goal = state.carrying?.customer ?? state.nextKiosk
  return nextGateGuide() ?? (goal && launchHome(goal)) ?? goal
}
