// Draws the trees, lamps and signs beside the streets, from back to front.
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import type { Palm, TileRecord, TileRoad } from '../../world/tileTypes.ts'
import type { ViewRect } from './drawing.ts'
import { type LightSource, paintLight } from './lamps.ts'
import { standingLandmarks } from './landmarks/landmarks.ts'
import { standingOnLots } from './landmarks/parcels.ts'
import { paintSign, signInView } from './landmarks/props.ts'
import { plateAt } from './names/plates.ts'
import { type Planted, paintTree } from './plants/plants.ts'
import { treesIn } from './plants/townTrees.ts'
import { pointInBox } from './shapes.ts'
import { fromBackToFront } from './view.ts'

const unlit = { night: false }

/** Leaves out trees right in front of a landmark. Landmarks are drawn over all trees, and would cut off the crown. */
function clearOfLandmarks(trees: readonly Planted[]) {
  const bodies = standingLandmarks().flatMap(({ body }) => body ?? [])
  return trees.filter(({ x, y }) => {
    const { u, v } = plateAt(x, y, 0, 0)
    return !bodies.some((body) => Math.abs(u - body.u) < body.hw + 8 && v > body.v && v < body.v + body.hh + 12)
  })
}

/** The px that a tree reaches from its point: to either side, up to the crown's top, and down to the foot. */
const TREE_PX = { aside: 11, above: 18, below: 4 }

/** Leaves out trees that would stand in a lot's church, statue or shelter, or hide it. All three are drawn under the trees. */
function clearOfLots(trees: readonly Planted[]) {
  const { aside, above, below } = TREE_PX
  const things = standingOnLots()
  return trees.filter(({ x, y }) => {
    const { u, v } = plateAt(x, y, 0, 0)
    return !things.some(
      (thing) => Math.abs(u - thing.u) < thing.hw + aside && v > thing.v - thing.hh - below && v < thing.v + thing.hh + above,
    )
  })
}

export type Standing = Planted | LightSource | Sign

/** The distance from the thing's point down the screen to its foot, in world px. */
export const footOf = (thing: Standing) => ('kind' in thing ? 0 : 'type' in thing ? 8 : 3)

/** The standing things in a part of the town, from back to front. The palms lie over all others. */
export interface Scenery {
  view: ViewRect
  things: readonly Standing[]
  palms: readonly Palm[]
}

/** The parts that were painted last, the newest first. There are more than twice as many as a screen shows. */
const painted: Scenery[] = []
const MOST_PAINTED = 200

/** A painted part of the town that holds everything within `reach` px of the place. */
export function sceneryAround(x: number, y: number, reach: number): Scenery | undefined {
  for (let i = 0; i < painted.length; i++) if (pointInBox(x, y, painted[i].view, -reach)) return painted[i]
}

export function paintThing(thing: Standing, showShadow = true) {
  if ('kind' in thing) paintSign(thing, showShadow)
  else if ('type' in thing) paintLight(thing.type, thing.x, thing.y, unlit)
  else paintTree(thing, showShadow)
}

/** Draws the standing things. The view needs a margin as wide as a tree's longest shadow. */
export function paintStanding(tiles: readonly TileRecord[], roads: readonly TileRoad[], view: ViewRect) {
  const signs = world.SIGNS.filter((sign) => signInView(sign, view))
  const things = fromBackToFront<Standing>(
    [...clearOfLots(clearOfLandmarks(treesIn(tiles, roads, view))), ...world.lampsIn(view), ...signs],
    footOf,
  )
  for (const thing of things) paintThing(thing)
  const palms = tiles.flatMap((tile) => tile.palms.filter(({ x, y }) => pointInBox(x, y, view, 0)))
  painted.unshift({ view, things, palms: fromBackToFront(palms) })
  painted.length = Math.min(painted.length, MOST_PAINTED)
}
