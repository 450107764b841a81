import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { state } from '../../../game/state.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { actorOptions, type Figure } from './actorOptions.ts'
import { drawActor } from './drawActor.ts'

export function paintTargetCustomer(ctx: Ctx, customer: Figure, clockMs: number) {
  drawActor(ctx, ArtRegistry, 'targetCustomer', actorOptions('targetCustomer', customer, clockMs))
}

/** Whoever waits for the carried order waves until it arrives. */
export function drawTargetCustomer(t: number) {
  if (state.carrying) paintTargetCustomer(drawing.currentContext as Ctx, state.carrying.customer, t * 1000)
}
