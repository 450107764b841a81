import { wallet } from '../../game/garage/wallet.ts'
import { CoinIcon } from '../kit/Icon.tsx'
import { useTranslate } from '../kit/useRefresh.ts'

export interface Purchase {
  label: string
  price: number
  /** Whether the wallet agreed. */
  buy: () => boolean
}
export type AskBuy = (purchase: Purchase) => void

/** Nothing is bought without being asked about first. */
export function BuyButton({ askBuy, ...purchase }: Purchase & { askBuy: AskBuy }) {
  const t = useTranslate()
  return (
    <button type="button" class="btn gold shop-buy" disabled={!wallet.canAfford(purchase.price)} onClick={() => askBuy(purchase)}>
      {t('shop.buy')} · <CoinIcon size={14} /> {purchase.price}
    </button>
  )
}
