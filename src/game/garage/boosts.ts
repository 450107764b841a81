// The boosts that the player has armed for a run: the game's own two, and those of the map editor's shop.
import { own } from '../../basics/own.ts'
import { numberOr } from '../../world/editorSettings.ts'
import { boostKinds } from '../data/economy.ts'
import { type EditorBoost, state } from '../state.ts'
import { wallet } from './wallet.ts'

/** The effects of the game's own boosts. The times are in seconds. */
const ownBoosts: Record<string, (run: typeof state) => void> = {
  icepack: (run) => (run.icepackT = 30),
  headstart: (run) => (run.headstartT = 5),
}

/**
 * Starts the armed boosts that the player has in stock, which uses them up. Called when the run's clock starts, so that a run
 * whose streets never load costs nothing.
 */
export function armBoosts() {
  const armed = state.armedBoosts ?? {}
  state.armedBoosts = null
  for (const id in armed) {
    const kind = own(boostKinds, id)
    if (!armed[id] || !kind || !wallet.useBoost(id)) continue
    if (Object.hasOwn(ownBoosts, id)) ownBoosts[id](state)
    else {
      const { effect = '', value, duration } = kind
      state.editorBoosts[id] = { effect, value: numberOr(value, 1), remaining: Math.max(0, numberOr(duration, 0)) }
    }
  }
}

export function tickEditorBoosts(dt: number) {
  for (const id in state.editorBoosts) {
    const boost = state.editorBoosts[id]
    boost.remaining = Math.max(0, boost.remaining - dt)
  }
}

/** The active boost with an effect: "turbo", "grip-multiplier", "speed-multiplier" or "melt-freeze". */
export function activeEditorBoost(effect: string): EditorBoost | null {
  for (const id in state.editorBoosts) {
    const boost = state.editorBoosts[id]
    if (boost.effect === effect && boost.remaining > 0) return boost
  }
  return null
}
