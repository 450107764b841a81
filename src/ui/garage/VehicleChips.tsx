import { VEHICLES, vehicleMedium } from '../../game/data/vehicles.ts'
import { wallet } from '../../game/garage/wallet.ts'
import type { Medium } from '../../world/enums.ts'
import { Icon } from '../kit/Icon.tsx'

export const vehiclesOf = (medium: Medium) => Object.keys(VEHICLES).filter((key) => vehicleMedium(key) === medium)

interface Props {
  class: string
  keys: string[]
  chosen: string
  onChoose: (key: string) => void
}

/** A row of vehicles by name. Those that aren't bought yet have a lock. */
export const VehicleChips = ({ class: name, keys, chosen, onChoose }: Props) => (
  <div class={name}>
    {keys.map((key) => (
      <button
        type="button"
        class={`vchip ${key === chosen ? 'active' : ''} ${wallet.ownsVehicle(key) ? '' : 'locked'}`}
        aria-pressed={key === chosen}
        key={key}
        onClick={() => onChoose(key)}
      >
        {!wallet.ownsVehicle(key) && <Icon name="lock" size={12} />} {VEHICLES[key].name}
      </button>
    ))}
  </div>
)
