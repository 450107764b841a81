import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { boundsOfPoints } from '../shapes.ts'
import { roadEnds, traceRoadEnd } from './roadEnds.ts'

const road = (w: number, ...pts: number[]) => ({ w, pts, aabb: boundsOfPoints(pts) }) as TileRoad
const avenue = road(80, -500, 0, 500, 0)

/** The drawn end of the last street: how far it reaches beyond the street's last point, and whether it's round. */
function endOf(...roads: TileRoad[]) {
  const { pts } = roads[roads.length - 1]
  const [x, y] = pts.slice(-2)
  const { ctx, calls } = recordingContext()
  for (const end of roadEnds(roads)) if (end.x === x && end.y === y) traceRoadEnd(ctx, end, 0, 0)
  const reach = calls.filter(({ name }) => name === 'lineTo').map(({ args }) => Math.round(y - (args[1] as number)))
  return { round: calls.some(({ name }) => name === 'arc'), reach: Math.max(0, ...reach) }
}

test.each([
  ['in the open', [road(40, 0, 300, 0, 200)], { round: true, reach: 0 }],
  ['in the middle of an avenue', [avenue, road(40, 0, 300, 0, 0)], { round: false, reach: 0 }],
  ['at the kerb of an avenue', [avenue, road(40, 0, 300, 0, 50)], { round: false, reach: 15 }],
  ['on a slant, with one corner outside', [avenue, road(40, 300, 330, 0, 30)], { round: false, reach: 14 }],
  ['beside a street that runs the same way', [avenue, road(40, 400, 40, 0, 30)], { round: true, reach: 20 }],
  ['before the front of another one', [road(80, 0, -300, 0, 0), road(40, 0, 300, 0, 50)], { round: true, reach: 0 }],
  ['as another street that goes on', [road(40, 0, 100, 0, -200), road(40, 0, 300, 0, 100)], { round: false, reach: 0 }],
])('a street ends %s', (_, roads, end) => {
  expect(endOf(...roads)).toEqual(end)
})

const dirt = (...pts: number[]) => ({ ...road(40, ...pts), barro: 1 }) as TileRoad
const [west, east] = [road(80, -500, 0, 0, 0), road(80, 0, 0, 500, 0)]

test.each([
  ['of two pieces of an avenue, dirt that comes to them only ends there', [west, east, dirt(0, 300, 0, 4)], 2],
  ['asphalt goes on as dirt where nothing else does', [west, dirt(0, 0, 300, 300)], 2],
  ['two side streets in the middle of an avenue share no corner', [avenue, road(40, -200, -300, 0, 0), road(40, 200, -300, 0, 0)], 0],
])('%s', (_, roads, corners) => {
  expect(roadEnds(roads).filter(({ next }) => next)).toHaveLength(corners)
})
