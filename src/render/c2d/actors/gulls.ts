import type { Gull, GullFlock } from '../../../game/figures.ts'
import { fromBackToFront } from '../view.ts'
import { drawFigure } from './people.ts'

/** Px by which a bird in full flight is drawn above its place in the flock. */
const FLIGHT = 9

export const drawGull = (gull: Pick<Gull, 'x' | 'y' | 'ph'>) => drawFigure('gull', gull)

/** Draws the birds from back to front. A bird's shadow lies below it on the screen, so the birds in front cover it. */
export function drawGullFlock({ x, y, birds }: GullFlock) {
  const flying = birds.map(({ dx, dy, ph, lift }) => ({ x: x + dx, y: y + dy - FLIGHT * lift, ph }))
  for (const gull of fromBackToFront(flying)) drawGull(gull)
}
