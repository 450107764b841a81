// Works out the camera's view for each frame, and fits the game's canvas to the page.
import { overlayTheme } from '../../assets/overlayTheme.ts'
import type { Point } from '../../basics/route.ts'
import { playerSettings } from '../../game/data/playerSettings.ts'
import { state } from '../../game/state.ts'
import { MIN_ZOOM, VIEW_WIDTH_PX } from '../../world/scale.ts'
import { type CameraView, drawing } from './drawing.ts'
import { letPicturesGo, repaintLost } from './keep.ts'

export function zoomForViewport(width: number): number {
  return Math.max(MIN_ZOOM, width / VIEW_WIDTH_PX) * playerSettings.zoom
}

export function setCameraViewport(width: number, height: number): number {
  const zoom = zoomForViewport(width)
  Object.assign(state.cam, { zoom, vw: width, vh: height })
  return zoom
}

/** The map's rotation in radians. The ground turns with it; texts and people stay upright. */
export const cameraRotation = () => state.cam.rot ?? 0

/** Whether the screen is as low as that of a phone held sideways. */
export const isLowScreen = (viewportHeight: number) => viewportHeight <= overlayTheme.lowScreen

interface ViewOptions {
  viewportWidth?: number
  viewportHeight?: number
  padding?: number
  random?: () => number
}

export function computeView({
  viewportWidth = state.cam.vw ?? innerWidth,
  viewportHeight = state.cam.vh ?? innerHeight,
  padding = 40,
  random = Math.random,
}: ViewOptions = {}): CameraView {
  const { cam } = state
  const zoom = cam.zoom || zoomForViewport(viewportWidth)
  const rotation = cameraRotation()
  const x = cam.x + (random() - 0.5) * cam.shake
  const y = cam.y + (random() - 0.5) * cam.shake
  const c = Math.abs(Math.cos(rotation))
  const s = Math.abs(Math.sin(rotation))
  const halfW = (viewportWidth * c + viewportHeight * s) / zoom / 2 + padding
  const halfH = (viewportWidth * s + viewportHeight * c) / zoom / 2 + padding
  const view = { x0: x - halfW, y0: y - halfH, x1: x + halfW, y1: y + halfH }
  return { x, y, zoom, rotation, viewportWidth, viewportHeight, view }
}

/**
 * Sorts things in place, so that those lower on the screen come last and cover the ones behind them. `foot` returns the px from
 * a thing's point down to its foot.
 */
export function fromBackToFront<Thing extends Point>(things: Thing[], foot: (thing: Thing) => number = () => 0): Thing[] {
  const c = Math.cos(cameraRotation())
  const s = Math.sin(cameraRotation())
  return things.sort((a, b) => (a.x - b.x) * s + (a.y - b.y) * c + foot(a) - foot(b) || (a.x - b.x) * c - (a.y - b.y) * s)
}

/** The transform from world px to CSS px, or to device px if `scale` is the pixel ratio. */
export function viewMatrix(
  { x, y, zoom, rotation, viewportWidth, viewportHeight }: CameraView,
  scale = 1,
): [number, number, number, number, number, number] {
  const c = scale * zoom * Math.cos(rotation)
  const s = scale * zoom * Math.sin(rotation)
  return [c, s, -s, c, (scale * viewportWidth) / 2 - c * x + s * y, (scale * viewportHeight) / 2 - s * x - c * y]
}

/**
 * The transform from world px to device px, with whole offsets. So bitmaps that were painted earlier fit exactly.
 */
export function deviceMatrix(view: CameraView): [number, number, number, number, number, number] {
  const [a, b, c, d, e, f] = viewMatrix(view, drawing.dpr)
  return [a, b, c, d, Math.round(e), Math.round(f)]
}

export function worldToScreen(view: CameraView, x: number, y: number): [number, number] {
  const [a, b, c, d, e, f] = viewMatrix(view)
  return [a * x + c * y + e, b * x + d * y + f]
}

function measureNotch(canvas: HTMLCanvasElement) {
  const style = getComputedStyle(canvas)
  const beyondMargin = (side: string) =>
    Math.max(0, (Number.parseFloat(style.getPropertyValue(`--notch-${side}`)) || 0) - overlayTheme.minimap.edgeInset)
  return { left: beyondMargin('left'), right: beyondMargin('right') }
}

/** Sets up the canvas. This may only be called once per page, since its listeners stay. */
export function setupCanvas2D(canvas: HTMLCanvasElement) {
  drawing.currentContext = canvas.getContext('2d', { alpha: false })!
  const fitCanvas = () => {
    drawing.dpr = Math.min(devicePixelRatio || 1, 2)
    const { clientWidth, clientHeight } = canvas
    canvas.width = Math.round(clientWidth * drawing.dpr)
    canvas.height = Math.round(clientHeight * drawing.dpr)
    drawing.baseZoom = setCameraViewport(clientWidth, clientHeight)
    drawing.notch = measureNotch(canvas)
  }
  // Phones first report that their size has changed, and only a moment later the new size.
  const fitAfter = (ms: number) => () => void setTimeout(fitCanvas, ms)
  fitCanvas()
  repaintLost(canvas, letPicturesGo)
  addEventListener('resize', fitCanvas)
  addEventListener('orientationchange', fitAfter(120))
  visualViewport?.addEventListener('resize', fitCanvas)
  for (const change of ['fullscreenchange', 'webkitfullscreenchange']) document.addEventListener(change, fitAfter(60))
}
