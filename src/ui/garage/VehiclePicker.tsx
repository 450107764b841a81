import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { boostKinds } from '../../game/data/economy.ts'
import { usualVehicle, vehicleMedium } from '../../game/data/vehicles.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { state } from '../../game/state.ts'
import type { Medium } from '../../world/enums.ts'
import type { ArmedBoosts, ShopContext } from '../app/screenMap.ts'
import { FocusButton } from '../kit/FocusButton.tsx'
import { CoinIcon, Icon } from '../kit/Icon.tsx'
import { MenuShell } from '../kit/MenuShell.tsx'
import { grouped } from '../kit/numbers.ts'
import { useRefresh, useTranslate } from '../kit/useRefresh.ts'
import { boostsAtHand, boostWords } from './goods.ts'
import { Swatches } from './Swatches.tsx'
import { VehicleChips, vehiclesOf } from './VehicleChips.tsx'
import { VehiclePreview } from './VehiclePreview.tsx'

interface Props {
  /** The stage's brief arms the boosts of story runs. */
  storyMode: boolean
  medium: Medium
  onGo: (vehicleKey: string, armed: ArmedBoosts) => void
  onShop: (context: ShopContext) => void
  onBack: () => void
}

function firstChoice(medium: Medium) {
  const { vehicleKey } = state
  if (wallet.ownsVehicle(vehicleKey) && vehicleMedium(vehicleKey) === medium) return vehicleKey
  return usualVehicle[medium]
}

export function VehiclePicker({ storyMode, medium, onGo, onShop, onBack }: Props) {
  const t = useTranslate()
  useRefresh(wallet.onChange)
  const [choice, setChoice] = useState(() => firstChoice(medium))
  const [armed, setArmed] = useState<ArmedBoosts>({})
  const owned = wallet.ownsVehicle(choice)

  function go() {
    if (!owned) return SoundEngine.play('menu_denied')
    SoundEngine.play('menu_select')
    onGo(choice, armed)
  }
  function choose(key: string) {
    setChoice(key)
    SoundEngine.play(wallet.ownsVehicle(key) ? 'menu_move' : 'menu_denied')
  }
  function buyPaint() {
    SoundEngine.play('menu_denied')
    onShop({ tab: 'colors', veh: choice })
  }

  return (
    <MenuShell
      title={t('picker.title')}
      onBack={onBack}
      // If a boat was offered, "back" leads to the street, not to the menu.
      back={state.lanchaOffer ? t('settings.back') : undefined}
      tool={
        <button
          type="button"
          class="btn secondary coin-tool"
          aria-label={`${t('shop.title')}: ${grouped(wallet.coins)}`}
          onClick={() => onShop({ veh: choice })}
        >
          <Icon name="cart" size={14} /> <CoinIcon size={13} /> {grouped(wallet.coins)}
        </button>
      }
    >
      <div class="picker-wrap picker-layout">
        <div class="picker-veh glass-card">
          <VehiclePreview vehKey={choice} color={wallet.equippedColor(choice)?.hex} />
          <VehicleChips class="vehicles-col" keys={vehiclesOf(medium)} chosen={choice} onChoose={choose} />
          {!owned && (
            <button type="button" class="btn secondary picker-locked" onClick={() => onShop({ tab: 'vehicles', veh: choice })}>
              <Icon name="lock" size={13} /> {t('picker.locked')} · <CoinIcon size={13} /> {wallet.vehiclePrice(choice)}
            </button>
          )}
          <FocusButton class="btn gold" aria-disabled={!owned} onClick={go}>
            {t('picker.go')}
          </FocusButton>
        </div>
        <div class="picker-side glass-card">
          <div class="vehicle-card-title">{t('picker.color')}</div>
          <Swatches vehKey={choice} onLocked={buyPaint} />
        </div>
        {!storyMode && <BoostCard armed={armed} onArm={setArmed} />}
      </div>
    </MenuShell>
  )
}

/** The boosts. Pressing one arms it if the player has any, and buys one otherwise. */
function BoostCard({ armed, onArm }: { armed: ArmedBoosts; onArm: (armed: ArmedBoosts) => void }) {
  const t = useTranslate()

  function press(id: string) {
    const atHand = wallet.boostCount(id) > 0
    if (!atHand && !wallet.buyBoost(id)) return SoundEngine.play('menu_denied')
    SoundEngine.play(atHand ? 'menu_move' : 'menu_ok')
    onArm({ ...armed, [id]: !atHand || !armed[id] })
  }

  return (
    <div class="picker-boostcol glass-card">
      <div class="vehicle-card-title">{t('picker.boosts', { n: boostsAtHand() })}</div>
      {Object.entries(boostKinds).map(([id, { icon, price }]) => {
        const count = wallet.boostCount(id)
        const { name } = boostWords(id)
        return (
          <button
            type="button"
            class={`btn boost-row ${armed[id] && count ? 'gold' : 'secondary'} ${count ? '' : 'empty'}`}
            aria-pressed={armed[id] ?? false}
            aria-disabled={!count && !wallet.canAfford(price)}
            title={count ? name : t('picker.buyboost', { price })}
            key={id}
            onClick={() => press(id)}
          >
            <Icon name={icon} size={14} /> <span class="boost-name">{name}</span>{' '}
            {count ? `×${count}` : <span class="boost-buy">{price} ₡</span>}
          </button>
        )
      })}
    </div>
  )
}
