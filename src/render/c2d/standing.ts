// What stands beside the streets without moving: trees, lamps and signs, each before what is farther.
import { world } from '../../world/current.ts'
import type { Sign } from '../../world/manifestTypes.ts'
import type { TileRecord, TileRoad } from '../../world/tileTypes.ts'
import type { ViewRect } from './drawing.ts'
import { type LightSource, paintLight } from './lamps.ts'
import { standingLandmarks } from './landmarks/landmarks.ts'
import { paintSign, signInView } from './landmarks/props.ts'
import { plateAt } from './names/plates.ts'
import { type Planted, paintTree } from './plants/plants.ts'
import { treesIn } from './plants/townTrees.ts'
import { fromBackToFront } from './view.ts'

const unlit = { night: false }

/** A landmark lies over all trees, so none can stand right before it: it would lose its crown. */
function clearOfLandmarks(trees: readonly Planted[]) {
  const bodies = standingLandmarks().flatMap(({ body }) => body ?? [])
  return trees.filter(({ x, y }) => {
    const { u, v } = plateAt(x, y, 0, 0)
    return !bodies.some((body) => Math.abs(u - body.u) < body.hw + 8 && v > body.v && v < body.v + body.hh + 12)
  })
}

/** The view has to reach as far beyond what is seen as a tree's shadow falls. */
export function paintStanding(tiles: readonly TileRecord[], roads: readonly TileRoad[], view: ViewRect) {
  const signs = world.SIGNS.filter((sign) => signInView(sign, view))
  const things: (Planted | LightSource | Sign)[] = [...clearOfLandmarks(treesIn(tiles, roads, view)), ...world.lampsIn(view), ...signs]
  for (const thing of fromBackToFront(things)) {
    if ('kind' in thing) paintSign(thing)
    else if ('type' in thing) paintLight(thing.type, thing.x, thing.y, unlit)
    else paintTree(thing)
  }
}
