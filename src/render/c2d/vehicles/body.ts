// Draws the body of the player's vehicle from its catalogue entry. x points forward; sizes are shares of half the length and width.
import { type RunVehicle, resolveVehiclePaint, vehicleParts } from '../../../game/data/vehicles.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import type { Ctx } from '../drawing.ts'
import { evalOn, type PaintOptions } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { PATH_VERBS } from '../parts/paths.ts'
import type { Size } from './effects.ts'

const onBody = ({ w, h }: Size): PaintOptions => ({ X: (value) => evalOn(value, w / 2), Y: (value) => evalOn(value, h / 2) })

export function paintVehicleBody(ctx: Ctx, key: string, vehicle: Pick<RunVehicle, 'w' | 'h' | 'color' | 'roof'>) {
  paintParts(ctx, vehicleParts(key), {
    ...onBody(vehicle),
    pxPerM: PX_PER_M,
    color: (token) => resolveVehiclePaint(token as string, vehicle),
    skip: (part) => part.silhouette === 'only',
  })
}

/** Makes the context's path the outline of the vehicle's shadow, which the caller fills. */
export function traceVehicleSilhouette(ctx: Ctx, key: string, size: Size) {
  const frame = onBody(size)
  ctx.beginPath()
  for (const part of vehicleParts(key)) {
    if (!part.silhouette) continue
    if (part.shape === 'rect') PATH_VERBS.rect(ctx, part, frame)
    else if (part.shape === 'roundRect') PATH_VERBS.roundRect(ctx, part, frame)
    else if (part.shape === 'poly') PATH_VERBS.poly(ctx, part, frame)
  }
}
