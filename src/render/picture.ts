// What the engine's loop draws with: the town on the game canvas, and the layer over it, both through the same view.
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
