import type { Gull, GullFlock } from '../../../game/figures.ts'
import { fromBackToFront } from '../view.ts'
import { drawFigure } from './people.ts'

/** How far a bird in full flight rises above its place in the flock, in px. */
const FLIGHT = 9

export const drawGull = (gull: Pick<Gull, 'x' | 'y' | 'ph'>) => drawFigure('gull', gull)

/** A bird lies over the shadows of those behind it. */
export function drawGullFlock({ x, y, birds }: GullFlock) {
  const flying = birds.map(({ dx, dy, ph, lift }) => ({ x: x + dx, y: y + dy - FLIGHT * lift, ph }))
  for (const gull of fromBackToFront(flying)) drawGull(gull)
}
