// The ground under the vehicle. It's looked up once at the start of a step, before anything moves.
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { vehicleMedium } from '../data/vehicles.ts'
import { floatOverPlayer, state } from '../state.ts'
import { type Ferry, ferryAt } from './ferries.ts'
import { type Handling, handlings } from './handling.ts'

export const footing = {
  handling: handlings.land as Handling,
  surface: Surface.ROAD as Surface,
  onRoad: true,
  /** The ferry on whose deck the vehicle stands. */
  ferry: undefined as Ferry | undefined,
  /** The vehicle is on a ferry at sea or in a crossing, where orders don't spoil. */
  afloat: false,
  /** The share of the vehicle's speed that the ground allows. */
  speed: 1,
}

/** The name of the place to which all ferries come back. */
const HOME = 'VELAMAR'

export function findFerry() {
  footing.ferry = ferryAt(state.p.x, state.p.y)
}

/** Tells a player on the deck that the ferry has sailed, or is home again. */
export function announceFerry() {
  const { ferry } = footing
  if (!ferry) return
  const tell = (text: string) => floatOverPlayer(text, '#9fd7ef')
  if (ferry.justSailed) tell(`\u26f4\ufe0f ${ferry.phase === 'back' ? HOME : ferry.name.toUpperCase()}`)
  if (ferry.justHome) tell(`⚓ ${HOME}`)
  ferry.justSailed = ferry.justHome = false
}

export function findFooting() {
  const { p, veh, vehicleKey, crossing } = state
  footing.handling = handlings[veh.medium ?? vehicleMedium(vehicleKey)]
  footing.surface = world.surfaceAt(p.x, p.y)
  footing.onRoad = footing.surface === Surface.ROAD || footing.surface === Surface.BRIDGE
  footing.afloat = crossing.active || (footing.ferry !== undefined && footing.ferry.phase !== 'docked')
  footing.speed = footing.ferry ? 1 : footing.handling.ground(footing.surface)
}
