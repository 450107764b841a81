import type { Gull, GullFlock } from '../../../game/figures.ts'
import { drawFigure } from './people.ts'

/** How far a bird in full flight rises above its place in the flock, in px. */
const FLIGHT = 9

export const drawGull = (gull: Pick<Gull, 'x' | 'y' | 'ph'>) => drawFigure('gull', gull)

export function drawGullFlock({ x, y, birds }: GullFlock) {
  for (const { dx, dy, ph, lift } of birds) drawGull({ x: x + dx, y: y + dy - FLIGHT * lift, ph })
}
