// The short way from every kiosk to its street.
import type { KioskPath, Landmark, Pier } from '../../src/world/manifestTypes.ts'
import { readJson } from './atlas.ts'
import type { AtlasRoad } from './read.ts'
import { nearestStreet } from './streets.ts'

const SHORTEST_PX = 12.5
const LONGEST_PX = 165

export interface KioskWay {
  /** As drawn: up to the kerb. */
  path: KioskPath
  /** As paved: on into the carriageway. */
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

/** The ways of some kiosks; all others lead straight to the nearest street. */
type GivenWays = Record<string, number[] | undefined>

/** A kiosk without a street in reach gets no way; the check tells of it. */
export function kioskWays(landmarks: Landmark[], piers: Pier[], roads: AtlasRoad[]): KioskWay[] {
  const given = readJson<GivenWays>('manifest/kioskWays.json')
  const streets = roads.filter((road) => road.cls !== 'service' && road.cls !== 'pedestrian' && !road.bridge)
  return landmarks
    .filter((landmark) => landmark.type === 'kiosk')
    .flatMap(({ id, x, y }) => {
      const pts = given[id]
      if (pts) return [{ path: { pts, surface: 'paved' }, ground: pts }]
      const pier = onPier(piers, x, y)
      const [x0, y0] = pier ? pier.pts : [x, y]
      const spot = nearestStreet(streets, x0, y0)
      const toKerb = spot ? spot.distance - spot.road.w / 2 : Infinity
      if (!spot || toKerb > LONGEST_PX) return []
      // A kiosk that stands at the kerb or on the street still gets a path that can be seen.
      const part = Math.max(toKerb, SHORTEST_PX) / spot.distance
      const end = [Math.round(x0 + part * (spot.x - x0)), Math.round(y0 + part * (spot.y - y0))]
      return { path: { pts: [x0, y0, ...end], surface: 'paved' }, ground: [x0, y0, Math.round(spot.x), Math.round(spot.y)] }
    })
}
