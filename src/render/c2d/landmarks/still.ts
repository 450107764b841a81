// Lots and stadiums stand still, and cost more than all else that does: trees, rows of windows, floodlight. So they are
// painted once, square by square.
import { isDark } from '../../../game/sky/sky.ts'
import { RemoteContent } from '../../../services/content.ts'
import { world } from '../../../world/current.ts'
import type { CameraView } from '../drawing.ts'
import { drawMosaic, lightKey, newMosaic } from '../mosaic.ts'
import { shadowForHeight } from '../shadows.ts'
import { boundsOfPoints, boxesOverlap } from '../shapes.ts'
import { drawLandmark } from './landmarks.ts'
import { drawParcelProps } from './parcels.ts'

/** As high as a cathedral's towers. */
const HIGHEST_M = 18
/** Spires, names and crowns lean this far over a lot's edge, in world px. */
const LEANS_PX = 20

/** No farther than the shadows of this hour fall, or many squares would hold nothing. */
function reachNow() {
  const { dx, dy } = shadowForHeight(HIGHEST_M)
  return LEANS_PX + Math.max(Math.abs(dx), Math.abs(dy))
}

const lots = newMosaic((view) => drawParcelProps(view, reachNow()), 0)

/** By night the light around a tower reaches this far beyond the pitch. */
const FLOODLIGHT_PX = 130

const stadiums = newMosaic((view) => {
  for (const landmark of world.LANDMARKS) {
    const { footprint } = landmark
    if (footprint && boxesOverlap(boundsOfPoints(footprint), view, isDark() ? FLOODLIGHT_PX : reachNow())) drawLandmark(landmark)
  }
}, 0)

let lotes = RemoteContent.lotes
let lotesChanges = 0

/** Besides the light: names change their width when their font arrives, and new sponsors bring new plates. */
function key(): string {
  if (lotes !== RemoteContent.lotes) {
    lotes = RemoteContent.lotes
    lotesChanges++
  }
  return `${lightKey()}|${globalThis.document?.fonts?.status}|${lotesChanges}`
}

export const drawStillLots = (view: CameraView) => drawMosaic(lots, view, key())
export const drawStadiums = (view: CameraView) => drawMosaic(stadiums, view, key())
