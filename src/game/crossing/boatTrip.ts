// In explore a boat waits where a one-way ferry starts. It takes the player across and gives the land vehicle back.

import type { Point, Pose } from '../../basics/route.ts'
import { translate } from '../../i18n/text.ts'
import { world } from '../../world/current.ts'
import { VEHICLES, vehicleMedium } from '../data/vehicles.ts'
import { type Ferry, ferryList, ferryPointAt } from '../drive/ferries.ts'
import { placeBody } from '../drive/placeBody.ts'
import { takeVehicle } from '../drive/runVehicle.ts'
import { wallet } from '../garage/wallet.ts'
import { addFloat, state } from '../state.ts'

/** How far along the route a boat is put into the water. */
const LANCHA_START_OFFSET = 70
const OFFER_RADIUS = 90
const OFFER_SPEED = 40
const RETURN_RADIUS = 320

export const lanchaStartPose = (ferry: Ferry): Pose | null => (ferry.pts.length < 2 ? null : ferryPointAt(ferry, LANCHA_START_OFFSET))

export function crossingFloat(text: string) {
  addFloat(state.p.x, state.p.y - 44, text, '#9fd7ef')
}

/** The dearest of the player's boats. */
export function bestOwnedBoat(): string {
  const boats = Object.keys(VEHICLES).filter((key) => vehicleMedium(key) === 'water' && wallet.ownsVehicle(key))
  return boats.sort((a, b) => wallet.vehiclePrice(b) - wallet.vehiclePrice(a))[0] ?? 'panga'
}

export function boardLancha(ferry: Ferry, vehicleKey: string | null = null): true {
  state.landVehicleKey = state.vehicleKey
  takeVehicle(vehicleKey ?? bestOwnedBoat(), 'water')
  const start = lanchaStartPose(ferry)
  if (start) placeBody(state.p, start.x, start.y, start.a)
  crossingFloat(translate('crossing.take'))
  return true
}

export function returnToLand() {
  const { p } = state
  takeVehicle(state.landVehicleKey ?? 'scooter', 'land')
  state.landVehicleKey = null
  const { x, y } = world.reachablePointNear(p.x, p.y, RETURN_RADIUS)
  placeBody(p, x, y)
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
    const start = ferry.pts[0]
    if (ferry.oneWay && start && Math.hypot(start.x - x, start.y - y) <= OFFER_RADIUS) return ferry
  }
}

/**
 * Every step of an explore run: offers the boat to who stops beside it, and ends the trip of who has landed. The step
 * doesn't call it yet: without the crossing, whoever boards would have landed at once.
 */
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
  else if (p.speed > OFFER_SPEED) state.storyTip = translate('crossing.take')
  else if (state.lanchaDeclined !== ferry.id) state.lanchaOffer = ferry.id
}
