// Named lots: squares, parks, churches, schools.
import { hasRoomForPlate, layLot } from '../../../src/world/lots.ts'
import type { Parcel, Stadium } from '../../../src/world/manifestTypes.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import type { AtlasLot } from '../atlas/lots.ts'
import { AtlasError } from '../atlas/tables.ts'

const LAST = Number.MAX_SAFE_INTEGER

/** The lots in the manifest's order: first our own, as in the tables, then those with a map number, by that number, then patios. */
export function layLots(lots: AtlasLot[], stadiums: ReadonlyMap<string, Stadium>): Parcel[] {
  const place = ({ osmId = 0, use }: Parcel) => (use === 'patio' ? LAST : osmId)
  return lots
    .map(({ id, name, use, whole, pts, decor, at }) => {
      const venue = stadiums.get(whole ?? '')
      if (whole && !venue) throw new AtlasError(at, `there is no stadium "${whole}"`)
      const poly = venue?.footprint ?? pts
      if (!hasRoomForPlate(flatBounds(poly))) throw new AtlasError(at, 'the lot is too small for its sponsor plate of 24 × 16 px')
      return layLot({ id, name, use, ...(venue && { whole: true, cx: venue.cx, cy: venue.cy }), poly, ...decor })
    })
    .sort((a, b) => place(a) - place(b))
}
