// Groups of houses or plants. The atlas gives the number that stands in one place, and no others are dealt there.

import { pointInFlatRing } from '../../../src/world/polygon.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { FileBuilding, Palm, Tree } from '../../../src/world/tileTypes.ts'
import { listed } from '../atlas/cells.ts'
import type { Group } from '../atlas/read.ts'
import { tileOfPoint } from '../cut.ts'
import { dealHouses, houseSizes, sizesLeft } from './houses.ts'
import { type Lattice, NO_HOUSES, NO_PALMS, NO_TREES, occupy, plotIn, SQUARE_PX } from './lattice.ts'
import type { Mixes } from './mixes.ts'
import { crossOff, dealPalms, dealTrees } from './plants.ts'

export interface Grouped {
  buildings: FileBuilding[]
  trees: Tree[]
  palms: Palm[]
}

const layers = { houses: 'buildings', trees: 'trees', palms: 'palms' } as const
const closes = { houses: NO_HOUSES, trees: NO_TREES, palms: NO_PALMS }

const middleOf = (thing: { x: number; y: number } | FileBuilding): [x: number, y: number] => {
  if ('x' in thing) return [thing.x, thing.y]
  const { x0, y0, x1, y1 } = flatBounds(thing.pts)
  return [(x0 + x1) / 2, (y0 + y1) / 2]
}

/** The number of things of the group's kind whose middle lies in its place. */
export const countIn = ({ what, pts }: Group, standing: Partial<Grouped>) =>
  (standing[layers[what]] ?? []).filter((thing) => pointInFlatRing(...middleOf(thing), pts)).length

/** Adds the houses or plants that each group still needs to the standing ones. */
export function dealGroups(groups: Group[], lattice: Lattice, standing: Grouped, { sizes, species }: Mixes) {
  for (const group of groups) {
    const { what, n, kinds, pts } = group
    const plot = plotIn(pts)
    const wanted = n - countIn(group, standing)
    const [{ i, j }] = plot.squares.length ? plot.squares : [{ i: 0, j: 0 }]
    const tile = tileOfPoint(i * SQUARE_PX, j * SQUARE_PX)
    const usual = sizes.get(tile)
    if (what === 'houses') {
      const given = Math.min(wanted, listed(kinds).length)
      standing.buildings.push(...dealHouses(lattice, plot, given, houseSizes(kinds), false))
      const there = standing.buildings.filter((house) => tileOfPoint(...middleOf(house)) === tile)
      standing.buildings.push(...dealHouses(lattice, plot, wanted - given, usual && sizesLeft(usual, there), false))
    } else if (what === 'trees') {
      const names = listed(kinds)
      const left = species.get(tile) ?? []
      crossOff(left, names)
      const given = Math.min(wanted, names.length)
      standing.trees.push(...dealTrees(lattice, plot, given, names, false))
      standing.trees.push(...dealTrees(lattice, plot, wanted - given, left, false))
    } else standing.palms.push(...dealPalms(lattice, plot, wanted))
    occupy(lattice, pts, closes[what])
  }
}
