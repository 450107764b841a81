import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { actorOptions } from './actorOptions.ts'
import { drawActor } from './drawActor.ts'

/** The customer of the carried order waves until it arrives. */
export function drawTargetCustomer(t: number) {
  const { carrying } = state
  if (!carrying) return
  drawActor(drawing.currentContext, ArtRegistry, 'targetCustomer', actorOptions('targetCustomer', carrying.customer, t * 1000))
}
