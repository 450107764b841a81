// Stadiums stand still, but their stands and floodlights take long to draw. So they are painted only once, square by square.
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

/** The stadiums, each with the box that holds its pitch and stands. */
const boxesOf = oncePer((landmarks: readonly Landmark[]) =>
  landmarks.flatMap((stadium) => {
    const { footprint } = stadium
    return footprint ? [{ stadium, box: boundsOfPoints([footprint, ...standQuads(stadium, stands)].flat()) }] : []
  }),
)

/** The reach in px of the light around a tower by night. */
const FLOODLIGHT_PX = 130

/** The px from its box up to which a stadium is seen now. With more px, many empty squares would be kept. */
function reachNow() {
  if (isDark()) return FLOODLIGHT_PX
  const { dx, dy } = shadowForHeight(stands.heightM)
  return 2 + Math.max(Math.abs(dx), Math.abs(dy))
}

const stadiums = newMosaic((view) => {
  const reach = reachNow()
  for (const { stadium, box } of boxesOf(world.LANDMARKS)) if (boxesOverlap(box, view, reach)) drawLandmark(stadium)
}, 0)

/** The key holds the fonts' status, since names change their width when their font has loaded. */
export const drawStadiums = (view: CameraView) => drawMosaic(stadiums, view, `${lightKey()}|${globalThis.document?.fonts?.status}`)
