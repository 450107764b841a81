// Where the player is sent: needle, map and tips all go by it.
import { nextGateGuide } from '../crossing/channel.ts'
import { state } from '../state.ts'

/** On a crossing its next gate or the far shore, else whoever waits for the order, or a kiosk. A won run leads nowhere. */
export const nextStop = () => (state.won ? null : (nextGateGuide() ?? state.carrying?.customer ?? state.nextKiosk))
