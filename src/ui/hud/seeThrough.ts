// What lies on the glass may cover the very place that the player has to reach: then the town shows through it.
import { useLayoutEffect } from 'preact/hooks'
import { nextStop } from '../../game/run/nextStop.ts'
import { computeView, worldToScreen } from '../../render/c2d/view.ts'

/** From the place to the edge of what shows it, in CSS px: the ring around the customer. */
const STOP_PX = 40

/** A blow doesn't count. */
const unshaken = () => 0.5

function coversStop(card: Element, [x, y]: [number, number]) {
  const { left, right, top, bottom } = card.getBoundingClientRect()
  return x > left - STOP_PX && x < right + STOP_PX && y > top - STOP_PX && y < bottom + STOP_PX
}

const GLASS = '.hud-card, .hud-btn, .district-tab, .melt-bar, .story-tip, .pedal'

/** Looks again after every render of the display. */
export function useSeeThrough() {
  useLayoutEffect(() => {
    const stop = nextStop()
    const place = stop && worldToScreen(computeView({ random: unshaken }), stop.x, stop.y)
    for (const card of document.querySelectorAll(GLASS)) card.toggleAttribute('data-faint', !!place && coversStop(card, place))
  })
}
