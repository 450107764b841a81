// The boost gauge of the crossing. There boost has to be earned, and is used up while the key is held. Elsewhere it's free.
import { translate } from '../../i18n/text.ts'
import { state } from '../state.ts'

/** The share of the gauge that is used up per second, and the least share with which the player can boost. */
const DRAIN = 0.45
const LEAST = 0.05

export const crossingBoostUsable = () => !state.crossing.active || state.crossing.boost > LEAST

export function drainCrossingBoost(dt: number) {
  const { crossing } = state
  if (crossing.active) crossing.boost = Math.max(0, crossing.boost - DRAIN * dt)
}

export function gainCrossingBoost(share: number) {
  const { crossing } = state
  const before = crossing.boost
  crossing.boost = Math.min(1, before + share)
  if (before < 1 && crossing.boost === 1) state.storyTip = translate('crossing.boostReady')
}
