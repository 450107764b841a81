import { useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { VEHICLES } from '../../game/data/vehicles.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { CarouselArrow } from '../kit/CarouselArrow.tsx'
import { CoinIcon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'
import { type AskBuy, BuyButton } from './BuyButton.tsx'
import { VehiclePreview } from './VehiclePreview.tsx'

interface Props {
  keys: string[]
  startKey: string
  askBuy: AskBuy
}

/** The vehicles of one medium, one at a time. */
export function ShopVehicleCarousel({ keys, startKey, askBuy }: Props) {
  const t = useTranslate()
  const [index, setIndex] = useState(Math.max(0, keys.indexOf(startKey)))
  const key = keys[Math.min(index, keys.length - 1)]
  if (!key) return null
  const price = wallet.vehiclePrice(key)
  const owned = wallet.ownsVehicle(key)

  const show = (next: number) => {
    setIndex((next + keys.length) % keys.length)
    SoundEngine.play('menu_move')
  }

  return (
    <>
      <div class="shop-carousel">
        <CarouselArrow back onClick={() => show(index - 1)} />
        <div class={`shop-item shop-item-hero glass-card ${owned ? 'owned' : ''}`}>
          <VehiclePreview vehKey={key} color={wallet.equippedColor(key)?.hex} />
          {owned ? (
            <div class="shop-state ok">{t(price ? 'shop.owned' : 'shop.free')}</div>
          ) : (
            <BuyButton label={VEHICLES[key].name} price={price} askBuy={askBuy} buy={() => wallet.buyVehicle(key)} />
          )}
          {!owned && !wallet.canAfford(price) && (
            <div class="shop-desc">
              {t('shop.needCoins', { n: price - wallet.coins })} <CoinIcon size={12} />
            </div>
          )}
        </div>
        <CarouselArrow onClick={() => show(index + 1)} />
      </div>
      <div class="stage-dots">
        {keys.map((one, i) => (
          <button
            type="button"
            class={`dot ${one === key ? 'on' : ''} ${wallet.ownsVehicle(one) ? 'cleared' : ''}`}
            title={VEHICLES[one].name}
            aria-label={one}
            key={one}
            onClick={() => show(i)}
          />
        ))}
      </div>
    </>
  )
}
