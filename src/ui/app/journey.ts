// Moves the player from screen to screen. Every change of screen goes through `send`.
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { Game } from '../../game/run/Game.ts'
import { state } from '../../game/state.ts'
import { analytics } from '../../services/analytics.ts'
import { RemoteContent } from '../../services/content.ts'
import { world } from '../../world/current.ts'
import { isSoon } from '../menus/stages.ts'
import { carryOut } from './commands.ts'
import { type Events, firstPlace, follow, type Place, type Run, screenTraits } from './screenMap.ts'
import { applyScreenTheme } from './theme.ts'

/** The display is rendered in every third frame of the picture. */
const FRAMES_PER_RENDER = 3
const MENU_SURF = 0.55

let place = firstPlace
const listeners = new Set<() => void>()

export const currentPlace = () => place

/** The listener is called on every change of screen, and in every third frame on screens that show the run. */
export function onJourney(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const tell = () => {
  for (const listener of listeners) listener()
}

/** Shows a new screen, and adapts the game behind it and the page around it. */
export function arrive(next: Place) {
  place = next
  // This comes first, so that the screen is shown even if something below fails.
  tell()
  const { screen } = place
  const { held, tour } = screenTraits(place)
  state.paused = held

  if (screen === 'over') {
    // A pause may have cut a won run's thanks short. One more step of the run would start its sounds again behind the results.
    state.over = true
    // Floating texts are removed, since they would stand still behind the results.
    state.floats.length = 0
    const { mode, stage, won, score, deliveries, perfect } = state
    analytics.track('run_end', { mode, stage_id: stage?.id ?? '', won: won ? 1 : 0, score, deliveries, perfect })
  }
  applyScreenTheme(screen, RemoteContent.ui)
  document.body.dataset.gameScreen = screen
  Game.setAttract(tour)
  if (screen !== 'playing') SoundEngine.quiet()
  SoundEngine.resume()
  if (screen !== 'playing') SoundEngine.waves(MENU_SURF)
}

function thisRun(): Run {
  const { mode, stage, stageIdx, vehicleKey, won } = state
  const next = world.STAGES[stageIdx + 1]
  return { mode, stage, stageIdx, vehicleKey, won, nextStage: next && !isSoon(next) ? next : null }
}

export const storyGoesOn = () => thisRun().nextStage !== null

export function send<Name extends keyof Events>(event: Name, ...value: Events[Name]) {
  const road = follow(place, thisRun(), event, ...value)
  if (!road) return
  road.orders.forEach(carryOut)
  arrive(road.place)
}

/** Looks in every frame whether the run has ended or a boat is offered, since the engine never calls the page. */
export function watchRun() {
  let frames = 0
  let frame = requestAnimationFrame(function poll() {
    // The next frame is requested first, so that an error in this one doesn't stop the display.
    frame = requestAnimationFrame(poll)
    if (state.over) send('runOver')
    if (state.lanchaOffer) send('lanchaOffered')
    if (++frames % FRAMES_PER_RENDER === 0 && screenTraits(place).live) tell()
  })
  return () => cancelAnimationFrame(frame)
}
