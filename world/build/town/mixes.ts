// The sizes of houses and the species of trees that the atlas gives for some tiles.
import { listed } from '../atlas/cells.ts'
import type { Mix } from '../atlas/numbers.ts'
import { type HouseSizes, houseSizes } from './houses.ts'

export interface Mixes {
  sizes: Map<number, HouseSizes>
  /** For each tile the species of the trees that are still to be planted. The tiles of one row share a list. */
  species: Map<number, string[]>
}

export function layMixes(mixes: Mix[]): Mixes {
  const laid: Mixes = { sizes: new Map(), species: new Map() }
  for (const { tiles, what, kinds } of mixes) {
    const sizes = houseSizes(kinds)
    const species = listed(kinds)
    for (const tile of tiles) {
      if (what === 'houses') laid.sizes.set(tile, sizes)
      else laid.species.set(tile, species)
    }
  }
  return laid
}
