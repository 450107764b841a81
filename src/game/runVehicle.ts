// Which vehicle a run drives.
import type { Medium } from '../world/enums.ts'
import { state } from './state.ts'
import { FREE_VEHICLES, type RunVehicle, VEHICLES, vehicleMedium } from './vehicles.ts'

const lastResort: Record<Medium, string> = { land: 'scooter', water: 'panga' }

export const firstFreeVehicle = (medium: Medium) => FREE_VEHICLES.find((key) => vehicleMedium(key) === medium) ?? lastResort[medium]

/** The wanted vehicle if it is owned and moves on that medium, else the first free one that does. */
export function resolveVehicle(vehicleKey: string, medium: Medium = 'land'): { key: string; veh: RunVehicle } {
  const key = VEHICLES[vehicleKey] && vehicleMedium(vehicleKey) === medium ? vehicleKey : firstFreeVehicle(medium)
  return { key, veh: { ...VEHICLES[key] } }
}

export function takeVehicle(vehicleKey: string, medium: Medium) {
  const { key, veh } = resolveVehicle(vehicleKey, medium)
  state.vehicleKey = key
  state.veh = veh
}
