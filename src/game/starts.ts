// The starts of the four modes. Each says what is its own; startRun holds the order that all of them share.
import { stageBrief, translate } from '../i18n/text.ts'
import { world } from '../world/current.ts'
import { GameMode, type Medium, StageKind } from '../world/enums.ts'
import type { Landmark, Stage } from '../world/manifestTypes.ts'
import { type Pose, resetFerries } from './ferries.ts'
import { restingBody } from './placeBody.ts'
import { takeVehicle } from './runVehicle.ts'
import { ARCADE_TIME, NO_CLOCK, STAGE_TIME_DEFAULT, state } from './state.ts'

interface Run {
  mode: GameMode
  stage?: Stage
  stageIdx?: number
  vehicleKey: string
  clock: number | null
  spawn: Pose
  tip: string
}

export const stageMedium = (stage: Stage | null | undefined): Medium => (stage?.kind === StageKind.CROSSING ? 'water' : 'land')

/** The world has an editor's spawn point for some modes; its angle is in degrees. */
export function editorSpawnFor(mode: GameMode) {
  return (
    world.EDITOR_FEATURES.find(({ type, geometry, properties }) => {
      const forMode = properties?.playerMode ?? 'all'
      return (type === 'player' || type === 'spawn') && geometry.point && (forMode === 'all' || forMode === mode)
    }) ?? null
  )
}

interface Point {
  x: number
  y: number
  a?: number
}

export function resolveSpawn<T extends Point | null>(mode: GameMode, fallback: T, explicit: Partial<Point> | null = null): Point | T {
  if (Number.isFinite(explicit?.x) && Number.isFinite(explicit?.y)) return explicit as Point
  const spawn = editorSpawnFor(mode)
  if (!spawn?.geometry.point) return fallback
  const [x, y] = spawn.geometry.point
  return { x, y, a: ((Number(spawn.properties?.angle) || 0) * Math.PI) / 180 }
}

export function kioskSpawnPoint(kiosk: Landmark | undefined): Point | null {
  if (!kiosk) return null
  return kiosk.spawn ? { x: kiosk.spawn[0], y: kiosk.spawn[1] } : { x: kiosk.x - 60, y: kiosk.y }
}

export function requestedVehicle(mode: GameMode, vehicleKey?: string | null): string {
  const authored = editorSpawnFor(mode)?.properties?.vehicleKey
  return vehicleKey || (typeof authored === 'string' && authored) || state.vehicleKey
}

/** Where a run begins when the world knows no place for it: where the last one ended. */
const lastPlace = (): Point => ({ x: state.p.x || world.W / 2, y: state.p.y || world.H / 2, a: 0 })

const facing = ({ x, y, a = 0 }: Point): Pose => ({ x, y, a })

function startRun({ mode, stage, stageIdx = 0, vehicleKey, clock, spawn, tip }: Run) {
  const { cam } = state
  state.stage = stage ?? null
  state.stageIdx = stageIdx
  state.mode = mode
  cam.rot = ((stage?.rotate ?? 0) * Math.PI) / 180

  state.timeLeft = clock
  state.stageDeliveries = 0
  state.stageTarget = stage?.targetDeliveries ?? 0

  takeVehicle(vehicleKey, stageMedium(stage))

  Object.assign(state, { score: 0, combo: 1, maxCombo: 1, comboTimer: 0, deliveries: 0, perfect: 0 })
  Object.assign(state, { carrying: null, pendingOrder: null, floats: [], particles: [], arcadeCoins: [] })
  Object.assign(state, { lanchaOffer: null, lanchaDeclined: null, landVehicleKey: null })
  Object.assign(state, { running: true, paused: false, over: false, won: false, usedAdContinue: false })

  state.p = restingBody(spawn.x, spawn.y, spawn.a)
  Object.assign(cam, { x: spawn.x, y: spawn.y, shake: 0 })
  state.storyTip = tip
  state.district = null
  state.districtToast = null
  state.tutorial = null

  world.update(cam.x, cam.y)
  world.ready(cam.x, cam.y, cam.vw || 1600, cam.vh || 1000)
  resetFerries()
}

export function startStage(stageIdx: number, vehicleKey?: string) {
  const stage = world.STAGES[stageIdx]
  startRun({
    mode: GameMode.STORY,
    stage,
    stageIdx,
    vehicleKey: requestedVehicle(GameMode.STORY, vehicleKey),
    clock: stage.timeLimit ?? STAGE_TIME_DEFAULT,
    spawn: facing(resolveSpawn(GameMode.STORY, kioskSpawnPoint(world.landmarkById(stage.kiosks[0]))) ?? lastPlace()),
    tip: stageBrief(stage),
  })
}

interface RunWishes {
  vehicleKey?: string
  weather?: string
}

export function startArcade({ vehicleKey }: RunWishes & { cycle?: boolean; dayAt?: number } = {}) {
  startRun({
    mode: GameMode.ARCADE,
    vehicleKey: requestedVehicle(GameMode.ARCADE, vehicleKey),
    clock: ARCADE_TIME,
    spawn: facing(resolveSpawn(GameMode.ARCADE, kioskSpawnPoint(world.landmarkById('kios_paseo1'))) ?? lastPlace()),
    tip: translate('tip.arcade'),
  })
}

export function startExplore({ vehicleKey, x, y, angle = 0 }: RunWishes & { x?: number; y?: number; angle?: number } = {}) {
  const kiosk = world.landmarkById('kios_faro')
  const spawn = resolveSpawn(GameMode.EXPLORE, kiosk?.spawn ? kioskSpawnPoint(kiosk) : null, { x, y })
  const lighthouse = world.landmarkById('faro')
  startRun({
    mode: GameMode.EXPLORE,
    vehicleKey: requestedVehicle(GameMode.EXPLORE, vehicleKey),
    clock: NO_CLOCK,
    spawn: { a: angle, ...(spawn ?? (lighthouse ? { x: lighthouse.x + 60, y: lighthouse.y, a: 0 } : lastPlace())) },
    tip: translate('tip.explore', { n: state.progress?.unlocked.length ?? 0 }),
  })
}

export function startTutorial({ vehicleKey }: RunWishes = {}) {
  startRun({
    mode: GameMode.TUTORIAL,
    vehicleKey: requestedVehicle(GameMode.TUTORIAL, vehicleKey),
    clock: NO_CLOCK,
    spawn: facing(resolveSpawn(GameMode.TUTORIAL, kioskSpawnPoint(world.landmarkById('kios_paseo1'))) ?? lastPlace()),
    tip: '',
  })
}
