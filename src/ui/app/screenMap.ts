// The map of all menus. The player is always at one place. An event there leads along a road to the next screen; the road also
// tells what is remembered and which orders the game gets. Nothing here changes the game itself.
import type { Weather } from '../../assets/weathers.ts'
import { vehicleMedium } from '../../game/data/vehicles.ts'
import { stageMedium } from '../../game/run/starts.ts'
import type { GameState } from '../../game/state.ts'
import type { GameMode, Screen } from '../../world/enums.ts'
import type { Stage } from '../../world/manifestTypes.ts'

export type ArmedBoosts = Record<string, boolean>
export interface ShopContext {
  tab?: string
  veh?: string
}

export interface Place {
  screen: Screen
  /** The index of the story stage that is being set up, and the vehicle chosen for it. */
  stageChoice: { idx: number; vehicleKey?: string } | null
  chosenMode: Exclude<GameMode, 'tutorial'> | null
  /** The arcade or explore run that is being set up or played. */
  pendingRun: { vehicleKey: string; armedBoosts: ArmedBoosts; weather?: Weather } | null
  shopContext: ShopContext | null
  settingsOpener: 'title' | 'paused'
  shopOpener: 'title' | 'vehpick' | 'lanchapick'
}

export const firstPlace: Place = {
  screen: 'boot',
  stageChoice: null,
  chosenMode: null,
  pendingRun: null,
  shopContext: null,
  settingsOpener: 'title',
  shopOpener: 'title',
}

/**
 * The effect of each screen on the game behind it. `held` stops the run, `tour` lets the camera wander over the town, and `live`
 * screens are rendered again and again because they show the run. With `asOpener` all stays as on the screen that opened this one.
 */
const screens: Record<Screen, { held?: true; tour?: true; live?: true; asOpener?: 'settingsOpener' | 'shopOpener' }> = {
  boot: { tour: true },
  intro: { tour: true },
  title: { tour: true },
  stagepick: { tour: true },
  vehpick: { tour: true },
  brief: {},
  modebrief: { tour: true },
  tutbrief: { tour: true },
  lanchapick: { held: true },
  playing: { live: true },
  paused: { held: true, live: true },
  // The results are live since an ad may become ready while they are shown.
  over: { live: true },
  settings: { asOpener: 'settingsOpener' },
  supporters: { tour: true },
  shop: { asOpener: 'shopOpener' },
}

export function screenTraits(place: Place) {
  const { asOpener, ...own } = screens[place.screen]
  const { held = false, tour = false } = asOpener ? screens[place[asOpener]] : own
  return { held, tour, live: own.live ?? false }
}

export interface Events {
  booted: [introSeen: boolean]
  done: []
  pickMode: [mode: GameMode]
  settings: []
  supporters: []
  shop: [context: ShopContext | null]
  tutorial: []
  back: []
  startStage: [idx: number]
  pickVehicle: [vehicleKey: string, armedBoosts: ArmedBoosts]
  go: [choice: { armedBoosts?: ArmedBoosts; weather?: Weather }]
  pause: []
  /** The player pressed P or Escape. */
  pauseKey: []
  runOver: []
  lanchaOffered: []
  restart: []
  next: []
  /** The player earned one more minute by watching an ad. */
  continueRun: []
}

export interface Orders {
  fullscreen(): void
  arm(boosts: ArmedBoosts | null): void
  startStage(idx: number, vehicleKey?: string): void
  startArcade(run: { vehicleKey: string; weather?: Weather }): void
  startExplore(run: { vehicleKey: string }): void
  startTutorial(run: { vehicleKey: string }): void
  continueRun(): void
  endRun(): void
  acceptLancha(vehicleKey: string): void
  declineLancha(): void
}
export type Order = { [Name in keyof Orders]: [Name, ...Parameters<Orders[Name]>] }[keyof Orders]

/** The facts about the run and the world that decide where roads lead. */
export interface Run extends Pick<GameState, 'mode' | 'stage' | 'stageIdx' | 'vehicleKey' | 'won'> {
  /** The next stage of the story, unless it's still closed to everybody. */
  nextStage: Stage | null
}

interface Road extends Partial<Omit<Place, 'screen'>> {
  to: Screen
  orders?: Order[]
}
type Roads = {
  [From in Screen]?: { [Name in keyof Events]?: (place: Place, run: Run, ...value: Events[Name]) => Road | null }
}

const toTitle = (): Road => ({ to: 'title' })
const toTutorial = (): Road => ({ to: 'tutbrief' })
const endToTitle = (): Road => ({ to: 'title', orders: [['endRun']] })
/** A pause. In a won run it leads straight to the results. */
const pausing = (_: Place, { won }: Run): Road => ({ to: won ? 'over' : 'paused' })
const resuming = (): Road => ({ to: 'playing' })

const startTutorial = (_: Place, { vehicleKey }: Run): Road => ({
  to: 'playing',
  orders: [['fullscreen'], ['startTutorial', { vehicleKey }]],
})

function playAgain(place: Place, run: Run): Road {
  const { mode, stage, stageIdx, vehicleKey } = run
  if (mode === 'tutorial') return startTutorial(place, run)
  if (mode === 'explore') return { to: 'playing', orders: [['fullscreen'], ['startExplore', { vehicleKey }]] }
  if (stage) return { to: 'playing', orders: [['fullscreen'], ['startStage', stageIdx, vehicleKey]] }
  return { to: 'playing', orders: [['fullscreen'], ['startArcade', { vehicleKey, weather: place.pendingRun?.weather }]] }
}

const openShopFrom =
  (shopOpener: Place['shopOpener']) =>
  (_: Place, __: Run, shopContext: ShopContext | null): Road => ({ to: 'shop', shopContext, shopOpener })

const roads: Roads = {
  boot: { booted: (_, __, introSeen) => ({ to: introSeen ? 'title' : 'intro' }) },
  intro: { done: toTutorial },
  title: {
    pickMode: (_, __, mode) => ({
      ...(mode === 'tutorial' ? { to: 'tutbrief' } : { to: mode === 'story' ? 'stagepick' : 'vehpick', chosenMode: mode }),
      orders: [['fullscreen']],
    }),
    settings: () => ({ to: 'settings', settingsOpener: 'title' }),
    supporters: () => ({ to: 'supporters' }),
    shop: openShopFrom('title'),
  },
  stagepick: {
    startStage: (_, __, idx) => ({ to: 'vehpick', stageChoice: { idx } }),
    back: toTitle,
  },
  vehpick: {
    pickVehicle: ({ chosenMode, stageChoice }, _, vehicleKey, armedBoosts) =>
      chosenMode === 'story' && stageChoice
        ? { to: 'brief', stageChoice: { ...stageChoice, vehicleKey } }
        : { to: 'modebrief', pendingRun: { vehicleKey, armedBoosts } },
    shop: openShopFrom('vehpick'),
    back: ({ chosenMode }) => ({ to: chosenMode === 'story' ? 'stagepick' : 'title' }),
  },
  brief: {
    go: ({ stageChoice }, _, { armedBoosts = null }) =>
      stageChoice && {
        to: 'playing',
        orders: [['fullscreen'], ['arm', armedBoosts], ['startStage', stageChoice.idx, stageChoice.vehicleKey]],
      },
  },
  modebrief: {
    go: ({ pendingRun, chosenMode }, _, { weather }) => {
      if (!pendingRun) return null
      const { vehicleKey, armedBoosts } = pendingRun
      const start: Order = chosenMode === 'explore' ? ['startExplore', { vehicleKey }] : ['startArcade', { vehicleKey, weather }]
      return { to: 'playing', pendingRun: { ...pendingRun, weather }, orders: [['fullscreen'], ['arm', armedBoosts], start] }
    },
  },
  tutbrief: { go: startTutorial },
  playing: {
    pause: pausing,
    pauseKey: pausing,
    runOver: () => ({ to: 'over' }),
    lanchaOffered: () => ({ to: 'lanchapick' }),
  },
  lanchapick: {
    pickVehicle: (_, __, vehicleKey) => ({ to: 'playing', orders: [['acceptLancha', vehicleKey]] }),
    shop: openShopFrom('lanchapick'),
    back: () => ({ to: 'playing', orders: [['declineLancha']] }),
  },
  paused: {
    done: resuming,
    pauseKey: resuming,
    restart: playAgain,
    settings: () => ({ to: 'settings', settingsOpener: 'paused' }),
    back: endToTitle,
  },
  over: {
    restart: playAgain,
    continueRun: () => ({ to: 'playing', orders: [['continueRun']] }),
    next: (_, { nextStage, stageIdx, vehicleKey }) => {
      if (!nextStage) return endToTitle()
      const fits = vehicleMedium(vehicleKey) === stageMedium(nextStage)
      return {
        to: fits ? 'brief' : 'vehpick',
        stageChoice: fits ? { idx: stageIdx + 1, vehicleKey } : { idx: stageIdx + 1 },
        orders: [['endRun']],
      }
    },
    back: endToTitle,
  },
  settings: {
    back: ({ settingsOpener }) => ({ to: settingsOpener }),
    tutorial: ({ settingsOpener }) => ({ to: 'tutbrief', orders: settingsOpener === 'paused' ? [['endRun']] : [] }),
    supporters: ({ settingsOpener }) => (settingsOpener === 'title' ? { to: 'supporters' } : null),
  },
  supporters: { back: toTitle },
  shop: { back: ({ shopOpener }) => ({ to: shopOpener, shopContext: null, shopOpener: 'title' }) },
}

/** The place to which an event leads, and the game's orders in their sequence. Null if the event has no meaning here. */
export function follow<Name extends keyof Events>(place: Place, run: Run, event: Name, ...value: Events[Name]) {
  const road = roads[place.screen]?.[event] as ((place: Place, run: Run, ...value: Events[Name]) => Road | null) | undefined
  const found = road?.(place, run, ...value)
  if (!found) return null
  const { to, orders = [], ...remembered } = found
  return { place: { ...place, ...remembered, screen: to }, orders }
}
