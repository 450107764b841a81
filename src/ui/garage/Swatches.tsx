import { SoundEngine } from '../../audio/SoundEngine.ts'
import { type PaintColor, paintColors } from '../../game/data/economy.ts'
import { wallet } from '../../game/garage/wallet.ts'
import { CoinIcon, Icon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'

interface Props {
  vehKey: string
  /** Shows prices under the colours, instead of locks on them. */
  priced?: boolean
  /** Called when the player presses a colour that isn't bought yet. */
  onLocked: (color: PaintColor) => void
}

/** The colours for a vehicle: its first one, then the shop's. */
export function Swatches({ vehKey, priced, onLocked }: Props) {
  const t = useTranslate()
  const equipped = wallet.equippedColor(vehKey)
  const equip = (id: string | null) => {
    wallet.equipColor(vehKey, id)
    SoundEngine.play('menu_move')
  }
  return (
    <div class="swatches">
      <button
        type="button"
        class={`swatch stock ${equipped ? '' : 'equipped'}`}
        title={t('shop.stock')}
        aria-label={t('shop.stock')}
        aria-pressed={!equipped}
        onClick={() => equip(null)}
      >
        ↺
      </button>
      {paintColors.map((color) => {
        const { id, name, hex, price } = color
        const owned = wallet.ownsColor(id)
        const on = equipped?.id === id
        const title = owned ? name : `${name} · ${price}`
        return (
          <button
            type="button"
            class={`swatch ${on ? 'equipped' : ''} ${owned ? '' : 'locked'}`}
            style={{ background: hex }}
            title={title}
            aria-label={title}
            aria-pressed={on}
            key={id}
            onClick={() => (owned ? equip(id) : onLocked(color))}
          >
            {on && '✓'}
            {!owned && !priced && <Icon name="lock" size={11} />}
            {!owned && priced && (
              <span class="swatch-price">
                <CoinIcon size={11} /> {price}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
