// The whole simulation in one record, which is changed in place as long as the page lives. A run's start replaces `p`,
// `floats`, `particles` and `arcadeCoins`, so no module may keep them.
import type { Weather } from '../assets/weathers.ts'
import type { Pose } from '../basics/route.ts'
import { readStored } from '../services/storage.ts'
import type { CrossingOutcome, GameMode } from '../world/enums.ts'
import type { Customer, Landmark, Stage } from '../world/manifestTypes.ts'
import { type RunVehicle, usualVehicle, VEHICLES } from './data/vehicles.ts'

export interface PlayerBody {
  x: number
  y: number
  /** The heading in radians: 0 is east, and it grows toward south. */
  a: number
  vx: number
  vy: number
  speed: number
  /** The drift meter, 0 to 1. */
  drift: number
  /** The turning rate of the last step, in radians per second. */
  av?: number
  /** For how many more seconds the vehicle remembers the wall that it touched, and the normal that points away from it. */
  wallT?: number
  wallNX?: number
  wallNY?: number
  /** For this many more seconds another touch of a fair ride belongs to the same bump. */
  bumpT?: number
  /** The last pose in which the hull was free. */
  freeX?: number
  freeY?: number
  freeA?: number
  prevX?: number
  prevY?: number
  /** The vehicle was placed without a heading, and will turn toward the goal once the streets are loaded. */
  looksAround?: boolean
  /**
   * 'unseen' until the ground under a newly placed vehicle is loaded; 'stuck' while it stands in blocked ground without a
   * free place near, where nothing pushes it.
   */
  ground?: 'unseen' | 'stuck'
  /** For how many seconds the run has waited for that ground. */
  waitedS?: number
}

export interface Camera {
  x: number
  y: number
  shake: number
  /** Screen px per world px, and the size of the view in CSS px. All three are missing until the canvas is fitted. */
  zoom?: number
  vw?: number
  vh?: number
  /** The map's rotation in radians. */
  rot?: number
}

export interface FloatText {
  x: number
  y: number
  text: string
  color: string
  t: number
  ttl: number
  /** The text's line over the player's vehicle, with which it moves along. Texts without a line stay at their place. */
  line?: number
}

export interface Particle {
  x: number
  y: number
  vx: number
  vy: number
  /** The seconds until the particle is gone. */
  life: number
  r: number
  c: string
}

export interface DistrictToast {
  id: string
  name: string
  tone: string
  t: number
}

/** The chosen customer, moved to a point on a road. */
export interface PendingOrder extends Customer {
  /** The customer still stands at their own place, because the streets around it aren't loaded. */
  awaitsStreets?: boolean
}

export interface CarriedOrder {
  kioskId: string
  product: string
  customer: PendingOrder
  /** The spoilage so far, and the spoilage at which the order is lost. At a rate of 1 both are seconds. */
  melt: number
  total: number
}

export interface StreetCoin {
  x: number
  y: number
  t: number
  v?: number
  silver?: boolean
  rain?: number
  coinType?: string
  editorSpawnId?: string
  respawn?: number
  persistent?: boolean
}

/** The wall of a closed district: a rectangle, or a line from the world's northern to its southern edge. */
export type Barrier =
  | { district: string; mvp: true; x0: number; x1: number; y0: number; y1: number }
  | { district: string; mvp?: undefined; x: number; requiredStage?: number }

export interface CrossingRecord {
  runs: number
  bestTime?: number
  bestFish?: number
  bestStreak?: number
}

export interface ProgressRecord {
  unlocked: string[]
  clearedStages: string[]
  best: number
  coins: number
  owned: string[]
  upgrades: Record<string, number>
  boosts: Record<string, number>
  colors: Record<string, string>
  ownedColors: string[]
  ownedItems: string[]
  crossings?: Record<string, CrossingRecord>
}

export interface TutorialState {
  step: number
  total: number
  dist: number
  turn: number
  fast: number
  boost: number
  brake: number
  /** The vehicle is fast, or was when the player began to brake. */
  wasFast: boolean
  doneT: number
  lastX: number
  lastY: number
  lastA: number
}

export interface EditorBoost {
  effect: string
  value: number
  remaining: number
}

export interface CrossingState {
  active: boolean
  /** The id of the one-way ferry whose route the boat follows. */
  ferry: string | null
  /** True in the story's crossing, which has gates and a clock; false on a free trip. */
  level: boolean
  done: CrossingOutcome | null
  /** The seconds since the start. */
  t: number
  /** The boat's distance along the route, in px (`s`) and as a share (`progress`), and its px to the right of the route. */
  s: number
  progress: number
  offset: number
  wrongWay: boolean
  /** The index of the last gate passed, plus one. `gates` is the number of all gates. */
  gateIndex: number
  gates: number
  /** The place to which a swamped boat is put back. */
  checkpoint: Pose | null
  /** The knocks to the hull since the start or since it was last swamped. Every second gate takes one off. */
  knocks: number
  fish: number
  /** The boost gauge, 0 to 1. */
  boost: number
  /** All near misses, and those of the current streak, which ends in `streakT` seconds. */
  near: number
  streak: number
  streakT: number
  bestStreak: number
  /** The number of wakes that the boat jumped over. */
  jumps: number
  tide: number
}

export const newCrossing = (): CrossingState => ({
  active: false,
  ferry: null,
  level: false,
  done: null,
  t: 0,
  s: 0,
  progress: 0,
  offset: 0,
  wrongWay: false,
  gateIndex: 0,
  gates: 0,
  checkpoint: null,
  knocks: 0,
  fish: 0,
  boost: 0,
  near: 0,
  streak: 0,
  streakT: 0,
  bestStreak: 0,
  jumps: 0,
  tide: 0.5,
})

/** `timeLeft` of a run without a clock. */
export const NO_CLOCK = null
export const ARCADE_TIME = 180
export const STAGE_TIME_DEFAULT = 180

export interface GameState {
  running: boolean
  paused: boolean
  /** The run has ended, and its results can be shown. */
  over: boolean
  /** The run is won, and nothing counts any more. It's over once the player has had time to read the thanks. */
  won: boolean
  attract: boolean
  mode: GameMode
  stageIdx: number
  weather: Weather
  vehicleKey: string
  veh: RunVehicle
  lanchaOffer: string | null
  lanchaDeclined: string | null
  landVehicleKey: string | null
  p: PlayerBody
  cam: Camera
  carrying: CarriedOrder | null
  pendingOrder: PendingOrder | null
  /** The kiosk to which the player is sent for the next dish. */
  nextKiosk: Landmark | null
  score: number
  combo: number
  comboTimer: number
  /** The highest combo of the run. */
  maxCombo: number
  deliveries: number
  perfect: number
  timeLeft: number | null
  storyTip: string
  particles: Particle[]
  floats: FloatText[]
  stage: Stage | null
  stageDeliveries: number
  stageTarget: number
  progress: ProgressRecord | null
  barriers: Barrier[]
  district: string | null
  districtToast: DistrictToast | null
  /** The seconds since the player left each district, by the district's id. */
  districtsLeft: Record<string, number>
  debug: boolean
  elev: number
  grade: number
  tutorial: TutorialState | null
  crossing: CrossingState
  gullBlind: number
  hitT: number
  runCoins: number
  /** The part of `runCoins` that an ad has already paid a second time. */
  doubledCoins: number
  icepackT: number
  headstartT: number
  /** Boosts for the next run. They stay in stock until its clock starts. */
  armedBoosts: Record<string, boolean> | null
  editorBoosts: Record<string, EditorBoost>
  arcadeCoins: StreetCoin[]
  editorCoinCooldown: Record<string, number>
  rainWait: number
  usedAdContinue: boolean
  lastCustomerId: string | null
  /** 1, except in the map editor's weather zones. */
  weatherIntensity: number
  /** The place where the player last drove into one of the map editor's checkpoints. */
  checkpoint: { x: number; y: number; id: string } | null
  /** The tide's level from 0 to 1, copied in every step. */
  tide: number
  tideRising: boolean
}

/** The values that every run begins with. */
export const newRun = () =>
  ({
    paused: false,
    over: false,
    won: false,
    lanchaOffer: null,
    lanchaDeclined: null,
    landVehicleKey: null,
    carrying: null,
    pendingOrder: null,
    nextKiosk: null,
    score: 0,
    combo: 1,
    comboTimer: 0,
    maxCombo: 1,
    deliveries: 0,
    perfect: 0,
    stageDeliveries: 0,
    particles: [],
    floats: [],
    arcadeCoins: [],
    district: null,
    districtToast: null,
    districtsLeft: {} as Record<string, number>,
    tutorial: null,
    usedAdContinue: false,
    runCoins: 0,
    doubledCoins: 0,
    icepackT: 0,
    headstartT: 0,
    editorBoosts: {} as Record<string, EditorBoost>,
    gullBlind: 0,
    hitT: 0,
    rainWait: 0,
    editorCoinCooldown: {} as Record<string, number>,
  }) satisfies Partial<GameState>

export const state: GameState = {
  ...newRun(),
  running: false,
  attract: false,
  mode: 'arcade',
  stageIdx: 0,
  weather: 'sunny',
  vehicleKey: usualVehicle.land,
  veh: VEHICLES[usualVehicle.land],
  p: { x: 1500, y: 760, a: 0, vx: 0, vy: 0, speed: 0, drift: 0 },
  cam: { x: 1500, y: 760, shake: 0 },
  timeLeft: ARCADE_TIME,
  storyTip: '',
  stage: null,
  stageTarget: 0,
  progress: null,
  barriers: [],
  debug: readStored('copaluz_debug') === '1',
  elev: 0,
  grade: 0,
  crossing: newCrossing(),
  armedBoosts: null,
  lastCustomerId: null,
  weatherIntensity: 1,
  checkpoint: null,
  tide: 0.5,
  tideRising: true,
}

export const hasClock = ({ timeLeft }: Pick<GameState, 'timeLeft'>) => timeLeft !== NO_CLOCK

export const timeRemaining = ({ timeLeft }: Pick<GameState, 'timeLeft'>) => Math.max(0, timeLeft ?? 0)

export function addTime(run: Pick<GameState, 'timeLeft'>, seconds: number) {
  if (run.timeLeft !== NO_CLOCK) run.timeLeft = Math.max(0, run.timeLeft + seconds)
}

/** Shows a text that rises from a place in the world. */
export function addFloat(x: number, y: number, text: string, color: string) {
  state.floats.push({ x, y, text, color, t: 0, ttl: 1.6 })
}

/** The most lines over the vehicle: more would reach the top of a phone's screen. */
const LINES_OVER_PLAYER = 4
/** On the crossing there are fewer, since the way leads up the screen and the texts would hide what lies ahead. */
const LINES_OVER_BOAT = 2
/** At the end there is room for the thanks, the pay of the last delivery, and the districts that it opens. */
const LINES_AT_THE_END = 6

/** Shows a text over the player's vehicle, on the lowest free line. If none is free, the oldest text goes. */
export function floatOverPlayer(text: string, color: string) {
  const { floats, p, won, crossing } = state
  const most = won ? LINES_AT_THE_END : crossing.active ? LINES_OVER_BOAT : LINES_OVER_PLAYER
  const lines = floats.filter(({ line }) => line !== undefined)
  if (lines.length >= most) floats.splice(floats.indexOf(lines.shift()!), 1)
  let line = 0
  while (lines.some((other) => other.line === line)) line++
  floats.push({ x: p.x, y: p.y, text, color, t: 0, ttl: 2.2, line })
}
