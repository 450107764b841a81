// The player's present goal, which needle, map and tips show.
import { nextGateGuide } from '../crossing/channel.ts'
import { state } from '../state.ts'

/** The next gate or the far shore on a crossing, otherwise the waiting customer or a kiosk. A won run leads nowhere. */
export const nextStop = () => (state.won ? null : (nextGateGuide() ?? state.carrying?.customer ?? state.nextKiosk))
