// Draws the ferries and their berths.
import { structures } from '../../assets/structures.ts'
import { type Ferry, ferryList } from '../../game/drive/ferries.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { drawLabelPillCurrent } from './labels.ts'
import { evalOn } from './parts/options.ts'
import { shadowForHeight } from './shadows.ts'
import { pointInBox } from './shapes.ts'
import { paintRecipe, paintStructure, structureColor } from './structures.ts'

export function drawFerry({ x, y, a, dl, dw, phase, doubleEnded, vesselName, name }: Ferry, view: ViewRect) {
  if (!pointInBox(x, y, view, dl / 2 + 40)) return
  const ctx = drawing.currentContext
  const recipe = structures.ferry
  const shadow = shadowForHeight(recipe.heightM, a)
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  paintStructure(ctx, recipe.parts, {
    X: (value) => evalOn(value, dl / 2),
    Y: (value) => evalOn(value, dw / 2),
    color: (color) => structureColor(recipe, color),
    vars: {
      moving: phase !== 'docked',
      // Ferries with a single bow turn round for the way back.
      travelDir: phase === 'back' && doubleEnded ? -1 : 1,
      shadowDx: shadow.dx,
      shadowDy: shadow.dy,
      shadowAlpha: shadow.alpha,
    },
  })
  ctx.restore()
  const { nameFg, nameBg } = recipe.inks
  drawLabelPillCurrent(x, y - dw / 2 - 14, (vesselName || name).toUpperCase(), nameFg, nameBg, 10)
}

export function drawBerth({ pts, dw }: Ferry, view: ViewRect) {
  const [x, y, nextX = x, nextY = y] = pts
  if (!pts.length || !pointInBox(x, y, view, 90)) return
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(Math.atan2(nextY - y, nextX - x))
  paintRecipe(ctx, structures.berth, { dw })
  ctx.restore()
}

export function drawFerries(view: ViewRect) {
  for (const ferry of ferryList()) {
    drawBerth(ferry, view)
    drawFerry(ferry, view)
  }
}
