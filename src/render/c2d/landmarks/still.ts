// Lots and stadiums stand still, and cost more than all else that does: trees, rows of windows, floodlight. So they are
// painted once, square by square.
import { RemoteContent } from '../../../services/content.ts'
import { world } from '../../../world/current.ts'
import type { CameraView } from '../drawing.ts'
import { drawMosaic, lightKey, newMosaic } from '../mosaic.ts'
import { boundsOfPoints, boxesOverlap } from '../shapes.ts'
import { drawLandmark } from './landmarks.ts'
import { drawParcelProps } from './parcels.ts'

const lots = newMosaic(drawParcelProps, 0)

/** By night the light around a tower reaches this far beyond the pitch. */
const FLOODLIGHT_PX = 130

const stadiums = newMosaic((view) => {
  for (const landmark of world.LANDMARKS) {
    const { footprint } = landmark
    if (footprint && boxesOverlap(boundsOfPoints(footprint), view, FLOODLIGHT_PX)) drawLandmark(landmark)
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
