import { expect, test } from 'vitest'
import { playIn } from '../../../test/playRun.ts'
import { setWorld, world } from '../../world/current.ts'
import type { TileRecord } from '../../world/tileTypes.ts'
import { rightLaneAt } from './rightLane.ts'

const [EAST, SOUTH, WEST] = [0, Math.PI / 2, Math.PI]

test.each([
  ['eastward, south of the middle', 970, EAST, { x: 500, y: 1020 }],
  ['westward, north of it', 1030, WEST, { x: 500, y: 980 }],
  ['across the street, nowhere', 1000, SOUTH, null],
  ['beside the street, nowhere', 1050, EAST, null],
])('the right lane lies, %s', async (_, y, course, lane) => {
  await playIn()
  const road = { cls: 'primary', w: 80, len: 1000, pts: [0, 1000, 1000, 1000], aabb: { x0: 0, y0: 1000, x1: 1000, y1: 1000 } }
  setWorld({ ...world, visibleTiles: () => [{ roads: [road], rails: [], medians: [] } as unknown as TileRecord] })
  const found = rightLaneAt({ x: 500, y }, course)
  expect(found && { x: Math.round(found.x), y: Math.round(found.y) }).toEqual(lane)
})
