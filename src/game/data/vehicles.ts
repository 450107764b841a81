// The vehicle table, made from the catalogue document once.
import type { ShapePart } from '../../assets/partLanguage.ts'
import { vehicleCatalog as catalogue, type Vehicle, type VehicleStats } from '../../assets/vehicles.ts'
import { own } from '../../basics/own.ts'
import { warnOnce } from '../../basics/warnOnce.ts'
import type { Medium } from '../../world/enums.ts'

export type { CargoMount } from '../../assets/renderLook.ts'
export type { Vehicle }

/** A row of the vehicle table. A run drives a copy of it, with the player's paint and upgrades. */
export interface RunVehicle extends VehicleStats {
  name: string
  color: string
  roof: string
  w: number
  h: number
  kind: string
  medium?: Medium
  editorItem?: string
}

interface VehicleCatalogue {
  templates: Record<string, ShapePart[]>
  defaults: Record<string, string[]>
  usualEffects: Record<Medium, Vehicle['effects']>
  vehicles: Record<string, Vehicle>
}

/** The type allows any text as a key, since keys also come from storage and from the map editor. */
export const vehicleCatalog: VehicleCatalogue = catalogue

const entries = Object.entries(vehicleCatalog.vehicles)
const pick = <T>(choose: (vehicle: Vehicle) => T | undefined): Record<string, T> =>
  Object.fromEntries(entries.flatMap(([key, vehicle]) => (choose(vehicle) ? [[key, choose(vehicle) as T]] : [])))

export const VEHICLES: Record<string, RunVehicle> = Object.fromEntries(
  entries.map(([key, { name, stats, color, roof, w, h, kind, medium }]) => [key, { name, ...stats, color, roof, w, h, kind, medium }]),
)
export const FREE_VEHICLES = entries.filter(([, vehicle]) => vehicle.free).map(([key]) => key)
const usual = (medium: Medium) => entries.find(([, vehicle]) => vehicle.usual && vehicle.medium === medium)![0]
export const usualVehicle: Record<Medium, string> = { land: usual('land'), water: usual('water') }
export const VEHICLE_PRICES = pick((vehicle) => vehicle.price)
export const VEHICLE_VOICES = pick((vehicle) => vehicle.voice)

export const vehicleMedium = (key: string): Medium => own(VEHICLES, key)?.medium ?? 'land'

/** The parts of a vehicle's drawing, including those that it shares with others. */
export function vehicleParts(key: string): ShapePart[] {
  const entry = own(vehicleCatalog.vehicles, key)
  const kind = entry?.kind ?? own(VEHICLES, key)?.kind ?? 'car'
  const items = entry?.parts ?? (own(vehicleCatalog.defaults, kind) ?? vehicleCatalog.defaults.car).map((ref) => ({ ref }))
  return items.flatMap((item) => ('ref' in item ? (own(vehicleCatalog.templates, String(item.ref)) ?? []) : [item]))
}

/** "$color" and "$roof" stand for the vehicle's own colours; other colours are returned as they are. */
export function resolveVehiclePaint(token: string, row: Pick<RunVehicle, 'color' | 'roof'>): string {
  if (token === '$color') return row.color
  return token === '$roof' ? row.roof : token
}

export const warnVehicleOnce = (message: string) => warnOnce(`[vehicles] ${message}`)
