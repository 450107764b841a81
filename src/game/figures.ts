// Everybody and everything that lives around the player: one list for each kind, changed in place. The fields of a record
// decide how it moves and how it's drawn.
import type { Point } from '../basics/route.ts'
import type { BalnearioArea, SportsField, XY } from '../world/manifestTypes.ts'
import type { FlatPoints, TileRoad } from '../world/tileTypes.ts'

interface Figure {
  x: number
  y: number
  /** The figure will be removed at the next refresh. */
  dead?: boolean
  /** The figure stays however far away it is: the map editor placed it, or it leaves together with a pier or a game. */
  persistent?: boolean
  editorId?: string
}

/** A line, drawn in the map editor, that a figure follows. */
export interface DrawnRoute {
  points: XY[]
  /** The number of the next point. */
  next: number
  /** Whether the line leads from its end back to its start. */
  loops: boolean
}

/** A road, a distance `s` along it, and the direction of travel. */
export interface Way {
  road: TileRoad
  /** 1 along the order of the road's points, -1 against it. */
  dir: 1 | -1
  s: number
}

/** A curve from one street into the next, or back at a dead end. */
export interface Bend {
  /** The vehicle's way after the curve. */
  way: Way
  /** The distance along the old street at which the curve begins. */
  from: number
  /** The curve's control points: its two ends, and between them the points that bend it. */
  x: number[]
  y: number[]
  len: number
  /** The lane's direction where the curve begins, in radians, and the change of direction in the curve. */
  heading: number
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
  /** The player has driven into the car, which counts only once. */
  struck?: boolean
}

/** A driver who finds their own way through the streets. `s` is the front axle's distance along the road, as if it had no bend. */
export interface Driver extends Car, Way {
  route?: undefined
  /** The speed on an open street. */
  cruise: number
  /** The curve at the end of the road, known once it's near. */
  bend?: Bend
  /** For how many seconds the driver has been held up. */
  held: number
  /** The px to the right of the lane at which the car drives (`aside`), and those at which it's about to (`detour`). */
  aside: number
  detour: number
  /** The px ahead until the car is there, and the px to the right that it moves now for each px ahead. */
  changeover: number
  slant: number
  /** The seconds until the driver may look for a way round something again. */
  looksIn: number

  /** Only for buses: the stop that was served last. */
  lastStop?: BusStop
  /** Only for buses: the seconds left at a stop. */
  dwell?: number
  doors?: boolean
}

/** A driver from the map editor, who follows a drawn line. */
interface RouteDriver extends Car {
  route: DrawnRoute
  road?: undefined
  bend?: undefined
  held?: undefined
  aside?: undefined
  detour?: undefined
}

export type TrafficCar = Driver | RouteDriver

export interface BusStop {
  x: number
  y: number
  /** The direction of the street. */
  ang: number
  /** For this many seconds no new passenger comes. */
  quiet: number
}

/** A parked vehicle from the map editor. */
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

/** A walker's place: on a sidewalk of a street, or on the way to the other sidewalk. */
export interface StreetWalk {
  road: TileRoad
  /** The distance along the road. */
  s: number
  /** 1 on the right of the road, seen in the order of its points, -1 on its left. */
  side: number
  /** The distance from the street's middle to its sidewalks (`baseOff`) and to the walker (`off`). */
  baseOff: number
  off: number
  crossing: boolean
  crossPhase: number
  /** The sidewalk ends both in front of the walker and behind. */
  shutIn: boolean
  /** The walker lets somebody pass. */
  waits: boolean
  /** On the carriageway, where drivers stop for walkers. */
  onStreet: boolean
}

/** The ways in which people on foot move, each with the type of its `where`. */
export interface Movements {
  stand: undefined
  /** The pier's id. */
  fish: string
  walk: StreetWalk
  /** The kinds of ground that the person keeps to. */
  stroll: readonly number[]
  follow: DrawnRoute
  wait: BusStop
  /** The bus's door. */
  board: Point
  /** A place at the stop. */
  alight: Point
  /** `inset` is the distance that the person keeps from the field's edge. */
  cheer: { field: SportsField; inset: number }
  swim: undefined
  play: BeachGame
}

export type Movement = keyof Movements

interface Person extends Figure {
  ang: number
  /** Walkers who go against the order of their road's points have a negative speed. */
  v: number
  /** The hue of the clothes, 0 to 359. */
  hue: number
  /** The phase of the steps, in radians. */
  ph: number
  /** The id of the person's type in `npcTypes.ts`. Walkers have none. */
  kind?: string
  /** The unit vector from a fisher to the water. */
  nx?: number
  ny?: number

  /** The looks of a character from the map editor. */
  drawStyle?: string
  color?: string
  scale?: number
}

/** A person on foot. `moves` is one of the ways above, and `where` tells the place or line for it. */
export type Pedestrian<M extends Movement = Movement> = { [Word in M]: Person & { moves: Word; where: Movements[Word] } }[M]

/** A vendor's cart. Vendors on foot are pedestrians. */
export interface StreetVendor extends Figure {
  hue: number
  ph: number
}

export interface StrayAnimal extends Figure {
  ang: number
  v: number
  /** For this many more seconds the animal stands still. */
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
  /** The birds' places around the flock's middle. `lift` is 0 on the ground and 1 in flight. */
  birds: { dx: number; dy: number; ph: number; lift: number }[]
  /** For this many more seconds the birds are frightened. */
  spooked: number
}

export interface SeaBoat extends Figure {
  vx: number
  vy?: number
  kind: 'ferry' | 'panga'
  /** For how many seconds the boat has been sailing. */
  wake: number
  /** Only for the boat that shuttles through these baths, drawn at the scale `s`. */
  balneario?: BalnearioArea
  s?: number
}

export interface Train extends Figure {
  rail: Pick<TileRoad, 'pts' | 'cum' | 'len'>
  s: number
  dir: 1 | -1
  v: number
  /** The cars, beginning with the engine. */
  cars: { x: number; y: number; ang: number; w: number; h: number }[]
  /** The piece of track that the train is on, or will be on soon. */
  taken: FlatPoints
  /** The train has hit the player, which counts only once while they are close. */
  struck?: boolean
}

export interface TunaSchool extends Figure {
  vx: number
  vy: number
  r: number
  ph: number
  /** Boats that circle the school: `ang` is their direction from its middle, `rad` their distance, `a` their heading. */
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
