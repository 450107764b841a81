// Adds new streets to the finished town: houses and trees in their way are removed, and the streets get some of their own.

import type { AtlasRoad, Place } from '../atlas/read.ts'
import { eachCellIn, eachCellNear, everyCell, type Ground, groundAt } from '../ground/raster.ts'
import type { Dealt } from './deal.ts'
import { dealHouses, FRONT_PX } from './houses.ts'
import { occupy, type Plot, plotOf, SQUARE_PX, STANDING, squareOf, take } from './lattice.ts'
import { dealTrees, eachMuddyCell, takeMud } from './plants.ts'
import type { Town } from './town.ts'

/** The number of houses for each lamp of a new street, as in the towns. */
const HOUSES_A_LAMP = 3.5

/** The things that can stay, since their ground hasn't changed. Houses that the atlas places always stay. */
export function makeRoom({ buildings, trees, palms, mangroves }: Dealt, places: Place[], before: Ground, ground: Ground): Dealt {
  const byHand = new Set(places.map(({ pts }) => pts))
  const isOnOldGround = ({ x, y }: { x: number; y: number }) => groundAt(before, x, y) === groundAt(ground, x, y)
  const isOld = (cell: number) => before[cell] === ground[cell]
  return {
    buildings: buildings.filter(({ pts }) => byHand.has(pts) || everyCell((cell) => eachCellIn(pts, cell), isOld)),
    trees: trees.filter(isOnOldGround),
    palms: palms.filter(isOnOldGround),
    mangroves: mangroves.filter((clump) => everyCell((cell) => eachMuddyCell(clump, cell), isOld)),
  }
}

/** The squares for a street's houses and trees. */
function plotBeside({ pts, w }: AtlasRoad): Plot {
  const squares = new Set<number>()
  eachCellNear(pts, w / 2 + FRONT_PX, (cell) => squares.add(squareOf(cell)))
  return plotOf(squares)
}

export function lineNewStreets({ buildings, trees, palms, mangroves }: Dealt, { lattice, lamps }: Town): Dealt {
  const takeSquare = ({ x, y }: { x: number; y: number }) => take(lattice, Math.floor(x / SQUARE_PX), Math.floor(y / SQUARE_PX))
  for (const { pts } of buildings) occupy(lattice, pts, STANDING)
  for (const plant of [...trees, ...palms, ...lamps.map(({ lamp }) => lamp)]) takeSquare(plant)
  for (const clump of mangroves) takeMud(lattice, clump)
  const lit = new Map<AtlasRoad, number>()
  for (const { road } of lamps) if (road.isNew) lit.set(road, (lit.get(road) ?? 0) + 1)
  const more: Dealt = { buildings: [...buildings], trees: [...trees], palms, mangroves }
  for (const [street, count] of lit) {
    const plot = plotBeside(street)
    more.buildings.push(...dealHouses(lattice, plot, Math.round(count * HOUSES_A_LAMP)))
    more.trees.push(...dealTrees(lattice, plot, count, undefined))
  }
  return more
}
