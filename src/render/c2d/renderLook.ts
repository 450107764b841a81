// Reads the look document for each vehicle: its effects, and the way it carries an order. The vehicle's own entry chooses from the
// document and may change the parameters.
import { type LookEffect, renderLook } from '../../assets/renderLook.ts'
import { own } from '../../basics/own.ts'
import { type CargoMount, vehicleCatalog, warnVehicleOnce } from '../../game/data/vehicles.ts'

type EffectParams = Record<string, number | string>

export interface VehicleEffect {
  id: string
  effect: LookEffect
  /** The effect's parameters, replaced by the vehicle's own where it has some. */
  cfg: EffectParams
}

export { renderLook }

const effects = Object.entries<LookEffect>(renderLook.vehicle)
const { _fallback: fallbackStyle, ...styles } = renderLook.cargo
const cargoStyles = new Map<string, { mount: CargoMount }>(Object.entries(styles))

/** Works something out once for each vehicle, since the catalogue never changes and painters ask in every frame. */
function oncePerVehicle<T>(make: (key: string) => T): (key: string) => T {
  const made = new Map<string, T>()
  return (key) => {
    let answer = made.get(key)
    if (answer === undefined) made.set(key, (answer = make(key)))
    return answer
  }
}

/** A vehicle's effects, in the order in which they are painted. Vehicles of the map editor have none. */
export const vehicleEffects = oncePerVehicle((key): readonly VehicleEffect[] => {
  const vehicle = own(vehicleCatalog.vehicles, key)
  const wanted = (vehicle ? (vehicle.effects ?? vehicleCatalog.usualEffects[vehicle.medium]) : {}) as Record<string, EffectParams>
  for (const id in wanted) {
    if (!effects.some(([known]) => known === id)) {
      warnVehicleOnce(`vehicle "${key}" asks for effect "${id}", which no painter implements`)
    }
  }
  return effects
    .filter(([id]) => Object.hasOwn(wanted, id))
    .map(([id, effect]) => ({ id, effect, cfg: { ...effect.params, ...wanted[id] } }))
})

/** The style and the place in which a vehicle carries the order. */
export const vehicleCargo = oncePerVehicle((key): { style: string; mount: CargoMount } => {
  const cargo = own(vehicleCatalog.vehicles, key)?.cargo
  const style = cargo?.style ?? fallbackStyle
  const { mount } = cargoStyles.get(style) ?? cargoStyles.get(fallbackStyle)!
  return { style, mount: { ...mount, ...cargo?.mount } }
})
