// Draws a frame for the engine's loop: the town on the game's canvas, and the layer over it, with the same view.
import { render } from './c2d/frame.ts'
import { computeView } from './c2d/view.ts'
import { renderOverlay, setupRenderers } from './webgl/overlay.ts'

export const picture = {
  setUp: setupRenderers,
  draw(seconds: number) {
    const view = computeView()
    render(seconds, view)
    renderOverlay(seconds, view)
  },
}
