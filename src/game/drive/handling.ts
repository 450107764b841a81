// How vehicles react to the controls and to the ground, in a table with one row for land vehicles and one for boats. `pace` is the
// vehicle's speed in the last step, as a share of its top speed.
import { clamp01 } from '../../basics/clamp.ts'
import { type Medium, Surface, SurfaceNames } from '../../world/enums.ts'
import { SURFACE_SPEED, WALLS } from '../../world/surfaces.ts'
import type { PlayerBody } from '../state.ts'
import { boatHandling } from './boatHandling.ts'
import { glanceOffWall, loseSpeedInto } from './walls.ts'

export function boatTurnFactor(pace: number, throttle: number, boosting: boolean, braking: boolean) {
  const { turnAt, turnThrottle, driftTurn } = boatHandling
  const power = clamp01(Math.max(throttle, boosting ? 1 : 0))
  return turnAt(clamp01(pace)) * (turnThrottle + (1 - turnThrottle) * power) * (braking ? driftTurn : 1)
}

export const boatPivot = (speed: number) => boatHandling.pivot * Math.max(0, 1 - Math.abs(speed) / boatHandling.pivotTop)

export function boatDrag(throttling: boolean, pace: number) {
  const { fricOn, fricOff, planeAt, planeDrag } = boatHandling
  return (throttling ? fricOn : fricOff) * (pace > planeAt ? planeDrag : 1)
}

export const boatTopFactor = (pace: number) => (pace > boatHandling.planeAt ? boatHandling.planeTop : 1)

/** Everything that the turning rate depends on, besides the vehicle. */
export interface Turning {
  pace: number
  speed: number
  throttle: number
  boosting: boolean
  braking: boolean
  snapping: boolean
}

export interface Handling {
  /** For each surface code, whether a cell stops the vehicle. */
  blocked: boolean[]
  /** For each surface code, whether the vehicle belongs there. Only such places are remembered as free ones. */
  free: boolean[]
  /** The share of the vehicle's speed that the ground allows. */
  ground(surface: Surface): number
  /** The share of the vehicle's size that touches the ground's walls. */
  hull(surface: Surface): number
  turn(turning: Turning): number
  drag(throttling: boolean, pace: number): number
  /** Factors on the grip while braking, and beside a wall that was just hit. */
  brakingGrip: number
  wallGrip: number
  /** The share of the speed that the brakes take per second. */
  brakes: number
  top(pace: number): number
  /** Whether slopes change the top speed. */
  hilly: boolean
  /** Whether banks slow the vehicle down before it touches them. */
  feelsBanks: boolean
  /** Changes the velocity at a wall with this normal, and returns the speed of the impact. */
  hitWall(body: PlayerBody, nx: number, ny: number, dt: number): number
}

/** The radius of the two circles that form a vehicle's hull. `share` is the share of the vehicle's size that counts. */
export const hullRadius = (width: number, share: number) => width * 0.5 * share + 1.5

const surfaceFlags = (...codes: readonly number[]) => SurfaceNames.map((_, code) => codes.includes(code))

export const handlings: Record<Medium, Handling> = {
  land: {
    blocked: surfaceFlags(...WALLS),
    free: surfaceFlags(Surface.ROAD, Surface.BRIDGE),
    ground: (surface) => SURFACE_SPEED[surface] ?? 0.78,
    hull: (surface) => (surface === Surface.BRIDGE ? 0.98 : 0.8),
    turn: ({ pace, speed, snapping, braking }) =>
      ((snapping ? 0.75 + 0.55 * pace : 0.4 + 0.9 * pace) + 1.5 * Math.max(0, 1 - speed / 60)) * (braking ? 1.35 : 1),
    drag: (throttling) => (throttling ? 0.4 : 1.8),
    brakingGrip: 0.55,
    wallGrip: 0.15,
    brakes: 16,
    top: () => 1,
    hilly: true,
    feelsBanks: false,
    hitWall: loseSpeedInto,
  },
  water: {
    blocked: surfaceFlags(Surface.WATER).map((water) => !water),
    free: surfaceFlags(Surface.WATER),
    ground: (surface) => (surface === Surface.WATER ? 1 : 0.5),
    hull: () => boatHandling.probeF,
    turn: ({ pace, speed, throttle, boosting, braking }) => boatTurnFactor(pace, throttle, boosting, braking) + boatPivot(speed),
    drag: boatDrag,
    brakingGrip: boatHandling.driftGrip,
    wallGrip: boatHandling.wallGrip,
    brakes: 3.2,
    top: boatTopFactor,
    hilly: false,
    feelsBanks: true,
    hitWall: glanceOffWall,
  },
}
