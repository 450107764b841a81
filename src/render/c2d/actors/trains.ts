import { actors } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import type { Train } from '../../../game/figures.ts'
import { drawing } from '../drawing.ts'
import { drawForm } from './drawActor.ts'

const { first, rest, smoke } = actors.train.composition

/** Draws the train from its last wagon to the engine, so that each car covers the coupling behind it. */
export function drawTrain({ cars }: Train) {
  if (!cars.length) return
  const { currentContext: ctx, renderClockMs: timeMs } = drawing
  const [{ x, y, ang }] = cars
  for (let i = cars.length - 1; i >= 0; i--) {
    const wagon = cars[i]
    drawForm(ctx, ArtRegistry, i ? rest : first, { x: wagon.x, y: wagon.y, rotation: wagon.ang, timeMs })
  }
  drawForm(ctx, ArtRegistry, smoke, { x, y, angle: ang, timeMs })
}
