// What lies on the glass may cover the very place that the player has to reach: then the town shows through it.
import { clamp01 } from '../../../basics/clamp.ts'
import { nextStop } from '../../../game/run/nextStop.ts'
import { computeView, worldToScreen } from '../view.ts'

/** From that place to the edge of what shows it, in CSS px: the ring around the customer. */
export const STOP_PX = 40
const FAINT = 0.4

/** A blow doesn't count. */
const unshaken = () => 0.5

interface GlassBox {
  /** The middle, and half the size. */
  x: number
  y: number
  hw: number
  hh: number
}

/** How far the place lies beside a box on the screen, in CSS px; without one, endlessly far. */
export function awayFromStop({ x, y, hw, hh }: GlassBox, viewportWidth = innerWidth, viewportHeight = innerHeight): number {
  const stop = nextStop()
  if (!stop) return Number.POSITIVE_INFINITY
  const [stopX, stopY] = worldToScreen(computeView({ viewportWidth, viewportHeight, random: unshaken }), stop.x, stop.y)
  return Math.hypot(Math.max(0, Math.abs(stopX - x) - hw), Math.max(0, Math.abs(stopY - y) - hh))
}

/** How opaque the box is: it fades as the place comes closer. */
export const glassAlpha = (box: GlassBox, viewportWidth: number, viewportHeight: number) =>
  FAINT + (1 - FAINT) * clamp01(awayFromStop(box, viewportWidth, viewportHeight) / STOP_PX)
