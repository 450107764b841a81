// On a crossing boost is earned, and spent while the key is held; everywhere else it is free.
import { translate } from '../../i18n/text.ts'
import { state } from '../state.ts'

/** Shares of the gauge: what is spent in a second, and what has to be left to boost at all. */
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
