// The boat's crossing of the estuary, as the rest of a run meets it. No boat crosses yet, and these are the answers.
import { newCrossing, state } from '../state.ts'

export function resetCrossing() {
  state.crossing = newCrossing()
}

/** Has its place in the step; while no boat crosses there is nothing to move. */
export const stepCrossing = () => state.crossing.active
