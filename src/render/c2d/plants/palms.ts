// Palms sway in the sea wind: their trunks bend and take the crowns with them.
import { flora } from '../../../assets/flora.ts'
import type { Point } from '../../../basics/route.ts'
import type { TileRecord } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { pointInBox } from '../shapes.ts'
import { tilesIn } from '../tilesIn.ts'
import { closeAlbum, newAlbum, openAlbum, showPlant } from './album.ts'
import { type PlantedPalm, paintPalm, speciesById } from './plants.ts'
import { plantsOf } from './rows.ts'
import { swayOf } from './silhouettes.ts'

const speciesOf = ({ k }: PlantedPalm) => speciesById(k || flora.defaults.palmSpecies)

const crowns = newAlbum<PlantedPalm>({
  // Upright: the wind moves the picture.
  paint: (palm) => paintPalm({ ...palm, sway: 0 }, 0, 'crown'),
  rise: (palm) => speciesOf(palm).trunkH * (palm.s || 1),
  reach: (palm) => 2 * speciesOf(palm).r * (palm.s || 1),
})

/** The shadows don't sway. */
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
  closeAlbum(crowns)
}

function crownSway(palm: PlantedPalm, t: number) {
  const form = flora.forms[speciesOf(palm).form]
  return 'trunk' in form && 'swayPx' in form.trunk ? swayOf(form.trunk, { tMs: t * 1000, phase: palm.sway }) : 0
}

/** From a vehicle's middle to where a crown begins to hide it. */
const HIDDEN_PX = 12
/** Nothing is hidden by a palm whose foot is farther away. */
const FARTHEST_PX = 60

/** Nobody is to run into a car that can't be seen. */
const LEAVES_ALPHA = 0.5

/** Crowns reach over the street: whoever drives behind a palm passes under them, and shows through the leaves. */
export function paintPalmsBefore(vehicles: readonly Point[], view: ViewRect, t: number) {
  const ctx = drawing.currentContext
  const { a, b, c, d } = ctx.getTransform()
  const scale = Math.hypot(a, b)
  const palms = palmsOf(tilesIn(view))
  ctx.globalAlpha = LEAVES_ALPHA
  for (const { x, y } of vehicles) {
    if (!pointInBox(x, y, view, 0)) continue
    for (const palm of palms) {
      if (Math.abs(palm.x - x) > FARTHEST_PX || Math.abs(palm.y - y) > FARTHEST_PX) continue
      const right = (a * (palm.x - x) + c * (palm.y - y)) / scale
      const below = (b * (palm.x - x) + d * (palm.y - y)) / scale
      const { r, trunkH } = speciesOf(palm)
      const size = palm.s || 1
      if (below > 0 && Math.hypot(right, below - trunkH * size) < r * size + HIDDEN_PX) showPlant(crowns, palm, 0, crownSway(palm, t))
    }
  }
  ctx.globalAlpha = 1
}
