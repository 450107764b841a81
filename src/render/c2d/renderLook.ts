// What several painters share: the effects around a vehicle, how it carries an order, the sun's shadows, the heights
// of buildings. The document says what there is; a vehicle's own entry selects and tunes.
import { type LookEffect, renderLook } from '../../assets/renderLook.ts'
import { own } from '../../basics/own.ts'
import { type CargoMount, vehicleCatalog, warnVehicleOnce } from '../../game/data/vehicles.ts'

type EffectParams = Record<string, number | string>

export interface VehicleEffect {
  id: string
  effect: LookEffect
  /** The effect's parameters with the vehicle's own laid over them. */
  cfg: EffectParams
}

export { renderLook }

const effects = Object.entries<LookEffect>(renderLook.vehicle)
const { _fallback: fallbackStyle, ...styles } = renderLook.cargo
const cargoStyles = new Map<string, { mount: CargoMount }>(Object.entries(styles))

/** Painters ask in every frame, and the catalogue never changes. */
function oncePerVehicle<T>(make: (key: string) => T): (key: string) => T {
  const made = new Map<string, T>()
  return (key) => {
    let answer = made.get(key)
    if (answer === undefined) made.set(key, (answer = make(key)))
    return answer
  }
}

/** The effects that a vehicle asks for, in the order in which they are painted. */
export const vehicleEffects = oncePerVehicle((key): readonly VehicleEffect[] => {
  const wanted = (own(vehicleCatalog.vehicles, key)?.effects ?? {}) as Record<string, EffectParams>
  for (const id in wanted) {
    if (!effects.some(([known]) => known === id)) {
      warnVehicleOnce(`vehicle "${key}" asks for effect "${id}", which no painter implements`)
    }
  }
  return effects
    .filter(([id]) => Object.hasOwn(wanted, id))
    .map(([id, effect]) => ({ id, effect, cfg: { ...effect.params, ...wanted[id] } }))
})

/** How a vehicle carries the order, and where. */
export const vehicleCargo = oncePerVehicle((key): { style: string; mount: CargoMount } => {
  const cargo = own(vehicleCatalog.vehicles, key)?.cargo
  const style = cargo?.style ?? fallbackStyle
  const { mount } = cargoStyles.get(style) ?? cargoStyles.get(fallbackStyle)!
  return { style, mount: { ...mount, ...cargo?.mount } }
})
