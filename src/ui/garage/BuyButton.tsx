import { wallet } from '../../game/garage/wallet.ts'
import { CoinIcon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'

export interface Purchase {
  label: string
  price: number
  /** Buys the goods. Returns false if the wallet refused. */
  buy: () => boolean
}
export type AskBuy = (purchase: Purchase) => void

/** A button that first asks whether the player wants to buy. */
export function BuyButton({ askBuy, ...purchase }: Purchase & { askBuy: AskBuy }) {
  const t = useTranslate()
  return (
    <button type="button" class="btn gold shop-buy" disabled={!wallet.canAfford(purchase.price)} onClick={() => askBuy(purchase)}>
      {t('shop.buy')} · <CoinIcon size={14} /> {purchase.price}
    </button>
  )
}
