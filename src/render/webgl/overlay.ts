// A transparent WebGL canvas over the game's canvas, for future landmarks. Without WebGL the game goes on without it. Players can
// switch it off with "?canvas" in the address, or on their device.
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

/** Has to be called once per page. The canvas and its large library are only loaded with the first content. */
export function mountLandmarksLayer(canvas: HTMLCanvasElement) {
  gameCanvas ??= canvas
}

/** Has to be called after every frame of the game's canvas. */
export function renderOverlay(t: number, view: CameraView) {
  overlayRenderer?.render(t, view)
}

/** The layer to put content into, in world px; undefined if the game goes on without the overlay. */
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
