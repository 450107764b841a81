// Named lots: squares, parks, churches, schools.
import { hasRoomForPlate, layLot } from '../../../src/world/lots.ts'
import type { Parcel, Stadium } from '../../../src/world/manifestTypes.ts'
import { flatBounds } from '../../../src/world/tileFormat.ts'
import { oneOf, points } from '../atlas/read.ts'
import { AtlasError, type Row, readRegions } from '../atlas/tables.ts'

const uses = [
  'plaza',
  'stadium',
  'garden',
  'park',
  'church',
  'cathedral',
  'boulevard',
  'civic',
  'lot',
  'school',
  'kinder',
  'campus',
  'market',
  'fuel',
  'patio',
] as const

function readLot(row: Row, stadiums: ReadonlyMap<string, Stadium>): Parcel {
  const { id, name, sport } = row.cells
  const decor = new Map<string, string>()
  for (const word of row.cells.decor.split(' ').filter(Boolean)) {
    const [key, value = ''] = word.split('=')
    decor.set(key, value)
  }
  const take = (word: string) => {
    const value = decor.get(word)
    decor.delete(word)
    return value
  }
  const has = (word: string) => decor.delete(word)

  const whole = take('whole')
  const venue = stadiums.get(whole ?? '')
  if (whole && !venue) throw new AtlasError(row.at, `there is no stadium "${whole}"`)
  const poly = venue?.footprint ?? points(row, 4)
  if (!hasRoomForPlate(flatBounds(poly))) throw new AtlasError(row.at, 'the lot is too small for its sponsor plate of 24 × 16 px')
  const [lm, groundColor, kerbColor, statue, bus] = ['lm', 'ground', 'kerb', 'statue', 'bus'].map(take)
  const parcel = layLot({
    id,
    name,
    use: oneOf(row, 'use', uses),
    ...(venue && { whole: true, cx: venue.cx, cy: venue.cy }),
    poly,
    ...(sport && { sport }),
    ...(lm && { lm }),
    ...(groundColor && { groundColor }),
    ...(kerbColor && { kerbColor }),
    ...(has('river') && { river: true }),
    ...(statue && { statue }),
    ...(bus && { bus: bus.split(',').map(Number) as Parcel['bus'] }),
    ...(has('kiosco') && { kiosco: true }),
  })
  for (const word of decor.keys()) throw new AtlasError(row.at, `the decor "${word}" is unknown`)
  return parcel
}

const LAST = Number.MAX_SAFE_INTEGER

/** Our own lots in the order of the tables, then those of the map by their number, then yards. */
export function readLots(stadiums: ReadonlyMap<string, Stadium>): Parcel[] {
  const place = ({ osmId = 0, use }: Parcel) => (use === 'patio' ? LAST : osmId)
  return readRegions('lots', ['id', 'name', 'use', 'sport', 'decor', 'pts'])
    .map((row) => readLot(row, stadiums))
    .sort((a, b) => place(a) - place(b))
}
