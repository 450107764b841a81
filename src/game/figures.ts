// Everybody and everything that lives around the player: one list for each kind, changed in place. What a record's
// fields say decides how it moves and how it is drawn.
import type { Point } from '../basics/route.ts'
import type { BalnearioArea, SportsField, XY } from '../world/manifestTypes.ts'
import type { FlatPoints, TileRoad } from '../world/tileTypes.ts'

interface Figure {
  x: number
  y: number
  /** Removed at the next refresh. */
  dead?: boolean
  /** Never retired for its distance: the map editor placed it, or it leaves together with a pier or a game. */
  persistent?: boolean
  editorId?: string
}

/** A line that the map editor has drawn for somebody to follow. */
export interface DrawnRoute {
  points: XY[]
  /** The point that comes next. */
  next: number
  /** Whether its end leads on to its start. */
  loops: boolean
}

/** A road to go on by: from which place on it, and which way. */
export interface Way {
  road: TileRoad
  /** 1 in the order of the road's points, -1 against it. */
  dir: 1 | -1
  s: number
}

/** A curve from a street into the next one, or back at a dead end. */
export interface Bend {
  /** How the vehicle goes on after it. */
  way: Way
  /** Where on the old street it begins. */
  from: number
  /** The curve's ends, and between them what pulls it to its sides. */
  x: number[]
  y: number[]
  len: number
  /** How far one turns in it, in radians. */
  angle: number
}

interface Car extends Figure {
  v: number
  ang: number
  color: string
  w: number
  h: number
  kind: string
  vehicleKey?: string
  roof?: string
  /** The player has driven into it: that counts once. */
  struck?: boolean
}

/** Somebody on the town's streets, who finds their own way. `s` is where on the road the front axle is, or would be without the bend. */
export interface Driver extends Car, Way {
  route?: undefined
  /** The speed on an open street. */
  cruise: number
  /** What comes at the end of the road, once that is near. */
  bend?: Bend
  /** Seconds for which they have been held up. */
  held: number
  /** How many px to the right of their lane they drive, and where they are about to: round whatever stands there. */
  aside: number
  detour: number

  /** Of buses. */
  lastStop?: BusStop
  /** Seconds left at a stop. */
  dwell?: number
  doors?: boolean
}

/** Somebody whom the map editor has sent. */
interface RouteDriver extends Car {
  route: DrawnRoute
  road?: undefined
  bend?: undefined
  held?: undefined
  aside?: undefined
}

export type TrafficCar = Driver | RouteDriver

export interface BusStop {
  x: number
  y: number
  /** Direction of the street. */
  ang: number
  /** Seconds in which nobody new comes to wait. */
  quiet: number
}

/** Parked by the map editor. */
export interface PlacedVehicle extends Figure {
  ang: number
  color: string
  roof: string
  w: number
  h: number
  kind: string
  vehicleKey: string
}

export interface BeachGame extends Figure {
  r: number
  ball: { x: number; y: number; vx: number; vy: number; ph: number }
}

/** Where a walker is: on the sidewalk of a street, or on the way to the other one. */
export interface StreetWalk {
  road: TileRoad
  /** How far along it. */
  s: number
  /** 1 on the right of the road's points, -1 on their left. */
  side: number
  /** From the street's middle to its sidewalks, and to the walker now. */
  baseOff: number
  off: number
  crossing: boolean
  crossPhase: number
  /** The sidewalk ends before and behind them. */
  shutIn: boolean
}

/** Every way in which people on foot move, and where. */
export interface Movements {
  stand: undefined
  /** The pier's id. */
  fish: string
  walk: StreetWalk
  /** The kinds of ground that they keep to. */
  stroll: readonly number[]
  follow: DrawnRoute
  wait: BusStop
  /** The door of the bus. */
  board: Point
  /** A place at the stop. */
  alight: Point
  /** How far they keep from the field's edge. */
  cheer: { field: SportsField; inset: number }
  swim: undefined
  play: BeachGame
}

export type Movement = keyof Movements

interface Person extends Figure {
  ang: number
  /** Walkers who go against the order of their road's points have a negative speed. */
  v: number
  /** Of the clothes, 0 to 359. */
  hue: number
  /** Of the walk, in radians. */
  ph: number
  /** A walker has none. */
  kind?: string
  /** From a fisher to the water. */
  nx?: number
  ny?: number

  /** What the map editor says of its characters' looks. */
  drawStyle?: string
  color?: string
  scale?: number
}

/** Somebody on foot. One word says how they move, and `where` they do. */
export type Pedestrian<M extends Movement = Movement> = { [Word in M]: Person & { moves: Word; where: Movements[Word] } }[M]

export interface StreetVendor extends Figure {
  hue: number
  ph: number
}

export interface StrayAnimal extends Figure {
  ang: number
  v: number
  /** Seconds left standing. */
  pause: number
  cat: boolean
  ph: number
}

export interface Gull extends Figure {
  vx: number
  vy: number
  ph: number
}

export interface GullFlock extends Figure {
  vx: number
  vy: number
  r: number
  /** Around the flock's middle; `lift` is 0 on the ground and 1 in flight. */
  birds: { dx: number; dy: number; ph: number; lift: number }[]
  /** Seconds left in fright. */
  spooked: number
}

export interface SeaBoat extends Figure {
  vx: number
  vy?: number
  kind: 'ferry' | 'panga'
  /** Seconds since it set out. */
  wake: number
  /** The one that shuttles through the baths, drawn at the scale `s`. */
  balneario?: BalnearioArea
  s?: number
}

export interface Train extends Figure {
  rail: Pick<TileRoad, 'pts' | 'cum' | 'len'>
  s: number
  dir: 1 | -1
  v: number
  /** The engine first. */
  cars: { x: number; y: number; ang: number; w: number; h: number }[]
  /** The piece of track on which it is, or will be soon. */
  taken: FlatPoints
  /** It and the player have met: that counts once while they are close. */
  struck?: boolean
}

export interface TunaSchool extends Figure {
  vx: number
  vy: number
  r: number
  ph: number
  /** Boats that circle it: `ang` around it, `rad` from its middle, heading `a`. */
  fleet: { ang: number; rad: number; v: number; hue: number; ph: number; x?: number; y?: number; a?: number }[]
  taken: boolean
}

export const traffic: TrafficCar[] = []
export const placedVehicles: PlacedVehicle[] = []
export const pedestrians: Pedestrian[] = []
export const beachGames: BeachGame[] = []
export const vendors: StreetVendor[] = []
export const animals: StrayAnimal[] = []
export const gulls: Gull[] = []
export const gullFlocks: GullFlock[] = []
export const boats: SeaBoat[] = []
export const trains: Train[] = []
export const schools: TunaSchool[] = []
