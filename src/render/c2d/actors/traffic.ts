// Draws cars, trucks and buses, the town's and the map editor's. All have the same shadow and axles, and the body of their kind.
import { actors } from '../../../assets/actors.ts'
import { own } from '../../../basics/own.ts'
import type { PlacedVehicle, TrafficCar } from '../../../game/figures.ts'
import { state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { type PaintOptions, plainPx } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { shadowEastward } from '../shadows.ts'
import { drawVehicleHeadlights } from '../vehicles/effects.ts'

const { underParts, kinds } = actors.traffic
/** The px by which a car's shadow falls to the south and to the side, whatever the car's direction. */
const SHADOW = 3
const inks: Record<string, string> = actors.car

type Car = Pick<TrafficCar | PlacedVehicle, 'x' | 'y' | 'ang' | 'w' | 'h' | 'kind' | 'color'>

/** The variables of the car that is being drawn. One record serves all cars, so that no frame makes new ones. */
const vars = { hw: 0, hh: 0, negHw: 0, negHh: 0, width: 0, height: 0, shadowX: 0, shadowY: 0, color: '' }

const color: PaintOptions['color'] = (token) =>
  token === '$color' ? vars.color : (own(inks, (token as string).slice(1)) ?? (token as string))
const inPx: PaintOptions = { X: plainPx, Y: plainPx, vars, color }
const inHalfExtents: PaintOptions = {
  X: (value) => plainPx(value) * vars.hw,
  Y: (value) => plainPx(value) * vars.hh,
  S: (value) => plainPx(value) * vars.hw,
  vars,
  color,
}

export function drawCar(car: Car) {
  const ctx = drawing.currentContext
  vars.width = car.w
  vars.height = car.h
  vars.hw = car.w / 2
  vars.hh = car.h / 2
  vars.negHw = -vars.hw
  vars.negHh = -vars.hh
  vars.color = car.color
  const c = SHADOW * Math.cos(car.ang)
  const s = SHADOW * Math.sin(car.ang)
  const east = shadowEastward()
  vars.shadowX = east * c + s
  vars.shadowY = c - east * s
  ctx.save()
  ctx.translate(car.x, car.y)
  ctx.rotate(car.ang)
  paintParts(ctx, underParts, inPx)
  if (state.weather === 'night') drawVehicleHeadlights(ctx, vars.hw, vars.hh)
  paintParts(ctx, (own(kinds, car.kind) ?? kinds.car).parts, inHalfExtents)
  ctx.restore()
}
