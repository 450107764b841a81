// What follows from a lot's outline and its id: the frame in which its scenery stands, its place on the map.
import type { Parcel } from './manifestTypes.ts'
import { centreOf, pointInFlatRing } from './polygon.ts'
import { flatBounds } from './tileFormat.ts'
import type { Box, FlatPoints } from './tileTypes.ts'

type Derived = 'cx' | 'cy' | 'x0' | 'y0' | 'x1' | 'y1' | 'slot' | 'ang' | 'osmId' | 'hw' | 'hh'
/** What has to be told of a lot; only the ground of a whole stadium has a centre of its own. */
export type LotFacts = Omit<Parcel, Derived> & Partial<Pick<Parcel, 'cx' | 'cy'>>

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
  const [cos, sin] = [Math.cos(ang), Math.sin(ang)]
  let [hw, hh] = [0, 0]
  for (let i = 0; i < poly.length; i += 2) {
    const [x, y] = [poly[i] - cx, poly[i + 1] - cy]
    hw = Math.max(hw, Math.abs(x * cos + y * sin))
    hh = Math.max(hh, Math.abs(y * cos - x * sin))
  }
  return { hw: Math.round(hw * 10) / 10, hh: Math.round(hh * 10) / 10 }
}

const LEAST_PLATE = [24, 16]

export const hasRoomForPlate = ({ x0, y0, x1, y1 }: Box) => x1 - x0 >= LEAST_PLATE[0] && y1 - y0 >= LEAST_PLATE[1]

/** Room for a sponsor's plate in the middle of the lot. */
function plate(cx: number, cy: number, { x0, y0, x1, y1 }: Box): Parcel['slot'] {
  const w = Math.max(LEAST_PLATE[0], Math.round((x1 - x0) * 0.4))
  const h = Math.max(LEAST_PLATE[1], Math.round((y1 - y0) * 0.2))
  return [Math.round(cx - w / 2), Math.round(cy - h / 2), w, h]
}

export function layLot({ id, name, use, whole, poly, cx, cy, ...decor }: LotFacts): Parcel {
  const box = flatBounds(poly)
  const [mx, my] = centreOf(poly)
  const centre = { cx: cx ?? mx, cy: cy ?? my }
  const ang = frameAngle(poly)
  const osmId = Number(/^osm_[a-z]+_(\d+)$/.exec(id)?.[1])
  return {
    id,
    name,
    use,
    ...(whole && { whole }),
    poly,
    ...centre,
    ...box,
    slot: plate(centre.cx, centre.cy, box),
    ...(!whole && { ang }),
    ...(osmId && { osmId, ...halfExtents(poly, mx, my, ang) }),
    ...decor,
  }
}

/** The free ground of a town's blocks, by its use. */
const yardNames = { patio: 'Patio', garden: 'Jardín', park: 'Parque' } as const
export type YardUse = keyof typeof yardNames
export const yardUses = Object.keys(yardNames) as YardUse[]

const ID_PX = 20
/** A yard is called after the square in which its outline begins. */
export const yardId = ([x, y]: FlatPoints) => `patio_${Math.floor(x / ID_PX)}_${Math.floor(y / ID_PX)}`

/** As far towards the corners of its frame a yard's bushes reach, and by so much the frame shrinks until they are inside. */
const BUSHES = 0.69
const SHRINKING = 0.9
const SMALLEST_FRAME = 0.2

/** A triangle or a crescent has no room at the corners of its frame, so that is drawn in until what stands there is on the lot. */
function frameInside(poly: FlatPoints, cx: number, cy: number, ang: number) {
  const { hw, hh } = halfExtents(poly, cx, cy, ang)
  const [cos, sin] = [Math.cos(ang) * BUSHES, Math.sin(ang) * BUSHES]
  const isInside = (x: number, y: number) => pointInFlatRing(cx + x * cos - y * sin, cy + x * sin + y * cos, poly)
  let part = 1
  while (part > SMALLEST_FRAME) {
    const [w, h] = [hw * part, hh * part]
    if (isInside(w, h) && isInside(-w, h) && isInside(w, -h) && isInside(-w, -h)) break
    part *= SHRINKING
  }
  return { hw: Math.round(hw * part), hh: Math.round(hh * part) }
}

export function layYard(use: YardUse, poly: FlatPoints): Parcel {
  const lot = layLot({ id: yardId(poly), name: yardNames[use], use, poly })
  return Object.assign(lot, frameInside(poly, lot.cx, lot.cy, lot.ang ?? 0))
}
