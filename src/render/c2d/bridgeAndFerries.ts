// The bridge over the estuary, and the ferries with their berths.
import { structures } from '../../assets/structures.ts'
import { type Ferry, ferryList } from '../../game/drive/ferries.ts'
import { world } from '../../world/current.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { drawLabelPillCurrent } from './labels.ts'
import { evalOn } from './parts/options.ts'
import { shadowForHeight } from './shadows.ts'
import { boundsOfPoints, boxesOverlap, pointInBox } from './shapes.ts'
import { paintRecipe, paintStructure, structureColor } from './structures.ts'

/**
 * The bridge lies along its road, from the first to the last of its points. Its frame begins at the northern end, so that
 * the towers lean up the screen.
 */
export function drawBridge(view: ViewRect) {
  const { BRIDGE } = world
  if (!BRIDGE || !boxesOverlap(boundsOfPoints(BRIDGE.pts), view, BRIDGE.towerH)) return
  const ctx = drawing.currentContext
  const { x0, x1, pts, deckW, towers, towerH } = BRIDGE
  const ends = [pts.slice(0, 2), pts.slice(-2)]
  const [[x, y], [farX, farY]] = ends[0][1] <= ends[1][1] ? ends : ends.reverse()
  const len = Math.hypot(farX - x, farY - y)
  const [tower0, tower1] = towers.map((tower) => (len * (tower - x0)) / (x1 - x0))
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(Math.atan2(farY - y, farX - x))
  paintRecipe(ctx, structures.bridge, {
    len,
    deckW,
    tower0,
    tower1,
    towerH,
    labelText: 'PUENTE MATA LIMÓN',
  })
  ctx.restore()
}

export function drawFerry({ x, y, a, dl, dw, phase, doubleEnded, vesselName, name }: Ferry, view: ViewRect) {
  if (!pointInBox(x, y, view, dl / 2 + 40)) return
  const ctx = drawing.currentContext
  const recipe = structures.ferry
  const shadow = shadowForHeight(recipe.heightM)
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(a)
  paintStructure(ctx, recipe.parts, {
    X: (value) => evalOn(value, dl / 2),
    Y: (value) => evalOn(value, dw / 2),
    color: (color) => structureColor(recipe, color),
    vars: {
      moving: phase !== 'docked',
      // The others turn round for the way back.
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

export function drawBerth({ pts: [foot, next = foot], dw }: Ferry, view: ViewRect) {
  if (!foot || !pointInBox(foot.x, foot.y, view, 90)) return
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(foot.x, foot.y)
  ctx.rotate(Math.atan2(next.y - foot.y, next.x - foot.x))
  paintRecipe(ctx, structures.berth, { dw })
  ctx.restore()
}

export function drawFerries(view: ViewRect) {
  for (const ferry of ferryList()) {
    drawBerth(ferry, view)
    drawFerry(ferry, view)
  }
}
