// Where the player is sent: needle, map and tips all go by it.
import { nextGateGuide } from '../crossing/channel.ts'
import { state } from '../state.ts'

/** The next gate or the far shore on a crossing, otherwise the waiting customer or a kiosk. A won run leads nowhere. */
export const nextStop = () => (state.won ? null : (nextGateGuide() ?? state.carrying?.customer ?? state.nextKiosk))
