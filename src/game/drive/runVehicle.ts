// Which vehicle a run drives.
import type { Medium } from '../../world/enums.ts'
import { FREE_VEHICLES, type RunVehicle, usualVehicle, VEHICLES, vehicleMedium } from '../data/vehicles.ts'
import { applyItemStats } from '../garage/shop.ts'
import { wallet } from '../garage/wallet.ts'
import { state } from '../state.ts'

export const firstFreeVehicle = (medium: Medium) => FREE_VEHICLES.find((key) => vehicleMedium(key) === medium) ?? usualVehicle[medium]

/** The wanted vehicle if it is owned and moves on that medium, else the first free one: with its paint and its parts. */
export function resolveVehicle(vehicleKey: string, medium: Medium = 'land'): { key: string; veh: RunVehicle } {
  const key = wallet.ownsVehicle(vehicleKey) && vehicleMedium(vehicleKey) === medium ? vehicleKey : firstFreeVehicle(medium)
  const color = wallet.equippedColor(key)?.hex ?? VEHICLES[key].color
  return { key, veh: applyItemStats(key, { ...VEHICLES[key], color }, state.progress) }
}

/** From here on the run drives that vehicle. */
export function takeVehicle(vehicleKey: string, medium: Medium) {
  const { key, veh } = resolveVehicle(vehicleKey, medium)
  state.vehicleKey = key
  state.veh = veh
}
