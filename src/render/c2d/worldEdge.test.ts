import { beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld, world } from '../../world/current.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { ringBeyond, streetsInSight } from './worldEdge.ts'

beforeAll(() => setWorld(createWorld(fixtureManifest, fixtureTileIndex())))

test('a shore keeps its shape within the world and runs on behind the edge', () => {
  const { W } = world
  const out = W + 600
  // The land lies in the north-east corner, with a slanting shore.
  expect(ringBeyond([W - 900, 0, W, 0, W, 700, W - 500, 400])).toEqual([
    ...[W - 900, 0, W - 900, -600, out, -600, out, 700, W, 700],
    ...[W - 500, 400],
  ])
  const inland = [500, 500, 900, 500, 900, 900]
  expect(ringBeyond(inland)).toBe(inland)
})

test('a street that leaves the world goes on square to its edge, right after itself', () => {
  const street = (cls: string, ...pts: number[]) => ({ cls, w: 41, pts }) as TileRoad
  const [inner, leaving] = [street('service', 500, 500, 900, 900), street('trunk', 700, 300, 900, 0)]
  const seen = streetsInSight([inner, leaving, inner])
  expect(seen.map(({ cls, pts }) => [cls, ...pts])).toEqual([
    ['service', 500, 500, 900, 900],
    ['trunk', 700, 300, 900, 0],
    ['trunk', 900, 0, 900, -600],
    ['service', 500, 500, 900, 900],
  ])
})
