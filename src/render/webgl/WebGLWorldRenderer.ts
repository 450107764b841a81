// A WebGL scene over the game's canvas. Its layers are in world px and fit exactly over the 2D picture. This module brings a large
// library, so it may only be imported lazily.
import { Application, Container } from 'pixi.js'
import type { CameraView } from '../c2d/drawing.ts'

/** The layers from the ground up. */
const LAYERS = ['backdrop', 'surface', 'roads', 'buildings', 'green', 'sea', 'ground', 'player', 'air', 'over'] as const
export type LayerName = (typeof LAYERS)[number]

export class WebGLWorldRenderer {
  readonly world = new Container()
  readonly layers = Object.fromEntries(LAYERS.map((name) => [name, this.world.addChild(new Container({ label: name }))])) as Record<
    LayerName,
    Container
  >
  landmarksOnly = false
  private readonly app = new Application()

  async init(canvas: HTMLCanvasElement, { landmarksOnly }: { landmarksOnly: boolean }) {
    this.landmarksOnly = landmarksOnly
    await this.app.init({
      canvas,
      resizeTo: window,
      antialias: true,
      resolution: Math.min(devicePixelRatio || 1, 2),
      autoDensity: true,
      // This has to be a list: with a single name, the library would fall back to a second 2D canvas.
      preference: ['webgl'],
      backgroundAlpha: 0,
      // The game's own loop draws, and nothing in the scene reacts to the pointer.
      autoStart: false,
      skipExtensionImports: true,
    })
    this.app.stage.addChild(this.world)
    canvas.style.visibility = 'hidden'
    return this
  }

  render(_t: number, { x, y, zoom, rotation }: CameraView) {
    const { screen, canvas } = this.app
    const filled = LAYERS.some((name) => this.layers[name].children.length > 0)
    // An empty canvas is hidden, since phones take time to mix it into the picture.
    canvas.style.visibility = filled ? '' : 'hidden'
    if (!filled) return
    this.world.scale.set(zoom)
    this.world.pivot.set(x, y)
    this.world.position.set(screen.width / 2, screen.height / 2)
    this.world.rotation = rotation
    this.app.render()
  }
}
