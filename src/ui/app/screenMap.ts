// Where every button leads. The player stands at one place in the menus; an event there leads down a road to the next
// screen, with what is remembered on the way and the orders that the game gets. Nothing here touches the game itself.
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
  /** The story stage being set up, by its index, and the vehicle chosen for it. */
  stageChoice: { idx: number; vehicleKey?: string } | null
  chosenMode: Exclude<GameMode, 'tutorial'> | null
  /** The arcade or explore run being set up, or under way. */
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

/** What a screen does to the game behind it: `held` stops the run's clock, `tour` lets the camera wander over the town,
 * `live` screens show the run and are drawn again as it goes on. A screen `asOpener` leaves all as it was. */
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
  // An ad may become ready while the results are shown.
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
  /** P or Escape. */
  pauseKey: []
  runOver: []
  lanchaOffered: []
  restart: []
  next: []
  /** The rewarded minute more. */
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

/** What the roads need to know of the run and the world. */
export interface Run extends Pick<GameState, 'mode' | 'stage' | 'stageIdx' | 'vehicleKey' | 'won'> {
  /** The stage after the run's own, unless it is still closed to everyone. */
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
/** A won run has nothing left to wait for but its results. */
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

/** The next place and the game's orders, in their sequence; null where the event means nothing. */
export function follow<Name extends keyof Events>(place: Place, run: Run, event: Name, ...value: Events[Name]) {
  const road = roads[place.screen]?.[event] as ((place: Place, run: Run, ...value: Events[Name]) => Road | null) | undefined
  const found = road?.(place, run, ...value)
  if (!found) return null
  const { to, orders = [], ...remembered } = found
  return { place: { ...place, ...remembered, screen: to }, orders }
}
