// Fills the tiles with houses and plants: first those that the atlas places by hand or in groups, then others by each tile's numbers.
import { flora } from '../../../src/assets/flora.ts'
import type { Atlas } from '../atlas/read.ts'
import { cutLayers, type Features, nothing, tileOfPoint } from '../cut.ts'
import { dealGroups, type Grouped } from './groups.ts'
import { dealHouses, oldHouses, placeBuildings, sizesLeft, smallest } from './houses.ts'
import { NO_HOUSES, occupy, plotOfTile, SQUARE_PX, STANDING, take } from './lattice.ts'
import { layMixes } from './mixes.ts'
import { crossOff, dealMangroves, dealTilePalms, dealTrees, plantMedians, plantRows, takeMud } from './plants.ts'
import type { Town } from './town.ts'

/** The layers whose things are dealt at random, including those that the atlas places. */
export type Dealt = Pick<Features, 'buildings' | 'trees' | 'palms' | 'mangroves'>

export function dealTown(atlas: Atlas, { lattice, medianRuns, lamps }: Town): Dealt {
  const { numbers } = atlas
  const mixes = layMixes(atlas.mixes)
  for (const { use, pts } of atlas.areas) if (use === 'open') occupy(lattice, pts, NO_HOUSES)
  const avenue = plantMedians(medianRuns)
  const drawn = plantRows(atlas.plants, (x, y) => mixes.species.get(tileOfPoint(x, y)))
  for (const { x, y } of [...drawn.trees, ...drawn.palms])
    occupy(lattice, [x - 4, y - 4, x + 4, y - 4, x + 4, y + 4, x - 4, y + 4], STANDING)
  for (const { lamp } of lamps) take(lattice, Math.floor(lamp.x / SQUARE_PX), Math.floor(lamp.y / SQUARE_PX))

  // Mangroves come before houses, since they can only stand on the banks.
  const { mangroves } = drawn
  for (const clump of mangroves) takeMud(lattice, clump)
  const planted = cutLayers({ ...nothing, mangroves })
  for (const [tile, least] of numbers.entries())
    mangroves.push(...dealMangroves(lattice, tile, least.mangroves - (planted[tile].mangroves?.length ?? 0)))

  const old = atlas.areas.filter(({ use }) => use === 'casonas').flatMap((area) => oldHouses(area, lattice))
  const grouped: Grouped = {
    buildings: [...old, ...placeBuildings(atlas.places)],
    trees: [...avenue.trees, ...drawn.trees],
    palms: [...avenue.palms, ...drawn.palms],
  }
  const given = grouped.buildings.length
  dealGroups(atlas.groups, lattice, grouped, mixes)
  const standing = cutLayers({ ...nothing, ...grouped })
  const buildings = grouped.buildings.splice(given)
  const { trees, palms } = grouped

  for (const [tile, least] of numbers.entries()) {
    const there = standing[tile]
    const plot = plotOfTile(tile)
    const sizes = mixes.sizes.get(tile)
    const wanted = least.houses - (there.buildings?.length ?? 0)
    const atStreets = dealHouses(lattice, plot, wanted, sizes && sizesLeft(sizes, there.buildings ?? []))
    // When there is no more room along the streets, the last and smallest houses stand behind the others.
    buildings.push(...atStreets, ...dealHouses(lattice, plot, wanted - atStreets.length, smallest, false))
    const toPlant = mixes.species.get(tile) ?? []
    crossOff(
      toPlant,
      (there.trees ?? []).flatMap(({ k = flora.defaults.treeSpecies, line }) => (line ? k : [])),
    )
    trees.push(...dealTrees(lattice, plot, least.trees - (there.trees?.length ?? 0), toPlant))
    palms.push(...dealTilePalms(lattice, tile, least.palms - (there.palms?.length ?? 0)))
  }
  buildings.push(...grouped.buildings)
  return { buildings, trees, palms, mangroves }
}
