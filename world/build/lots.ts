// Named lots: squares, parks, churches, schools. Their frames follow from their outlines.
import type { Parcel, Stadium } from '../../src/world/manifestTypes.ts'
import { pointInFlatRing } from '../../src/world/polygon.ts'
import { flatBounds } from '../../src/world/tileFormat.ts'
import type { Box, FlatPoints } from '../../src/world/tileTypes.ts'
import { AtlasError, type Row, readRegions } from './atlas.ts'
import { centreOf } from './lines.ts'
import { oneOf, points } from './read.ts'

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

/** The direction of the side that runs most nearly from west to east, so that what stands on the lot stands upright. */
function frameAngle(poly: FlatPoints): number {
  let longest = 0
  let found = 0
  for (let i = 0; i < poly.length; i += 2) {
    const dx = poly[(i + 2) % poly.length] - poly[i]
    const dy = poly[(i + 3) % poly.length] - poly[i + 1]
    if (Math.abs(dx) > Math.abs(dy) && Math.abs(dx) > longest) [longest, found] = [Math.abs(dx), Math.atan(dy / dx)]
  }
  return Math.round(found * 10000) / 10000
}

function halfExtents(poly: FlatPoints, cx: number, cy: number, ang: number) {
  const half = [0, 0]
  for (let i = 0; i < poly.length; i += 2) {
    const [x, y] = [poly[i] - cx, poly[i + 1] - cy]
    half[0] = Math.max(half[0], Math.abs(x * Math.cos(ang) + y * Math.sin(ang)))
    half[1] = Math.max(half[1], Math.abs(y * Math.cos(ang) - x * Math.sin(ang)))
  }
  const [hw, hh] = half.map((value) => Math.round(value * 10) / 10)
  return { hw, hh }
}

const LEAST_PLATE = [24, 16]

const tooSmall = ({ x0, y0, x1, y1 }: Box) => x1 - x0 < LEAST_PLATE[0] || y1 - y0 < LEAST_PLATE[1]

/** Room for a sponsor's plate in the middle of the lot. */
function plate(cx: number, cy: number, { x0, y0, x1, y1 }: Box): Parcel['slot'] {
  const [width, height] = [x1 - x0, y1 - y0]
  const w = Math.max(LEAST_PLATE[0], Math.round(width * 0.4))
  const h = Math.max(LEAST_PLATE[1], Math.round(height * 0.2))
  return [Math.round(cx - w / 2), Math.round(cy - h / 2), w, h]
}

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
  const box = flatBounds(poly)
  if (tooSmall(box)) throw new AtlasError(row.at, 'the lot is too small for its sponsor plate of 24 × 16 px')
  const [cx, cy] = venue ? [venue.cx, venue.cy] : centreOf(poly)
  const ang = frameAngle(poly)
  const osmId = Number(/^osm_[a-z]+_(\d+)$/.exec(id)?.[1])
  const [lm, groundColor, kerbColor, statue, bus] = ['lm', 'ground', 'kerb', 'statue', 'bus'].map(take)
  const parcel: Parcel = {
    id,
    name,
    use: oneOf(row, 'use', uses),
    ...(venue && { whole: true }),
    poly,
    cx,
    cy,
    ...box,
    slot: plate(cx, cy, box),
    ...(!venue && { ang }),
    ...(osmId && { osmId, ...halfExtents(poly, cx, cy, ang) }),
    ...(sport && { sport }),
    ...(lm && { lm }),
    ...(groundColor && { groundColor }),
    ...(kerbColor && { kerbColor }),
    ...(has('river') && { river: true }),
    ...(statue && { statue }),
    ...(bus && { bus: bus.split(',').map(Number) as Parcel['bus'] }),
    ...(has('kiosco') && { kiosco: true }),
  }
  for (const word of decor.keys()) throw new AtlasError(row.at, `the decor "${word}" is unknown`)
  return parcel
}

/** As far towards the corners of its frame a courtyard's bushes reach, and by so much the frame shrinks until they are inside. */
const BUSHES = 0.69
const SHRINKING = 0.9
const SMALLEST_FRAME = 0.2

/** A triangle or a crescent has no room at the corners of its frame, so that is drawn in until what stands there is on the lot. */
function frameInside(poly: FlatPoints, cx: number, cy: number, ang: number) {
  const { hw, hh } = halfExtents(poly, cx, cy, ang)
  const corners = [-1, 1].flatMap((x) => [-1, 1].map((y) => [x * hw * BUSHES, y * hh * BUSHES]))
  const [cos, sin] = [Math.cos(ang), Math.sin(ang)]
  const fits = (part: number) =>
    corners.every(([x, y]) => pointInFlatRing(cx + (x * cos - y * sin) * part, cy + (x * sin + y * cos) * part, poly))
  let part = 1
  while (part > SMALLEST_FRAME && !fits(part)) part *= SHRINKING
  return { hw: Math.round(hw * part), hh: Math.round(hh * part) }
}

/** A block's free middle as a lot, if it is large enough for one. */
export function courtyardLot(id: string, poly: FlatPoints): Parcel[] {
  const box = flatBounds(poly)
  if (tooSmall(box)) return []
  const [cx, cy] = centreOf(poly)
  const ang = frameAngle(poly)
  return [{ id, name: 'Patio', use: 'patio', poly, cx, cy, ...box, slot: plate(cx, cy, box), ang, ...frameInside(poly, cx, cy, ang) }]
}

/** Our own lots in the order of the tables, then those of the map by their number. */
export function readLots(stadiums: ReadonlyMap<string, Stadium>): Parcel[] {
  return readRegions('lots', ['id', 'name', 'use', 'sport', 'decor', 'pts'])
    .map((row) => readLot(row, stadiums))
    .sort((a, b) => (a.osmId ?? 0) - (b.osmId ?? 0))
}
