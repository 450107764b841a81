// Lays the short way from each kiosk to its street, and finds the ground of its stall.
import { landmarks as drawings } from '../../../src/assets/landmarks.ts'
import type { products } from '../../../src/assets/products.ts'
import type { KioskPath, Landmark, Pier, XY } from '../../../src/world/manifestTypes.ts'
import type { FlatPoints } from '../../../src/world/tileTypes.ts'
import type { AtlasRoad } from '../atlas/read.ts'
import { nearestStreet } from './streets.ts'

export interface Kiosk extends Pick<Landmark, 'id' | 'name' | 'x' | 'y' | 'district'> {
  product: keyof typeof products
  /** The place where runs start. When left out, it's beside the kiosk's point. */
  spawn?: XY
  /** The way to the street, if it isn't the straight one. */
  way?: FlatPoints
}

export const kioskLandmark = ({ id, name, x, y, district, product, spawn = [x + 4, y] }: Kiosk): Landmark => ({
  ...{ id, name, x, y, type: 'kiosk', district, product, spawn },
})

const SHORTEST_PX = 12.5
const LONGEST_PX = 165

export interface KioskWay {
  /** The way for drawing, which ends at the kerb. */
  path: KioskPath
  /** The way for the ground, which leads on into the carriageway. */
  ground: number[]
}

function onPier(piers: Pier[], x: number, y: number): Pier | undefined {
  return piers.find(({ pts: [ax, ay, bx, by], w, surface }) => {
    const length = Math.hypot(bx - ax, by - ay)
    const across = Math.abs((x - ax) * (by - ay) - (y - ay) * (bx - ax)) / length
    const along = ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / length
    return surface === 'bridge' && across < w / 2 && along > 0 && along < length
  })
}

/** The ways of all kiosks. One without a street near gets none, which the world's check reports. */
export function kioskWays(kiosks: Kiosk[], piers: Pier[], roads: AtlasRoad[]): KioskWay[] {
  const streets = roads.filter((road) => road.cls !== 'service' && road.cls !== 'pedestrian' && !road.bridge)
  return kiosks.flatMap(({ x, y, way }) => {
    if (way) return [{ path: { pts: way, surface: 'paved' }, ground: way }]
    const pier = onPier(piers, x, y)
    const [x0, y0] = pier ? pier.pts : [x, y]
    const spot = nearestStreet(streets, x0, y0)
    const toKerb = spot ? spot.distance - spot.road.w / 2 : Infinity
    if (!spot || toKerb > LONGEST_PX) return []
    // Even a kiosk at the kerb or on the street gets a path that is long enough to be seen.
    const part = Math.max(toKerb, SHORTEST_PX) / spot.distance
    const end = [Math.round(x0 + part * (spot.x - x0)), Math.round(y0 + part * (spot.y - y0))]
    return { path: { pts: [x0, y0, ...end], surface: 'paved' }, ground: [x0, y0, Math.round(spot.x), Math.round(spot.y)] }
  })
}

const STALL_PX = [32, 22]

/** The ground under a kiosk's stall. */
export function stallOf({ id, x, y, product }: Pick<Landmark, 'id' | 'x' | 'y' | 'product'>): FlatPoints {
  const { aside = 0, foot = 0 } = drawings[id] ?? drawings[`kiosk:${product}`] ?? drawings.kiosk
  const [x0, y0] = [x + aside - STALL_PX[0] / 2, y + foot - STALL_PX[1] / 2]
  const [x1, y1] = [x0 + STALL_PX[0], y0 + STALL_PX[1]]
  return [x0, y0, x1, y0, x1, y1, x0, y1]
}
