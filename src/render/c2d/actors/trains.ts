import { actors } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import type { Train } from '../../../game/figures.ts'
import { drawing } from '../drawing.ts'
import { drawForm } from './drawActor.ts'

const { first, rest, smoke } = actors.train.composition

/** From the last wagon to the engine, so that each lies over the coupling behind it. */
export function drawTrain({ cars }: Train) {
  const { currentContext: ctx, renderClockMs: timeMs } = drawing
  for (let i = cars.length - 1; i >= 0; i--) {
    const { x, y, ang } = cars[i]
    drawForm(ctx, ArtRegistry, i ? rest : first, { x, y, rotation: ang, timeMs })
  }
  if (!cars.length) return
  const { x, y, ang } = cars[0]
  drawForm(ctx, ArtRegistry, smoke, { x, y, angle: ang, timeMs })
}
