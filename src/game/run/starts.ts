// The starts of the four modes. Each states what is special about it; startRun holds the order that they all share.
import type { Weather } from '../../assets/weathers.ts'
import type { Point } from '../../basics/route.ts'
import { stageBrief, translate } from '../../i18n/text.ts'
import { analytics } from '../../services/analytics.ts'
import { world } from '../../world/current.ts'
import { radiansOf, weatherOr } from '../../world/editorSettings.ts'
import { GameMode, type Medium, StageKind } from '../../world/enums.ts'
import type { Landmark, Stage } from '../../world/manifestTypes.ts'
import { lanchaStartPose } from '../crossing/boatTrip.ts'
import { crossingCondition } from '../crossing/conditions.ts'
import { resetCrossing, startCrossing } from '../crossing/crossing.ts'
import { dockAtFarEnd, ferryList, resetFerries } from '../drive/ferries.ts'
import { restingBody } from '../drive/placeBody.ts'
import { takeVehicle } from '../drive/runVehicle.ts'
import { nextCrossingRun } from '../garage/progress.ts'
import { chooseKiosk, nextOrder, orderNearestTo } from '../orders/orders.ts'
import { forceStorm, setDayCycle } from '../sky/sky.ts'
import { setTide } from '../sky/tide.ts'
import { forgetTornado } from '../sky/tornado.ts'
import { ARCADE_TIME, NO_CLOCK, newRun, STAGE_TIME_DEFAULT, state } from '../state.ts'
import { buildBarriers } from '../story/districts.ts'
import { resetTriggers } from '../story/triggers.ts'
import { resetTutorialState } from '../story/tutorial.ts'
import { emptyTown } from '../town/town.ts'

interface Run {
  mode: GameMode
  stage?: Stage
  stageIdx?: number
  vehicleKey?: string
  weather: Weather
  /** The fraction of the day at which the day's clock starts. Without it there is no clock, and the weather stays. */
  dayAt?: number
  clock: number | null
  /** The vehicle's place. Without a heading it looks down a street, toward the goal if possible. */
  spawn: Place
  tip: string
  /** Gives the first order, or whatever the mode begins with instead. */
  begin(): void
}

export const stageMedium = (stage: Stage | null | undefined): Medium => (stage?.kind === StageKind.CROSSING ? 'water' : 'land')

/** The map editor's starting point for the mode, if there is one. */
function editorSpawnFor(mode: GameMode) {
  return (
    world.EDITOR_FEATURES.find(({ type, geometry, properties }) => {
      const forMode = properties?.playerMode ?? 'all'
      return (type === 'player' || type === 'spawn') && geometry.point && (forMode === 'all' || forMode === mode)
    }) ?? null
  )
}

interface Place extends Point {
  a?: number
}

function resolveSpawn<T extends Place | null>(mode: GameMode, fallback: T, explicit: Partial<Place> | null = null): Place | T {
  if (Number.isFinite(explicit?.x) && Number.isFinite(explicit?.y)) return explicit as Place
  const spawn = editorSpawnFor(mode)
  if (!spawn?.geometry.point) return fallback
  const [x, y] = spawn.geometry.point
  return { x, y, a: radiansOf(spawn.properties?.angle) }
}

function kioskSpawnPoint(kiosk: Landmark | undefined): Place | null {
  if (!kiosk) return null
  return kiosk.spawn ? { x: kiosk.spawn[0], y: kiosk.spawn[1] } : { x: kiosk.x - 60, y: kiosk.y }
}

function requestedVehicle(mode: GameMode, vehicleKey?: string | null): string {
  const authored = editorSpawnFor(mode)?.properties?.vehicleKey
  return vehicleKey || (typeof authored === 'string' && authored) || state.vehicleKey
}

/** The place where the last run ended. A run begins there if the world has no place for it. */
const lastPlace = (): Place => ({ x: state.p.x || world.W / 2, y: state.p.y || world.H / 2 })

const defaultWeather = () => weatherOr(world.EDITOR_CONTENT.world?.weather?.default, 'sunny')

function enterMode({ mode, stage, stageIdx = 0 }: Run) {
  state.stage = stage ?? null
  state.stageIdx = stageIdx
  state.mode = mode
  state.cam.rot = radiansOf(stage?.rotate)
}

/** Sets weather and day. The order matters: a running day replaces the weather, and a storm replaces the day's. */
function setSky({ weather, dayAt }: Run) {
  state.weather = weather
  setDayCycle(dayAt !== undefined, dayAt)
  forgetTornado()
  if (weather === 'storm') forceStorm()
}

function placePlayer({ spawn: { x, y, a } }: Run) {
  state.p = restingBody(x, y, a ?? 0)
  state.p.looksAround = a === undefined
  Object.assign(state.cam, { x, y, shake: 0 })
}

/** Asks for the ground around the player, but doesn't wait: the step holds the run until it's loaded. */
function callTown() {
  const { x, y, vw, vh } = state.cam
  world.update(x, y)
  world.ready(x, y, vw || 1600, vh || 1000)
}

function startRun(run: Run) {
  const { mode, stage, vehicleKey, clock, tip, begin } = run
  resetCrossing()
  enterMode(run)
  setSky(run)
  takeVehicle(requestedVehicle(mode, vehicleKey), stageMedium(stage))
  Object.assign(state, newRun(), { running: true, timeLeft: clock, stageTarget: stage?.targetDeliveries ?? 0 })
  placePlayer(run)
  state.storyTip = tip
  buildBarriers()
  callTown()
  emptyTown()
  resetFerries()
  resetTriggers()
  begin()
  chooseKiosk()
  analytics.track('run_start', { mode, ...(stage && { stage_id: stage.id }), vehicle: state.vehicleKey })
}

/** The start of a crossing stage: the player's boat sets out on the ferry's route, and the ferry itself waits at the far end. */
function crossingStart(stage: Stage): Pick<Run, 'spawn' | 'begin'> {
  const ferry = ferryList().find(({ id }) => id === stage.ferry)
  if (!ferry) console.warn(`[crossing] stage ${stage.id} wants ferry '${stage.ferry}', which this world does not contain`)
  return {
    spawn: (ferry && lanchaStartPose(ferry)) ?? resolveSpawn(GameMode.STORY, ferry ?? lastPlace()),
    begin() {
      // In a crossing "storm" means a dark sky, a high tide and more whirlpools. No rain is forced.
      const { weather, tide } = crossingCondition(nextCrossingRun(stage.id))
      state.weather = weather
      setTide(tide)
      if (!ferry) return
      dockAtFarEnd(ferry)
      startCrossing(ferry, { level: true })
    },
  }
}

const kioskStart = (mode: GameMode, kioskId: string) => resolveSpawn(mode, kioskSpawnPoint(world.landmarkById(kioskId))) ?? lastPlace()

export function startStage(stageIdx: number, vehicleKey?: string) {
  const stage = world.STAGES[stageIdx]
  setTide(0.5)
  startRun({
    mode: GameMode.STORY,
    stage,
    stageIdx,
    vehicleKey,
    weather: stage.weather,
    clock: stage.timeLimit ?? STAGE_TIME_DEFAULT,
    tip: stageBrief(stage),
    ...(stage.kind === StageKind.CROSSING
      ? crossingStart(stage)
      : { spawn: kioskStart(GameMode.STORY, stage.kiosks[0]), begin: nextOrder }),
  })
}

/** Wishes for a run. They may come from the page around the game, so any text is possible. */
interface RunWishes {
  vehicleKey?: string
  weather?: string
}

export function startArcade({ vehicleKey, weather, cycle, dayAt = 0 }: RunWishes & { cycle?: boolean; dayAt?: number } = {}) {
  startRun({
    mode: GameMode.ARCADE,
    vehicleKey,
    weather: weatherOr(weather, defaultWeather()),
    dayAt: cycle ? dayAt : undefined,
    clock: ARCADE_TIME,
    spawn: kioskStart(GameMode.ARCADE, 'kios_paseo1'),
    tip: translate('tip.arcade'),
    begin: nextOrder,
  })
}

export function startExplore({ vehicleKey, weather, x, y, angle }: RunWishes & Partial<Record<'x' | 'y' | 'angle', number>> = {}) {
  const kiosk = world.landmarkById('kios_faro')
  const lighthouse = world.landmarkById('faro')
  const spawn =
    resolveSpawn(GameMode.EXPLORE, kiosk?.spawn ? kioskSpawnPoint(kiosk) : null, { x, y }) ??
    (lighthouse ? { x: lighthouse.x + 60, y: lighthouse.y } : lastPlace())
  startRun({
    mode: GameMode.EXPLORE,
    vehicleKey,
    weather: weatherOr(weather, defaultWeather()),
    dayAt: weather ? undefined : Math.random(),
    clock: NO_CLOCK,
    spawn: { ...spawn, a: spawn.a ?? angle },
    tip: translate('tip.explore', { n: state.progress?.unlocked.length ?? 0 }),
    begin: nextOrder,
  })
}

export function startTutorial({ vehicleKey }: RunWishes = {}) {
  startRun({
    mode: GameMode.TUTORIAL,
    vehicleKey,
    weather: 'sunny',
    clock: NO_CLOCK,
    spawn: { a: 0, ...kioskStart(GameMode.TUTORIAL, 'kios_paseo1') },
    tip: '',
    begin() {
      const { x, y } = world.landmarkById('kios_paseo1') ?? state.p
      orderNearestTo(x, y)
      resetTutorialState()
    },
  })
}
