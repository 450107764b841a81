import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { cameraRotation } from '../view.ts'
import { actorOptions } from './actorOptions.ts'
import { drawActor, drawForm } from './drawActor.ts'

/** It lies on the street, and cars drive over it. */
export function drawTargetPad() {
  const { carrying } = state
  if (!carrying) return
  const { x, y } = carrying.customer
  drawForm(drawing.currentContext, ArtRegistry, 'targetPad', { x, y, rotation: -cameraRotation() })
}

/** The customer of the carried order waves until it arrives. */
export function drawTargetCustomer(t: number) {
  const { carrying } = state
  if (!carrying) return
  drawActor(drawing.currentContext, ArtRegistry, 'targetCustomer', actorOptions('targetCustomer', carrying.customer, t * 1000))
}
