import { useLayoutEffect } from 'preact/hooks'
import { awayFromStop, STOP_PX } from '../../render/c2d/overlays/seeThrough.ts'

const GLASS = '.hud-card, .hud-btn, .district-tab, .melt-bar, .story-tip, .pedal'

/** After every render of the display, marks what covers the place that the player has to reach. */
export function useSeeThrough() {
  useLayoutEffect(() => {
    for (const card of document.querySelectorAll(GLASS)) {
      const { left, top, width, height } = card.getBoundingClientRect()
      const box = { x: left + width / 2, y: top + height / 2, hw: width / 2, hh: height / 2 }
      card.toggleAttribute('data-faint', awayFromStop(box) < STOP_PX)
    }
  })
}
