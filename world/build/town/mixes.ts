// How large the houses of some tiles are, and of which species their trees.
import { listed } from '../atlas/cells.ts'
import type { Mix } from '../atlas/numbers.ts'
import { type HouseSizes, houseSizes } from './houses.ts'

export interface Mixes {
  sizes: Map<number, HouseSizes>
  /** The trees that are still to be planted, one by one; tiles of one row share a list. */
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
