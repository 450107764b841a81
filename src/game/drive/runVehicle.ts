// Chooses the vehicle for a run.
import type { Medium } from '../../world/enums.ts'
import { FREE_VEHICLES, type RunVehicle, usualVehicle, VEHICLES, vehicleMedium } from '../data/vehicles.ts'
import { applyItemStats } from '../garage/shop.ts'
import { wallet } from '../garage/wallet.ts'
import { state } from '../state.ts'

export const firstFreeVehicle = (medium: Medium) => FREE_VEHICLES.find((key) => vehicleMedium(key) === medium) ?? usualVehicle[medium]

/** The wanted vehicle if the player owns it and it moves on the medium, or else the first free one. It has its paint and upgrades. */
export function resolveVehicle(vehicleKey: string, medium: Medium = 'land'): { key: string; veh: RunVehicle } {
  const key = wallet.ownsVehicle(vehicleKey) && vehicleMedium(vehicleKey) === medium ? vehicleKey : firstFreeVehicle(medium)
  const color = wallet.equippedColor(key)?.hex ?? VEHICLES[key].color
  return { key, veh: applyItemStats(key, { ...VEHICLES[key], color }, state.progress) }
}

/** Changes the run's vehicle. */
export function takeVehicle(vehicleKey: string, medium: Medium) {
  const { key, veh } = resolveVehicle(vehicleKey, medium)
  state.vehicleKey = key
  state.veh = veh
}
