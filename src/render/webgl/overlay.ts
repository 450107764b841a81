// A transparent WebGL canvas over the game canvas, for landmarks to come. The game does without it when it can't be had,
// and a player who wants to can switch it off: by "?canvas" in the address, or on the device.
import { readStored } from '../../services/storage.ts'
import type { CameraView } from '../c2d/drawing.ts'
import { setupCanvas2D } from '../c2d/view.ts'
import type { WebGLWorldRenderer } from './WebGLWorldRenderer.ts'

export const overlayEnabled =
  typeof location !== 'undefined' && !new URLSearchParams(location.search).has('canvas') && readStored('copaluz_renderer') !== 'canvas'

let overlayCanvas: HTMLCanvasElement | undefined
let overlayRenderer: WebGLWorldRenderer | undefined
let loading = false

export function setupRenderers(gameCanvas: HTMLCanvasElement) {
  setupCanvas2D(gameCanvas)
  if (overlayEnabled) mountLandmarksLayer(gameCanvas)
}

/** Once per page. */
export function mountLandmarksLayer(gameCanvas: HTMLCanvasElement) {
  if (overlayCanvas) return
  overlayCanvas = document.createElement('canvas')
  overlayCanvas.id = 'landmarks-canvas'
  overlayCanvas.style.cssText = 'position:fixed;inset:0;pointer-events:none;'
  gameCanvas.after(overlayCanvas)
}

/** Called after every frame of the game canvas. */
export function renderOverlay(t: number, view: CameraView) {
  overlayRenderer?.render(t, view)
}

/** Once per page: the library is large, so it is fetched when the first screens stand and the browser has nothing to do. */
export function startOverlay() {
  if (!overlayCanvas || loading) return
  loading = true
  const canvas = overlayCanvas
  if ('requestIdleCallback' in globalThis) requestIdleCallback(() => startRenderer(canvas))
  else setTimeout(startRenderer, 1000, canvas)
}

async function startRenderer(canvas: HTMLCanvasElement) {
  try {
    const { WebGLWorldRenderer } = await import('./WebGLWorldRenderer.ts')
    overlayRenderer = await new WebGLWorldRenderer().init(canvas, { landmarksOnly: true })
  } catch (error) {
    console.warn('[webgl] landmarks layer init failed — canvas2d fallback', error)
    canvas.remove()
  }
}
