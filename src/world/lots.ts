// Works out a lot's frame, in which its scenery stands, and its place on the map, from its outline and id.
import type { Parcel } from './manifestTypes.ts'
import { centreOf } from './polygon.ts'
import { flatBounds } from './tileFormat.ts'
import type { Box, FlatPoints } from './tileTypes.ts'

type Derived = 'cx' | 'cy' | 'x0' | 'y0' | 'x1' | 'y1' | 'slot' | 'ang' | 'osmId' | 'hw' | 'hh'
/** The facts about a lot that can't be worked out. Only the ground of a whole stadium has a centre of its own. */
export type LotFacts = Omit<Parcel, Derived> & Partial<Pick<Parcel, 'cx' | 'cy'>>

/** The direction of the longest side that runs rather west to east than north to south: scenery along it stands upright. */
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

const LEAST_PLATE_W = 24
const LEAST_PLATE_H = 16

export const hasRoomForPlate = ({ x0, y0, x1, y1 }: Box) => x1 - x0 >= LEAST_PLATE_W && y1 - y0 >= LEAST_PLATE_H

/** Room for a sponsor's plate in the middle of the lot. */
function plate(cx: number, cy: number, width: number, height: number): Parcel['slot'] {
  const w = Math.max(LEAST_PLATE_W, Math.round(width * 0.4))
  const h = Math.max(LEAST_PLATE_H, Math.round(height * 0.2))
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
    slot: plate(centre.cx, centre.cy, box.x1 - box.x0, box.y1 - box.y0),
    ...(!whole && { ang }),
    ...(osmId && { osmId, ...halfExtents(poly, mx, my, ang) }),
    ...decor,
  }
}

/** The kinds of free ground in the towns, in drawing order: gardens may lie on a lawn, so the lawn comes first. */
const yards = {
  grass: { name: 'Patio', use: 'lot', look: { groundColor: '#a9b57f', label: false } },
  patio: { name: 'Patio', use: 'patio', look: undefined },
  garden: { name: 'Jardín', use: 'garden', look: undefined },
  park: { name: 'Parque', use: 'park', look: undefined },
}
export type YardKind = keyof typeof yards
export const yardKinds = Object.keys(yards) as YardKind[]

/** The side of the squares on which the towns' houses and yards lie. */
const SQUARE_PX = 20

/** A yard's id names the square in which its frame begins. */
const yardId = ([x, y]: FlatPoints) => `patio_${Math.floor(x / SQUARE_PX)}_${Math.floor(y / SQUARE_PX)}`

/** The north-west and south-east corner of a yard's frame. */
export const yardFrame = ({ cx, cy, hw = 0, hh = 0 }: Parcel) => [cx - hw, cy - hh, cx + hw, cy + hh]

export const yardKindOf = (parcel: Parcel) =>
  parcel.id === yardId(yardFrame(parcel)) ? yardKinds.find((kind) => yards[kind].use === parcel.use) : undefined

/**
 * A yard's scenery stands in its frame. The outline may reach farther, between two houses or to a slanting street.
 * Thousands of yards are made when the game starts, hence the plain literal.
 */
export function layYard(kind: YardKind, frame: FlatPoints, poly: FlatPoints): Parcel {
  const { name, use, look } = yards[kind]
  const { x0, y0, x1, y1 } = flatBounds(poly)
  const lot: Parcel = {
    id: yardId(frame),
    name,
    use,
    poly,
    cx: (frame[0] + frame[2]) / 2,
    cy: (frame[1] + frame[3]) / 2,
    x0,
    y0,
    x1,
    y1,
    slot: plate((x0 + x1) / 2, (y0 + y1) / 2, x1 - x0, y1 - y0),
    ang: 0,
    hw: (frame[2] - frame[0]) / 2,
    hh: (frame[3] - frame[1]) / 2,
  }
  return look ? Object.assign(lot, look) : lot
}
