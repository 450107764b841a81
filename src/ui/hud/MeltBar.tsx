import { currentProduct, customerLine } from '../../game/orders/products.ts'
import type { CarriedOrder } from '../../game/state.ts'
import { useTranslate } from '../kit/useRefresh.ts'

/** The shares of the budget at which the order's remark changes. */
const quipBounds = [0.2, 0.5, 0.8]

/** The carried order: its customer, how fresh it still is, and its remark. */
export function MeltBar({ order }: { order: CarriedOrder }) {
  const t = useTranslate()
  const spoiled = Math.min(1, order.melt / order.total)
  const rule = currentProduct().spoil ?? 'melt'
  const stage = quipBounds.filter((bound) => spoiled >= bound).length as 0 | 1 | 2 | 3

  return (
    <div class="melt-bar">
      <div class="row">
        <span class="name">→ {order.customer.name}</span>
        <span class="pct">
          {Math.round((1 - spoiled) * 100)}
          {t(`hud.keep.${rule}`)}
        </span>
      </div>
      <div class="bar">
        <div class="fill" style={{ width: `${spoiled * 100}%` }} />
      </div>
      <div class="quip">
        {t(`quip.${rule}.${stage}`)} <span class="says">· {customerLine(order.customer, order.product)}</span>
      </div>
    </div>
  )
}
