import type { Gull, GullFlock } from '../../../game/figures.ts'
import { cameraRotation, fromBackToFront } from '../view.ts'
import { drawFigure } from './people.ts'

/** Px by which a bird in full flight is drawn above its place in the flock. */
const FLIGHT = 9

export const drawGull = (gull: Pick<Gull, 'x' | 'y' | 'ph'>) => drawFigure('gull', gull)

/** Draws the birds from back to front. A bird's shadow lies below it on the screen, so the birds in front cover it. */
export function drawGullFlock({ x, y, birds }: GullFlock) {
  // On a turned map, up the screen isn't north.
  const upX = -FLIGHT * Math.sin(cameraRotation())
  const upY = -FLIGHT * Math.cos(cameraRotation())
  const flying = birds.map(({ dx, dy, ph, lift }) => ({ x: x + dx + upX * lift, y: y + dy + upY * lift, ph }))
  for (const gull of fromBackToFront(flying)) drawGull(gull)
}
