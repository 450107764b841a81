// The drawing state that all painters share: the canvas to draw on, its resolution, and the time.
import type { Box } from '../../world/tileTypes.ts'

export type Ctx = CanvasRenderingContext2D
/** A transform as plain numbers. */
export type Matrix = Pick<DOMMatrix, 'a' | 'b' | 'c' | 'd' | 'e' | 'f'>

export const drawing = {
  /** The context that painters draw on. It's set before the first frame. */
  currentContext: undefined as unknown as Ctx,
  /** Device px per CSS px, at most 2. */
  dpr: 1,
  /** Screen px per world px, as the canvas was fitted last. Sizes that stay the same on every screen are divided by it. */
  baseZoom: 5.5,
  /** CSS px that a phone's notch takes from each side of the screen, beyond the margin that is always free. */
  notch: { left: 0, right: 0 },
  renderClockMs: 0,
}

/** Lets painters draw on another picture. If they fail, drawing still returns to the screen. */
export function paintOn(picture: Ctx | OffscreenCanvasRenderingContext2D, paint: () => void) {
  const screen = drawing.currentContext
  drawing.currentContext = picture as Ctx
  try {
    paint()
  } finally {
    drawing.currentContext = screen
  }
}

export function setRenderClock(ms: number) {
  drawing.renderClockMs = ms
}

/** The camera for one frame. `view` is the world rectangle on the screen with a margin: things outside it aren't drawn. */
export interface CameraView {
  x: number
  y: number
  zoom: number
  rotation: number
  viewportWidth: number
  viewportHeight: number
  view: ViewRect
}

export type ViewRect = Box
