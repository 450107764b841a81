// The drawing state that every painter reads: where to draw, how sharp, and what time it is.
import type { Box } from '../../world/tileTypes.ts'

export type Ctx = CanvasRenderingContext2D
/** A transform as plain numbers. */
export type Matrix = Pick<DOMMatrix, 'a' | 'b' | 'c' | 'd' | 'e' | 'f'>

export const drawing = {
  /** Where painters draw. Nobody draws before the canvas is set up. */
  currentContext: undefined as unknown as Ctx,
  /** Device pixels per CSS pixel, at most 2. */
  dpr: 1,
  /** Screen px per world px at the last canvas fit; sizes that stay the same on screen divide by it. */
  baseZoom: 5.5,
  /** What a phone's notch takes of the screen's sides, in CSS px, beyond the margin that is always free. */
  notch: { left: 0, right: 0 },
  renderClockMs: 0,
}

/** Lets painters draw on another picture. Even if they fail there, the next frame is drawn on the screen. */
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

/** The padded world rectangle is the one that every culling test uses. */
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
