// Draws people on foot, vendors' carts, dogs, cats, and the ball on the beach.
import { artMap } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { own } from '../../../basics/own.ts'
import { npcArt } from '../../../game/data/npcTypes.ts'
import type { BeachGame, Pedestrian, StrayAnimal, StreetVendor } from '../../../game/figures.ts'
import { drawing } from '../drawing.ts'
import { actorOptions, type Figure } from './actorOptions.ts'
import { type ActorOptions, drawActor } from './drawActor.ts'

/** Draws a figure at the present moment of its movements. */
export function drawFigure(name: string, figure: Figure, extra?: ActorOptions) {
  drawActor(drawing.currentContext, ArtRegistry, name, actorOptions(name, figure, drawing.renderClockMs, extra))
}

export function drawPedestrian(pedestrian: Pedestrian) {
  const { kind = 'walker', drawStyle = npcArt(kind) } = pedestrian
  drawFigure(own(artMap, drawStyle) ?? 'walker', pedestrian)
}

export const drawBall = ({ ball }: BeachGame) => drawFigure('ball', ball)
export const drawVendor = (vendor: StreetVendor) => drawFigure('streetVendor', vendor)
export const drawAnimal = (animal: StrayAnimal) => drawFigure('animal', animal, { variant: animal.cat ? 'cat' : 'dog' })
