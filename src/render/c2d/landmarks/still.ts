// Stadiums stand still, and cost more than all else that does: stands, floodlight. So they are painted once, square by
// square.
import { isDark } from '../../../game/sky/sky.ts'
import { world } from '../../../world/current.ts'
import type { CameraView } from '../drawing.ts'
import { drawMosaic, lightKey, newMosaic } from '../mosaic.ts'
import { shadowForHeight } from '../shadows.ts'
import { boundsOfPoints, boxesOverlap } from '../shapes.ts'
import { drawLandmark } from './landmarks.ts'

/** As high as a cathedral's towers. */
const HIGHEST_M = 18
/** Names lean this far over a lot's edge, in world px. */
const LEANS_PX = 20

/** No farther than the shadows of this hour fall, or many squares would hold nothing. */
function reachNow() {
  const { dx, dy } = shadowForHeight(HIGHEST_M)
  return LEANS_PX + Math.max(Math.abs(dx), Math.abs(dy))
}

/** By night the light around a tower reaches this far beyond the pitch. */
const FLOODLIGHT_PX = 130

const stadiums = newMosaic((view) => {
  for (const landmark of world.LANDMARKS) {
    const { footprint } = landmark
    if (footprint && boxesOverlap(boundsOfPoints(footprint), view, isDark() ? FLOODLIGHT_PX : reachNow())) drawLandmark(landmark)
  }
}, 0)

/** Names change their width when their font arrives. */
export const drawStadiums = (view: CameraView) => drawMosaic(stadiums, view, `${lightKey()}|${globalThis.document?.fonts?.status}`)
