// Plants almendros along the sidewalks: a few in a row, then a gap.
import { oncePer } from '../../../basics/oncePer.ts'
import { pointAlong } from '../../../basics/route.ts'
import { world } from '../../../world/current.ts'
import { Surface } from '../../../world/enums.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { hash01 } from '../hash.ts'
import { touchesHouse } from './footing.ts'
import type { Planted } from './plants.ts'

const SPACING_PX = 46
const SHORTEST_ROAD_PX = 70
const END_PX = 12
/** The number of steps along the road with trees, and then of steps without. */
const ROW_STEPS = 5
const BARE_SIDES = 0.42
/** The least width of a sidewalk with trees. None stand on the tip of sidewalk between two carriageways. */
const NARROWEST_PX = 12

/** The trees are placed anew when tiles arrive, since a sidewalk reads as water until its tile is there. */
export const roadsideTrees = oncePer(plantRoadside, () => world.changes)

function plantRoadside(road: TileRoad): readonly Planted[] {
  const { pts, cls, len, w, bridge } = road
  const trees: Planted[] = []
  if (bridge || cls === 'bridge' || cls === 'paseo' || len < SHORTEST_ROAD_PX) return trees
  const seed = hash01(pts[0] * 0.013 + pts[1] * 0.0071 + w)
  const kerb = w / 2 + world.ACERA_PX * 0.55
  let at = END_PX + SPACING_PX * seed
  for (let step = 0; ; step++) {
    at += SPACING_PX * (0.72 + 0.7 * hash01(seed * 97.3 + step * 1.37))
    if (at >= len - END_PX) return trees
    if (Math.floor(step / ROW_STEPS) % 2) continue
    const { x, y, a: ang } = pointAlong(road, at)
    for (const side of [-1, 1]) {
      const chance = hash01(seed * 53.9 + step * 3.11 + (side > 0 ? 0.41 : 0))
      if (chance < BARE_SIDES) continue
      const off = side * (kerb + chance * 3.5)
      const tree = {
        x: x - Math.sin(ang) * off,
        y: y + Math.cos(ang) * off,
        s: 0.62 + hash01(seed * 71.3 + step * 5.7 + side) * 0.34,
      }
      const beyond = off + side * NARROWEST_PX
      if (world.surfaceAt(tree.x, tree.y) !== Surface.ACERA || world.onRoad(x - Math.sin(ang) * beyond, y + Math.cos(ang) * beyond))
        continue
      if (touchesHouse(tree.x, tree.y)) continue
      trees.push(tree)
    }
  }
}
