// Draws the dust and the texts that fly up where something has happened.
import { overlayTheme } from '../../assets/overlayTheme.ts'
import { clamp01 } from '../../basics/clamp.ts'
import { type FloatText, state } from '../../game/state.ts'
import { type CameraView, drawing } from './drawing.ts'
import { beginUpright, canvasRotation } from './labels.ts'
import { lampShine } from './nightMask.ts'
import { fillDisc } from './shapes.ts'
import { deviceMatrix } from './view.ts'

export function paintParticles() {
  const ctx = drawing.currentContext
  for (const { x, y, r, c, life } of state.particles) {
    ctx.globalAlpha = Math.max(0, life)
    ctx.fillStyle = c
    fillDisc(ctx, x, y, r)
  }
  ctx.globalAlpha = 1
}

/** The size of texts over the player's vehicle, in CSS px. It's the same at every zoom. */
const TOLD_SIZE = 20

/** The text's size in world px. */
export const floatSize = ({ line }: FloatText, zoom: number) => (line === undefined ? 12 : TOLD_SIZE / zoom)

/** Draws the texts over the darkness, so that they can be read by night too. */
export function paintFloats(camera: CameraView) {
  const ctx = drawing.currentContext
  const { zoom } = camera
  const told = 1 - 0.1 * lampShine()
  ctx.save()
  ctx.setTransform(...deviceMatrix(camera))
  const rotation = canvasRotation(ctx)
  ctx.textAlign = 'center'
  ctx.lineJoin = 'round'
  ctx.lineWidth = 4 / zoom
  ctx.strokeStyle = overlayTheme.palette.floatEdge
  for (const float of state.floats) {
    const { x, y, text, color, t, ttl } = float
    // Texts fade only in the second half of their time, so that there is time to read them.
    ctx.globalAlpha = told * clamp01(2 - (2 * t) / ttl)
    ctx.font = `bold ${floatSize(float, zoom)}px 'Space Grotesk', sans-serif`
    ctx.fillStyle = color
    const turned = beginUpright(ctx, x, y, rotation)
    ctx.strokeText(text, turned ? 0 : x, turned ? 0 : y)
    ctx.fillText(text, turned ? 0 : x, turned ? 0 : y)
    if (turned) ctx.restore()
  }
  ctx.restore()
}
