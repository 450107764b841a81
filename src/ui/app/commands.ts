// Carries out the orders of `screenMap.ts`.
import { Game } from '../../game/run/Game.ts'
import { addTime, state } from '../../game/state.ts'
import { analytics } from '../../services/analytics.ts'
import { requestFullscreenLandscape } from '../kit/fullscreen.ts'
import type { Order, Orders } from './screenMap.ts'

const CONTINUE_S = 60

const orders: Orders = {
  fullscreen: requestFullscreenLandscape,
  // This order comes before the run's start, whose first step takes the boosts out of stock.
  arm: (boosts) => {
    state.armedBoosts = boosts
  },
  startStage: Game.startStage,
  startArcade: Game.startArcade,
  startExplore: Game.startExplore,
  startTutorial: Game.startTutorial,
  continueRun() {
    addTime(state, CONTINUE_S)
    state.over = state.won = false
    state.usedAdContinue = true
  },
  endRun() {
    const { running, over, mode, score, deliveries } = state
    if (running && !over) analytics.track('run_quit', { mode, score, deliveries })
    Game.quit()
  },
  acceptLancha: Game.acceptLancha,
  declineLancha: Game.declineLancha,
}

export function carryOut([name, ...values]: Order) {
  ;(orders[name] as (...values: unknown[]) => void)(...values)
}
