// Collects the town's trees: those of the map, of the sidewalks, of the woods and of the lots.
import { world } from '../../../world/current.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import type { TileRecord, TileRoad, Tree } from '../../../world/tileTypes.ts'
import { townLines } from '../../../world/townLines.ts'
import type { ViewRect } from '../drawing.ts'
import { type MedianPair, pairMedians } from '../ground/medians.ts'
import { lotsIn } from '../lotsIn.ts'
import { isPlanted, lotTrees } from '../scenes/drawParcelScene.ts'
import { boundsOfPoints, boxesOverlap, pointInBox } from '../shapes.ts'
import type { Planted } from './plants.ts'
import { roadsideTrees } from './roadsideTrees.ts'
import { woodTrees } from './woods.ts'

interface Grown extends TileRecord {
  _flora?: { trees: readonly Tree[]; pairs: readonly MedianPair[] }
}

/** A median's other half may lie this many px outside its tile. */
const ACROSS_PX = 40
const NO_PAIRS: readonly MedianPair[] = []

/** The trees of a tile. They only depend on the tile and its neighbours, so that every view shows the same ones. */
export function tileFlora(tile: Grown): readonly Tree[] {
  const pairs = tile.medians.length ? pairsAround(tile) : NO_PAIRS
  if (tile._flora?.pairs !== pairs) tile._flora = { trees: pairs.length ? ontoMedians(tile.trees, pairs) : tile.trees, pairs }
  return tile._flora.trees
}

function pairsAround({ x, y }: TileRecord) {
  const { TILE_PX } = world
  return pairMedians(townLines(world.visibleTiles(x - ACROSS_PX, y - ACROSS_PX, x + TILE_PX + ACROSS_PX, y + TILE_PX + ACROSS_PX))).pairs
}

const NEAREST_TOGETHER_PX = 24

/** Moves the trees beside an avenue's broad strip into one row in its middle. */
export function ontoMedians(trees: readonly Tree[], pairs: readonly Pick<MedianPair, 'centre' | 'sep' | 'w'>[]): Tree[] {
  const free: Tree[] = []
  const row: Tree[] = []
  for (const tree of trees) {
    let best = Infinity
    let moved: Tree | undefined
    for (const { centre, sep, w } of pairs) {
      const { x, y, d } = nearestOnPolyline(centre, tree.x, tree.y)
      if (d > sep / 2 + w / 2 + 4 || d >= best) continue
      best = d
      moved = { ...tree, x, y }
    }
    if (moved) row.push(moved)
    else free.push(tree)
  }
  row.sort((a, b) => a.x - b.x || a.y - b.y)
  let last: Tree | undefined
  for (const tree of row) {
    if (last && Math.hypot(tree.x - last.x, tree.y - last.y) < NEAREST_TOGETHER_PX) continue
    free.push(tree)
    last = tree
  }
  return free
}

/** Half the width that a train needs. */
const TRACK_PX = 12

/** All trees whose foot is in the view. */
export function treesIn(tiles: readonly TileRecord[], roads: readonly TileRoad[], view: ViewRect): Planted[] {
  const gardens = lotsIn(view).filter(isPlanted)
  const inGarden = ({ x, y }: Planted) => gardens.some(({ poly }) => pointInFlatRing(x, y, poly))
  const mapped = tiles.flatMap(tileFlora).filter((tree) => pointInBox(tree.x, tree.y, view, 0) && !inGarden(tree))
  const trees: Planted[] = [mapped, roads.flatMap(roadsideTrees), woodTrees(view), gardens.flatMap(lotTrees)].flat()
  const rails = townLines(tiles).rails.filter(({ pts }) => boxesOverlap(boundsOfPoints(pts), view, 0))
  const onRails = (x: number, y: number) => rails.some(({ pts }) => nearestOnPolyline(pts, x, y).d < TRACK_PX)
  return trees.filter(({ x, y }) => pointInBox(x, y, view, 0) && !onRails(x, y))
}
