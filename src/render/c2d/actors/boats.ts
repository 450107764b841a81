// Draws the boats of the gulf and the baths, and the schools of tuna that fishing boats circle.
import { actors } from '../../../assets/actors.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { own } from '../../../basics/own.ts'
import type { SeaBoat, TunaSchool } from '../../../game/figures.ts'
import { state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { drawVehicleHeadlights } from '../vehicles/effects.ts'
import { evalAnimations } from './channels.ts'
import { drawForm } from './drawActor.ts'
import { drawFigure } from './people.ts'

const { variants, animations } = actors.boat
/** A boat's bow is pointed, so its lamps sit closer together: as on a vehicle with this share of the boat's width. */
const BOW = 0.3
const fleet = actors.school.composition

/** Boats are mirrored to face their direction of travel, and never turned. */
export function drawBoat(boat: SeaBoat) {
  const { x, y, vx, kind, s = 1 } = boat
  const variant = own(variants, kind) ? kind : 'panga'
  const scaleX = Math.sign(vx) || 1
  if (state.weather === 'night') {
    const { currentContext: ctx, renderClockMs: timeMs } = drawing
    const { L, H } = variants[variant].values
    ctx.save()
    ctx.translate(x, y + Number(evalAnimations(animations, { timeMs, worldX: x, worldY: y }).bob))
    ctx.scale(scaleX * s, s)
    drawVehicleHeadlights(ctx, L, BOW * H)
    ctx.restore()
  }
  drawFigure('boat', boat, { variant, rotation: 0, scaleX, scale: s, worldX: x, worldY: y })
}

export function drawSchool(school: TunaSchool) {
  const { currentContext: ctx, renderClockMs: timeMs } = drawing
  drawFigure('school', school, { radius: school.r })
  for (const { x, y = 0, a = 0, ph, hue } of school.fleet) {
    // A boat has no place before its first step.
    if (x === undefined) continue
    drawForm(ctx, ArtRegistry, fleet.boat, { x, y, rotation: a, timeMs })
    drawFigure(fleet.fisher, { x, y: y - 1, ph, hue })
  }
}
