import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import type { FlatPoints, TileRoad } from '../../../world/tileTypes.ts'
import { boundsOfPoints } from '../shapes.ts'
import { roadEnds, traceRoadEnd } from './roadEnds.ts'

/** A straight street. */
const road = (w: number, ...pts: [x0: number, y0: number, x1: number, y1: number]) =>
  ({ w, pts, aabb: boundsOfPoints(pts), len: Math.hypot(pts[2] - pts[0], pts[3] - pts[1]) }) as unknown as TileRoad

/** The corners of the strip that a street's line covers with its square ends. */
function stripOf({ w, len, pts: [x0, y0, x1, y1] }: TileRoad): FlatPoints {
  const [nx, ny] = [((y1 - y0) / len / 2) * w, ((x0 - x1) / len / 2) * w]
  return [x0 + nx, y0 + ny, x1 + nx, y1 + ny, x1 - nx, y1 - ny, x0 - nx, y0 - ny]
}

/** The corners of the piece that is added at an end. */
function pieceOf(end: ReturnType<typeof roadEnds>[number]): FlatPoints {
  const { ctx, calls } = recordingContext()
  traceRoadEnd(ctx, end, 0, 0)
  const ring: number[] = []
  for (const { name, args } of calls as { name: string; args: number[] }[]) {
    const [x0, y0] = ring.slice(-2)
    const [ax, ay, bx, by, x1, y1] = args
    if (name !== 'bezierCurveTo') ring.push(ax, ay)
    else
      for (let t = 0.05; t <= 1; t += 0.05) {
        const at = (from: number, a: number, b: number, to: number) =>
          (1 - t) ** 3 * from + 3 * t * (1 - t) ** 2 * a + 3 * t * t * (1 - t) * b + t ** 3 * to
        ring.push(at(x0, ax, bx, x1), at(y0, ay, by, y1))
      }
  }
  return ring
}

/** For every px from west to east, the northern edge of the carriageway. */
function northernKerb(...roads: TileRoad[]): number[] {
  const paved = [
    ...roads.map(stripOf),
    ...roadEnds(roads)
      .filter(({ next }) => next)
      .map(pieceOf),
  ]
  return Array.from({ length: 201 }, (_, i) => {
    let y = -100
    while (y < 100 && !paved.some((ring) => pointInFlatRing(i - 100.01, y, ring))) y += 0.25
    return -y
  })
}

const west = road(40, -300, 0, 0, 0)

test.each([
  ['goes on wider', [west, road(80, 300, 0, 0, 0)]],
  ['goes on a little aside', [west, road(40, 300, 12, 0, 12)]],
  ['begins before the other ends', [west, road(40, 300, -4, -8, -4)]],
  ['bends while it grows wider', [road(26, -300, 0, 0, 0), road(41, 300, -159, 0, 0)]],
  [
    'and the ramp beside it lead to two more',
    [road(70, -300, 0, 0, 0), road(52, -300, -21, 0, 0), road(41, 300, -16, 0, 0), road(70, 285, 93, 0, 0)],
  ],
])('the kerb has no step where a street %s', (_, roads) => {
  const kerb = northernKerb(...roads)
  const steps = kerb.slice(1).map((north, i) => Math.abs(north - kerb[i]))
  expect(Math.max(...steps)).toBeLessThanOrEqual(1)
})

test('a street that comes in from the inside of a bend leaves its outside as it is', () => {
  const bend = [road(40, -300, 60, 0, 0), road(40, 300, 60, 0, 0)]
  expect(northernKerb(...bend, road(40, 0, 300, 0, 0))).toEqual(northernKerb(...bend))
  expect(northernKerb(...bend, road(40, -60, 300, 0, 0))).toEqual(northernKerb(...bend))
})

test('the outside of a bend is round', () => {
  const kerb = northernKerb(west, road(40, 0, 300, 0, 0))
  expect(kerb.slice(0, 100)).toEqual(Array(100).fill(20))
  const [middle, last] = [kerb[114], kerb[119]]
  expect(middle).toBeGreaterThan(10)
  expect(middle).toBeLessThan(19)
  expect(last).toBeLessThan(middle - 3)
})
