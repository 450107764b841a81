// Draws the sea, the first thing in every frame. The ground is drawn over it later.
import { oncePer } from '../../../basics/oncePer.ts'
import type { Box } from '../../../world/tileTypes.ts'
import { lerpColor } from '../colors.ts'
import { type Ctx, drawing, type ViewRect } from '../drawing.ts'
import { blendWeatherPalette, type WeatherPalette } from '../palettes.ts'
import { paintRipples, updateRipples } from './ripples.ts'
import { paintSheenBands, paintSwell } from './swell.ts'
import { OPEN_SEA, seaInView } from './waterBodies.ts'

export function paintSeaBackground(view: ViewRect, t: number) {
  updateRipples(t, view)
  const sea = seaInView(view)
  // Nothing is drawn in the middle of a town, where the ground covers everything.
  if (!sea) return
  const ctx = drawing.currentContext
  fillDepths(ctx, view)
  ctx.save()
  ctx.beginPath()
  ctx.rect(sea.x0, sea.y0, sea.x1 - sea.x0, sea.y1 - sea.y0)
  ctx.clip()
  paintSwell(ctx, sea, t)
  paintSheenBands(ctx, sea, t)
  ctx.restore()
  paintRipples(view, OPEN_SEA)
}

/** The number of steps from shallow to deep water. They look like a gradient, but take a tenth of its time. */
const DEPTHS = 64
const depthsOf = oncePer(({ waterTop, waterBot }: WeatherPalette) =>
  Array.from({ length: DEPTHS }, (_, i) => lerpColor(waterTop, waterBot, (i + 0.5) / DEPTHS)),
)

function fillDepths(ctx: Ctx, { x0, y0, x1, y1 }: Box) {
  const depths = depthsOf(blendWeatherPalette())
  const height = (y1 - y0) / DEPTHS
  for (let i = 0; i < DEPTHS; i++) {
    ctx.fillStyle = depths[i]
    // Each step reaches a little under the next, so that there is no seam.
    ctx.fillRect(x0, y0 + i * height, x1 - x0, height + 1)
  }
}
