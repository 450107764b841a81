// Draws the player's vehicle: its effects, its body and the carried order.
import type { RunVehicle } from '../../../game/data/vehicles.ts'
import { type GameState, type PlayerBody, state } from '../../../game/state.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { type VehicleEffect, vehicleEffects } from '../renderLook.ts'
import { paintVehicleBody, traceVehicleSilhouette } from './body.ts'
import { drawCargo } from './cargo.ts'
import {
  applyHeel,
  type EffectOf,
  paintHeadlights,
  paintSpeedLines,
  paintTurnWind,
  paintVehicleShadow,
  paintWake,
  type Size,
} from './effects.ts'

/** The fields of a run that the vehicle's look depends on. */
interface Drive extends Pick<GameState, 'vehicleKey' | 'elev' | 'weather' | 'carrying'> {
  player: PlayerBody
  vehicle: RunVehicle
  clockMs: number
}

/** The px by which a raised road lifts the body off its shadow. */
const liftOf = ({ elev }: Drive) => 7 * (elev || 0)

type EffectPainter = (ctx: Ctx, drive: Drive, params: never) => void

/** The painters of the effects. `renderLook.ts` tells in which layer each is painted. */
export const VEHICLE_EFFECT_PAINTERS: Readonly<Record<string, EffectPainter>> = {
  headlights(ctx, drive, params: EffectOf<'headlights'>) {
    const { player, vehicle, weather } = drive
    if (weather !== 'night') return
    ctx.save()
    ctx.translate(player.x, player.y - liftOf(drive))
    ctx.rotate(player.a)
    paintHeadlights(ctx, vehicle.w / 2, vehicle.h / 2, params)
    ctx.restore()
  },
  turnWind(ctx, drive, params: EffectOf<'turnWind'>) {
    paintTurnWind(ctx, drive.player, drive.vehicle, drive.clockMs, params, liftOf(drive))
  },
  wake(ctx, { player, vehicle, clockMs }, params: EffectOf<'wake'>) {
    paintWake(ctx, player, vehicle, clockMs, params)
  },
  shadow(ctx, drive, params: EffectOf<'shadow'>) {
    const trace = (on: Ctx, size: Size) => traceVehicleSilhouette(on, drive.vehicleKey, size)
    paintVehicleShadow(ctx, drive.player, drive.vehicle, params, liftOf(drive), trace)
  },
  heel(ctx, { player, vehicle, clockMs }, params: EffectOf<'heel'>) {
    applyHeel(ctx, player, vehicle, clockMs, params)
  },
}

function applyEffects(ctx: Ctx, drive: Drive, effects: readonly VehicleEffect[], layer: 'water' | 'under' | 'transform') {
  for (const { id, effect, cfg } of effects) {
    if (effect.layer === layer && Object.hasOwn(VEHICLE_EFFECT_PAINTERS, id)) VEHICLE_EFFECT_PAINTERS[id](ctx, drive, cfg as never)
  }
}

export function paintPlayerVehicle(ctx: Ctx, drive: Drive) {
  const { player, vehicle, vehicleKey, carrying } = drive
  const effects = vehicleEffects(vehicleKey)
  ctx.save()
  applyEffects(ctx, drive, effects, 'under')
  ctx.translate(player.x, player.y - liftOf(drive))
  ctx.rotate(player.a)
  applyEffects(ctx, drive, effects, 'transform')
  paintVehicleBody(ctx, vehicleKey, vehicle)
  if (carrying) drawCargo(ctx, vehicleKey, vehicle, carrying)
  ctx.restore()
}

function driveNow(player: PlayerBody, vehicle: RunVehicle): Drive {
  const { vehicleKey, elev, weather, carrying } = state
  return { player, vehicle, vehicleKey, elev, weather, carrying, clockMs: drawing.renderClockMs }
}

export function drawPlayerVehicle(player: PlayerBody, vehicle: RunVehicle) {
  paintPlayerVehicle(drawing.currentContext, driveNow(player, vehicle))
}

export function drawPlayerWake(player: PlayerBody, vehicle: RunVehicle) {
  applyEffects(drawing.currentContext, driveNow(player, vehicle), vehicleEffects(state.vehicleKey), 'water')
}

export function drawSpeedLines(screenWidth: number, screenHeight: number) {
  for (const { id, effect, cfg } of vehicleEffects(state.vehicleKey)) {
    if (id !== 'speedLines' || effect.layer !== 'screen') continue
    paintSpeedLines(drawing.currentContext, screenWidth, screenHeight, cfg as EffectOf<'speedLines'>, state.p.speed)
  }
}
