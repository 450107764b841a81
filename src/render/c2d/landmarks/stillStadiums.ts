// Stadiums stand still, and their stands and floodlights cost more than anything else that does. So they are painted
// once, square by square.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { isDark } from '../../../game/sky/sky.ts'
import { world } from '../../../world/current.ts'
import type { Landmark } from '../../../world/manifestTypes.ts'
import type { CameraView } from '../drawing.ts'
import { drawMosaic, lightKey, newMosaic } from '../mosaic.ts'
import { shadowForHeight } from '../shadows.ts'
import { boundsOfPoints, boxesOverlap } from '../shapes.ts'
import { drawLandmark } from './landmarks.ts'
import { standQuads } from './stadium.ts'

const { stands } = assetCatalogue.scenes.stadium

/** With their stands. */
const boxesOf = oncePer((landmarks: readonly Landmark[]) =>
  landmarks.flatMap((stadium) => {
    const { footprint } = stadium
    return footprint ? [{ stadium, box: boundsOfPoints([footprint, ...standQuads(stadium, stands)].flat()) }] : []
  }),
)

/** By night the light around a tower reaches this far. */
const FLOODLIGHT_PX = 130

/** No farther than the shadows of this hour fall, or many squares would hold nothing. */
function reachNow() {
  if (isDark()) return FLOODLIGHT_PX
  const { dx, dy } = shadowForHeight(stands.heightM)
  return 2 + Math.max(Math.abs(dx), Math.abs(dy))
}

const stadiums = newMosaic((view) => {
  const reach = reachNow()
  for (const { stadium, box } of boxesOf(world.LANDMARKS)) if (boxesOverlap(box, view, reach)) drawLandmark(stadium)
}, 0)

/** Names change their width when their font arrives. */
export const drawStadiums = (view: CameraView) => drawMosaic(stadiums, view, `${lightKey()}|${globalThis.document?.fonts?.status}`)
