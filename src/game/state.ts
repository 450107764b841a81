// The whole simulation in one record, changed in place for the life of the page. Run starts replace `p`, `floats`,
// `particles` and `arcadeCoins`, so nobody holds on to them.
import type { Weather } from '../assets/weathers.ts'
import type { Pose } from '../basics/route.ts'
import { readStored } from '../services/storage.ts'
import type { CrossingOutcome, GameMode } from '../world/enums.ts'
import type { Customer, Landmark, Stage } from '../world/manifestTypes.ts'
import { type RunVehicle, usualVehicle, VEHICLES } from './data/vehicles.ts'

export interface PlayerBody {
  x: number
  y: number
  /** Heading in radians, 0 east, growing toward south. */
  a: number
  vx: number
  vy: number
  speed: number
  /** Drift meter, 0 to 1. */
  drift: number
  /** Heading change per second of the last steering. */
  av?: number
  /** Seconds of wall memory left, and the normal of the wall, pointing away from it. */
  wallT?: number
  wallNX?: number
  wallNY?: number
  /** Seconds in which another touch of a fair ride belongs to the same bump. */
  bumpT?: number
  /** The last pose in which the hull was free. */
  freeX?: number
  freeY?: number
  freeA?: number
  /** Where a train that passes holds it in blocked ground. */
  kerbX?: number
  kerbY?: number
  prevX?: number
  prevY?: number
  /** Placed without a heading: once the streets are there, it turns to one that leads to the goal. */
  looksAround?: boolean
  /**
   * 'unseen' from being placed until the ground under it has arrived; 'stuck' while it stands in blocked ground with no
   * free place near, where nothing pushes it.
   */
  ground?: 'unseen' | 'stuck'
  /** Seconds in which nothing has moved because that ground hadn't arrived. */
  waitedS?: number
}

export interface Camera {
  x: number
  y: number
  shake: number
  /** Screen px per world px, and the viewport in CSS px; unset until the canvas is fitted. */
  zoom?: number
  vw?: number
  vh?: number
  /** Map rotation in radians. */
  rot?: number
}

export interface FloatText {
  x: number
  y: number
  text: string
  color: string
  t: number
  ttl: number
  /** On which line over the player's vehicle it travels along; other texts stay where they were shown. */
  line?: number
}

export interface Particle {
  x: number
  y: number
  vx: number
  vy: number
  /** Seconds left. */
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
  /** Set while they still stand at their own place, because the streets around it haven't arrived. */
  awaitsStreets?: boolean
}

export interface CarriedOrder {
  kioskId: string
  product: string
  customer: PendingOrder
  /** Spoilage so far and the spoilage that loses the order, in seconds at rate 1. */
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

/** A closed district's wall: a rectangle, or a line across the whole height of the world. */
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
  /** It is fast, or was when the brake that is still held was begun. */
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
  /** The one-way route that is crossed. */
  ferry: string | null
  /** The story's crossing, with gates and a clock; without it the player is on a trip of their own. */
  level: boolean
  done: CrossingOutcome | null
  /** Seconds since the start. */
  t: number
  /** How far along the route the boat is, in px and as a share, and how far right of its line. */
  s: number
  progress: number
  offset: number
  wrongWay: boolean
  /** One more than the last gate that was passed; in all there are `gates`. */
  gateIndex: number
  gates: number
  /** Where a swamped boat is put back. */
  checkpoint: Pose | null
  /** Hull knocks since the start or the last swamp. */
  knocks: number
  fish: number
  /** The boost gauge, 0 to 1. */
  boost: number
  /** Near misses; a row of them lasts `streakT` seconds more. */
  near: number
  streak: number
  streakT: number
  bestStreak: number
  /** Jumped wakes. */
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
  /** Its results are due. */
  over: boolean
  /** From then on nothing counts. The run is over once the player has read the thanks. */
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
  /** Where the player is sent for the next dish. */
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
  /** How many seconds ago the player left each district, by its id. */
  districtsLeft: Record<string, number>
  debug: boolean
  elev: number
  grade: number
  tutorial: TutorialState | null
  crossing: CrossingState
  gullBlind: number
  hitT: number
  runCoins: number
  /** How many of them an ad has already paid a second time. */
  doubledCoins: number
  icepackT: number
  headstartT: number
  /** Still in stock, until the next run's clock starts. */
  armedBoosts: Record<string, boolean> | null
  editorBoosts: Record<string, EditorBoost>
  arcadeCoins: StreetCoin[]
  editorCoinCooldown: Record<string, number>
  rainWait: number
  usedAdContinue: boolean
  lastCustomerId: string | null
  /** 1, but for the map editor's weather zones. */
  weatherIntensity: number
  /** Where the player last drove into one of the map editor's checkpoints. */
  checkpoint: { x: number; y: number; id: string } | null
  /** Tide level 0 to 1, copied every frame. */
  tide: number
  tideRising: boolean
}

/** What every run begins with anew. */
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

/** More lines would reach the top of a phone's screen. */
const LINES_OVER_PLAYER = 4
/** There they would hide what lies ahead: the way across the estuary leads up the screen. */
const LINES_OVER_BOAT = 2
/** The thanks and the pay of the last delivery, and the districts that it opens. */
const LINES_AT_THE_END = 6

/** Shows a text over the player's vehicle, on the lowest free line. Without one the oldest text makes room. */
export function floatOverPlayer(text: string, color: string) {
  const { floats, p, won, crossing } = state
  const most = won ? LINES_AT_THE_END : crossing.active ? LINES_OVER_BOAT : LINES_OVER_PLAYER
  const lines = floats.filter(({ line }) => line !== undefined)
  if (lines.length >= most) floats.splice(floats.indexOf(lines.shift()!), 1)
  let line = 0
  while (lines.some((other) => other.line === line)) line++
  floats.push({ x: p.x, y: p.y, text, color, t: 0, ttl: 2.2, line })
}
