// Makes single streets, and cars on them, for tests.
import type { Driver } from '../src/game/figures.ts'
import { noSidestep } from '../src/game/town/sidestep.ts'
import { placeInLane } from '../src/game/town/traffic.ts'
import { flatBounds } from '../src/world/tileFormat.ts'
import type { TileRoad } from '../src/world/tileTypes.ts'

export type Pts = [number, number, number, number]

export function streetOf(pts: Pts, kind: Partial<TileRoad> = {}): TileRoad {
  const len = Math.hypot(pts[2] - pts[0], pts[3] - pts[1])
  const plain = { cls: 'residential', w: 41, bridge: 0, barro: 0, gravel: 0, elev: 0 } as const
  return { ...plain, pts, cum: [0, len], len, aabb: flatBounds(pts), ...kind }
}

/** A car at the start of a street of its own. */
export function carOn(pts: Pts, v: number, kind: Partial<TileRoad> = {}): Driver {
  const car: Driver = {
    ...{ road: streetOf(pts, kind), s: 0, dir: 1, v, cruise: v, held: 0, looksIn: 0, ...noSidestep },
    ...{ x: 0, y: 0, ang: 0, color: '', w: 23, h: 12, kind: 'car' },
  }
  placeInLane(car)
  return car
}
