import { useRef } from 'preact/hooks'
import { currentProduct, customerLine } from '../../game/orders/products.ts'
import { nextStop } from '../../game/run/nextStop.ts'
import type { CarriedOrder } from '../../game/state.ts'
import { computeView, worldToScreen } from '../../render/c2d/view.ts'
import { useTranslate } from '../kit/useRefresh.ts'

/** Where the quips change: fresh, then these shares of the spoil budget. */
const quipBounds = [0.2, 0.5, 0.8]

/** From where the player has to go to the edge of what shows it, in CSS px: the ring around the customer. */
const STOP_PX = 40

/** A blow doesn't count. */
const unshaken = () => 0.5

/** Whether the place that the player has to reach lies under the card. */
function hidesStop(card: HTMLElement | null): boolean {
  const stop = nextStop()
  if (!card || !stop) return false
  const [x, y] = worldToScreen(computeView({ random: unshaken }), stop.x, stop.y)
  const { left, right, top, bottom } = card.getBoundingClientRect()
  return x > left - STOP_PX && x < right + STOP_PX && y > top - STOP_PX && y < bottom + STOP_PX
}

/** The carried order: for whom, how much of it is still good, and what it has to say. */
export function MeltBar({ order }: { order: CarriedOrder }) {
  const t = useTranslate()
  const card = useRef<HTMLDivElement>(null)
  const spoiled = Math.min(1, order.melt / order.total)
  const rule = currentProduct().spoil ?? 'melt'
  const stage = quipBounds.filter((bound) => spoiled >= bound).length as 0 | 1 | 2 | 3

  return (
    <div class={`melt-bar ${hidesStop(card.current) ? 'faint' : ''}`} ref={card}>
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
