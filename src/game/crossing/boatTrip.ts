// Boat trips in explore mode: a boat waits where a one-way ferry starts and takes the player across, who then gets the land
// vehicle back.
import type { Point, Pose } from '../../basics/route.ts'
import { translate } from '../../i18n/text.ts'
import { world } from '../../world/current.ts'
import { usualVehicle, VEHICLES, vehicleMedium } from '../data/vehicles.ts'
import { dockAtFarEnd, type Ferry, ferryList, ferryPointAt } from '../drive/ferries.ts'
import { footing } from '../drive/footing.ts'
import { placeBody } from '../drive/placeBody.ts'
import { takeVehicle } from '../drive/runVehicle.ts'
import { wallet } from '../garage/wallet.ts'
import { floatOverPlayer, state } from '../state.ts'
import { crossingInk, startCrossing, tellLanding } from './crossing.ts'

/** The distance along the route, in px, at which a boat is put into the water. */
const LANCHA_START_OFFSET = 70
const OFFER_RADIUS = 90
const OFFER_SPEED = 40
const RETURN_RADIUS = 320

export const lanchaStartPose = (ferry: Ferry): Pose | null => (ferry.cum.length < 2 ? null : ferryPointAt(ferry, LANCHA_START_OFFSET))

/** The player's most expensive boat. */
export function bestOwnedBoat(): string {
  const boats = Object.keys(VEHICLES).filter((key) => vehicleMedium(key) === 'water' && wallet.ownsVehicle(key))
  return boats.sort((a, b) => wallet.vehiclePrice(b) - wallet.vehiclePrice(a))[0] ?? 'panga'
}

export function boardLancha(ferry: Ferry, vehicleKey: string | null = null): true {
  state.landVehicleKey = state.vehicleKey
  takeVehicle(vehicleKey ?? bestOwnedBoat(), 'water')
  const start = lanchaStartPose(ferry)
  if (start) placeBody(state.p, start.x, start.y, start.a)
  floatOverPlayer(translate('crossing.take'), crossingInk.good)
  state.storyTip = ''
  startCrossing(ferry)
  return true
}

export function returnToLand() {
  const { p, crossing } = state
  takeVehicle(state.landVehicleKey ?? usualVehicle.land, 'land')
  state.landVehicleKey = null
  const { x, y } = world.reachablePointNear(p.x, p.y, RETURN_RADIUS)
  placeBody(p, x, y)
  state.storyTip = ''
  tellLanding()
  // No road leads back to the town, so the launch waits there and takes the player home.
  const ferry = ferryList().find(({ id }) => id === crossing.ferry)
  if (ferry) dockAtFarEnd(ferry)
}

export const offeredLancha = (): Ferry | null => ferryList().find(({ id }) => id === state.lanchaOffer) ?? null

export function acceptLancha(vehicleKey: string | null = null): boolean {
  const ferry = offeredLancha()
  state.lanchaOffer = null
  return ferry !== null && boardLancha(ferry, vehicleKey)
}

/** The same boat is offered again only after the player has left every boat behind. */
export function declineLancha() {
  state.lanchaDeclined = state.lanchaOffer
  state.lanchaOffer = null
}

function boatNear({ x, y }: Point) {
  for (const ferry of ferryList()) {
    if (ferry.oneWay && Math.hypot(ferry.pts[0] - x, ferry.pts[1] - y) <= OFFER_RADIUS) return ferry
  }
}

/** Every step of an explore run: offers the boat to a player who stops beside it, and ends the trip of one who has landed. */
export function boatOffer() {
  const { p, vehicleKey, landVehicleKey, crossing } = state
  if (crossing.active) return
  if (vehicleMedium(vehicleKey) === 'water') {
    if (landVehicleKey) returnToLand()
    return
  }
  if (landVehicleKey) return
  const ferry = boatNear(p)
  if (!ferry) state.lanchaOffer = state.lanchaDeclined = null
  else if (footing.afloat) {
    // A player who has just come home on the launch isn't asked to cross again at once.
    state.lanchaDeclined = ferry.id
    if (state.storyTip === translate('crossing.take')) state.storyTip = ''
  } else if (p.speed > OFFER_SPEED) state.storyTip = translate('crossing.take')
  else if (state.lanchaDeclined !== ferry.id) state.lanchaOffer = ferry.id
}
