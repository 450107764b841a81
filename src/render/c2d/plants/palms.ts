// Draws palms, which sway in the sea wind: their trunks bend, and move the crowns with them.
import { flora } from '../../../assets/flora.ts'
import type { TileRecord } from '../../../world/tileTypes.ts'
import type { ViewRect } from '../drawing.ts'
import { pointInBox } from '../shapes.ts'
import { newAlbum, openAlbum, type Pane, showPlant } from './album.ts'
import { type PlantedPalm, paintPalm, speciesById } from './plants.ts'
import { plantsOf } from './rows.ts'
import { swayOf } from './silhouettes.ts'

export const palmSpecies = ({ k }: PlantedPalm) => speciesById(k || flora.defaults.palmSpecies)

const crowns = newAlbum<PlantedPalm>({
  // The crown is painted upright, and the wind moves its picture.
  paint: (palm) => paintPalm({ ...palm, sway: 0 }, 0, 'crown'),
  rise: (palm) => palmSpecies(palm).trunkH * (palm.s || 1),
  reach: (palm) => 2 * palmSpecies(palm).r * (palm.s || 1),
})

/** The shadows don't sway, so they are drawn with the still town. */
export function paintPalmShadows(tiles: readonly TileRecord[], view: ViewRect) {
  for (const { palms } of tiles) {
    for (const palm of palms) if (pointInBox(palm.x, palm.y, view, 0)) paintPalm(palm, 0, 'shadow')
  }
}

const palmsOf = plantsOf((tiles) => tiles.flatMap(({ palms }) => palms))

/** `t` is the frame's time in seconds. */
export function paintPalms(tiles: readonly TileRecord[], view: ViewRect, t: number) {
  openAlbum(crowns)
  for (const palm of palmsOf(tiles)) {
    if (!pointInBox(palm.x, palm.y, view, 0)) continue
    paintPalm(palm, t, 'trunk')
    showPlant(crowns, palm, 0, crownSway(palm, t))
  }
}

function crownSway(palm: PlantedPalm, t: number) {
  const form = flora.forms[palmSpecies(palm).form]
  return 'trunk' in form && 'swayPx' in form.trunk ? swayOf(form.trunk, { tMs: t * 1000, phase: palm.sway }) : 0
}

/** Draws a crown once more, over a person or vehicle that passes behind it. Only the part in the pane is drawn. */
export function showCrown(palm: PlantedPalm, t: number, pane: Pane) {
  showPlant(crowns, palm, 0, crownSway(palm, t), pane)
}
