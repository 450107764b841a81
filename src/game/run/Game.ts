// The engine's facade, through which the page starts runs and changes the engine. It's also the page's global `Game`.
import { weatherOr } from '../../world/editorSettings.ts'
import { acceptLancha, declineLancha, offeredLancha } from '../crossing/boatTrip.ts'
import { channelOf, laneAt } from '../crossing/channel.ts'
import { resetCrossing } from '../crossing/crossing.ts'
import { crossingThings } from '../crossing/hazards.ts'
import { VEHICLES, vehicleMedium } from '../data/vehicles.ts'
import { attachTouch } from '../drive/controls.ts'
import { takeVehicle } from '../drive/runVehicle.ts'
import { boats, gulls, pedestrians, schools, traffic } from '../figures.ts'
import { setTide } from '../sky/tide.ts'
import { state } from '../state.ts'
import { resetProgress } from '../story/districts.ts'
import { tutorialDone, tutorialStepKey } from '../story/tutorial.ts'
import { attachCanvas } from './loop.ts'
import { startArcade, startExplore, startStage, startTutorial } from './starts.ts'
import { setAttract } from './tour.ts'

export const Game = {
  state,
  VEHICLES,
  startArcade,
  startStage,
  startExplore,
  startTutorial,
  crossingThings: () => crossingThings,
  crossingChannel: (ferryId: string) => channelOf(ferryId) ?? null,
  crossingLaneAt(ferryId: string, s: number) {
    const channel = channelOf(ferryId)
    return channel ? laneAt(channel, s) : null
  },
  pools: () => ({ traffic, pedestrians, gulls, boats, schools }),
  tutorialDone,
  tutorialStepKey,
  /** Shows that weather's sky. No storm begins, and a running day goes on behind it, until its next phase shows its own again. */
  setWeather(weather: string) {
    state.weather = weatherOr(weather, state.weather)
  },
  setVehicle: (vehicleKey: string) => takeVehicle(vehicleKey, vehicleMedium(vehicleKey)),
  setTide,
  acceptLancha,
  declineLancha,
  offeredLancha,
  attachCanvas,
  attachTouch,
  setAttract,
  pause() {
    state.paused = !state.paused
  },
  quit() {
    resetCrossing()
    // The menus offer the last run's vehicle again, which isn't the boat of a free trip.
    if (state.landVehicleKey) takeVehicle(state.landVehicleKey, 'land')
    state.running = state.over = state.won = false
    state.armedBoosts = null
  },
  resetProgress,
}

if (typeof window !== 'undefined') Object.assign(window, { Game })
