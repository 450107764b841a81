// Makes parts of the display transparent if they cover the place that the player has to reach.
import { clamp01 } from '../../../basics/clamp.ts'
import { nextStop } from '../../../game/run/nextStop.ts'
import { computeView, worldToScreen } from '../view.ts'

/** The radius of the ring around the customer, in CSS px. */
export const STOP_PX = 40
const FAINT = 0.4

/** Makes `computeView` leave out the camera's shake. */
const unshaken = () => 0.5

interface GlassBox {
  /** The middle of the box, and half its size. */
  x: number
  y: number
  hw: number
  hh: number
}

/** The distance from a box on the screen to the player's goal, in CSS px; infinite without a goal. */
export function awayFromStop({ x, y, hw, hh }: GlassBox, viewportWidth = innerWidth, viewportHeight = innerHeight): number {
  const stop = nextStop()
  if (!stop) return Number.POSITIVE_INFINITY
  const [stopX, stopY] = worldToScreen(computeView({ viewportWidth, viewportHeight, random: unshaken }), stop.x, stop.y)
  return Math.hypot(Math.max(0, Math.abs(stopX - x) - hw), Math.max(0, Math.abs(stopY - y) - hh))
}

/** The opacity of a box, which fades as the goal comes closer. */
export const glassAlpha = (box: GlassBox, viewportWidth: number, viewportHeight: number) =>
  FAINT + (1 - FAINT) * clamp01(awayFromStop(box, viewportWidth, viewportHeight) / STOP_PX)
