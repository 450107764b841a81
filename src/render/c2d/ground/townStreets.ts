// Draws all streets of the town, and the things that lie between their coats.
import { world } from '../../../world/current.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { drawPiers } from '../piers.ts'
import { roadDashPath } from './centreLines.ts'
import { paintParcels, paintStadiumCuadras } from './parcels.ts'
import { paintAsphalt, pavedWays } from './paving.ts'
import { paintStreets, roadPath } from './streets.ts'

/** The width of the concrete gutter between asphalt and sidewalk. */
const GUTTER_PX = 4

export function paintTownStreets(roads: readonly TileRoad[], view: ViewRect) {
  // The suspension bridge is left out, since `bridge.ts` draws it.
  const streets = [...pavedWays(view), ...roads.filter(({ cls }) => cls !== 'bridge')]
  paintStreets(drawing.currentContext, streets, {
    materials,
    sidewalkPx: world.ACERA_PX,
    canoPx: GUTTER_PX,
    pathFor: roadPath,
    dashPathFor: roadDashPath,
    beforeAcera() {
      paintParcels(view)
      drawPiers(view, 'path')
    },
    afterAcera: () => paintStadiumCuadras(view),
    beforeLines: () => paintAsphalt(view),
  })
}
