import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { state } from '../../../game/state.ts'
import { type CameraView, drawing } from '../drawing.ts'
import { lampShine } from '../nightMask.ts'
import { cameraRotation, deviceMatrix } from '../view.ts'
import { actorOptions } from './actorOptions.ts'
import { drawActor, drawForm } from './drawActor.ts'

/** Draws the spot under the customer. It lies on the street, so cars drive over it. */
export function drawTargetPad() {
  const { carrying } = state
  if (!carrying) return
  const { x, y } = carrying.customer
  drawForm(drawing.currentContext, ArtRegistry, 'targetPad', { x, y, rotation: -cameraRotation() })
}

/** Draws the customer of the carried order, who waves until it arrives. */
export function drawTargetCustomer(t: number) {
  const { carrying } = state
  if (!carrying) return
  drawActor(drawing.currentContext, ArtRegistry, 'targetCustomer', actorOptions('targetCustomer', carrying.customer, t * 1000))
}

/** Draws the ring once more, over the darkness, so that the customer can be found by night. */
export function drawTargetRing(camera: CameraView, t: number) {
  const { carrying } = state
  if (!carrying) return
  const { currentContext: ctx } = drawing
  const { x, y } = carrying.customer
  ctx.save()
  ctx.setTransform(...deviceMatrix(camera))
  ctx.globalAlpha = lampShine()
  drawForm(ctx, ArtRegistry, 'targetRing', { x, y, timeMs: t * 1000 })
  ctx.restore()
}
