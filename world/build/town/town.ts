// Lays the ground of the whole world, and the lattice on which houses and plants are dealt.
import type { Parcel } from '../../../src/world/manifestTypes.ts'
import type { Atlas, AtlasRoad } from '../atlas/read.ts'
import { paintCoast } from '../ground/coast.ts'
import { cutMedians } from '../ground/medians.ts'
import { paintDecks, paintMedians, paintStreets } from '../ground/paving.ts'
import { makeGround } from '../ground/raster.ts'
import { clearScraps } from '../ground/scraps.ts'
import { kioskWays, stallOf } from './kiosks.ts'
import { placeLamps } from './lamps.ts'
import { clearingOf } from './landmarks.ts'
import { makeLattice, NO_HOUSES, NO_PALMS, occupy, STANDING, settle } from './lattice.ts'

/** The town with these streets, before houses and plants are dealt. */
export function layTown(atlas: Atlas, roads: AtlasRoad[], lots: Parcel[]) {
  const { kiosks, piers } = atlas
  const ground = makeGround()
  paintCoast(ground, atlas.coast)
  paintStreets(ground, roads, atlas.areas)
  const medianRuns = cutMedians(atlas.medians, roads)
  const ways = kioskWays(kiosks, piers, roads)
  paintDecks(ground, roads, piers, ways)
  paintMedians(ground, medianRuns)
  clearScraps(ground)

  const lattice = makeLattice(ground, roads, atlas.rails)
  for (const pts of [...atlas.places.map((place) => place.pts), ...kiosks.map(stallOf)]) occupy(lattice, pts, STANDING)
  for (const landmark of atlas.landmarks) occupy(lattice, clearingOf(landmark), NO_PALMS)
  // Trees may be dealt in parks. Other lots are closed, since the game draws its own things there.
  for (const { use, poly } of lots) occupy(lattice, poly, use === 'park' ? NO_HOUSES : STANDING)
  for (const { use, pts } of atlas.areas) {
    if (use === 'houses') settle(lattice, pts)
    if (use === 'ground') occupy(lattice, pts, STANDING)
  }
  return { ground, lattice, medianRuns, ways, lamps: placeLamps(roads, atlas.rails, ground) }
}
export type Town = ReturnType<typeof layTown>
