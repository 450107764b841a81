// What stands beside the streets without moving: trees and lamps, each before what is farther.
import { world } from '../../world/current.ts'
import type { TileRecord, TileRoad } from '../../world/tileTypes.ts'
import type { ViewRect } from './drawing.ts'
import { type LightSource, paintLight } from './lamps.ts'
import { type Planted, paintTree } from './plants/plants.ts'
import { treesIn } from './plants/townTrees.ts'
import { fromBackToFront } from './view.ts'

const unlit = { night: false }

/** The view has to reach as far beyond what is seen as a tree's shadow falls. */
export function paintStanding(tiles: readonly TileRecord[], roads: readonly TileRoad[], view: ViewRect) {
  const things: (Planted | LightSource)[] = [...treesIn(tiles, roads, view), ...world.lampsIn(view)]
  for (const thing of fromBackToFront(things)) {
    if ('type' in thing) paintLight(thing.type, thing.x, thing.y, unlit)
    else paintTree(thing)
  }
}
