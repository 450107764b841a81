// A transparent WebGL canvas over the game canvas, for landmarks to come. The game does without it when it can't be had,
// and a player who wants to can switch it off: by "?canvas" in the address, or on the device.
import { readStored } from '../../services/storage.ts'
import type { CameraView } from '../c2d/drawing.ts'
import { setupCanvas2D } from '../c2d/view.ts'
import type { LayerName, WebGLWorldRenderer } from './WebGLWorldRenderer.ts'

export const overlayEnabled =
  typeof location !== 'undefined' && !new URLSearchParams(location.search).has('canvas') && readStored('copaluz_renderer') !== 'canvas'

let gameCanvas: HTMLCanvasElement | undefined
let starting: Promise<WebGLWorldRenderer | undefined> | undefined
let overlayRenderer: WebGLWorldRenderer | undefined

export function setupRenderers(canvas: HTMLCanvasElement) {
  setupCanvas2D(canvas)
  if (overlayEnabled) mountLandmarksLayer(canvas)
}

/** Once per page. There is nothing to see yet: the layer's own canvas and its large library come with the first content. */
export function mountLandmarksLayer(canvas: HTMLCanvasElement) {
  gameCanvas ??= canvas
}

/** Called after every frame of the game canvas. */
export function renderOverlay(t: number, view: CameraView) {
  overlayRenderer?.render(t, view)
}

/** The place for content, in world px; nothing where the game does without the overlay. */
export async function overlayLayer(name: LayerName) {
  if (gameCanvas) starting ??= start(gameCanvas)
  return (await starting)?.layers[name]
}

async function start(below: HTMLCanvasElement) {
  const canvas = document.createElement('canvas')
  canvas.id = 'landmarks-canvas'
  canvas.style.cssText = 'position:fixed;inset:0;pointer-events:none;'
  below.after(canvas)
  try {
    const { WebGLWorldRenderer } = await import('./WebGLWorldRenderer.ts')
    overlayRenderer = await new WebGLWorldRenderer().init(canvas, { landmarksOnly: true })
    return overlayRenderer
  } catch (error) {
    console.warn('[webgl] landmarks layer init failed — canvas2d fallback', error)
    canvas.remove()
  }
}
