import { beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../../test/recordingContext.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { drawing } from '../drawing.ts'
import { acrossStreet, paintStreetMarks } from './streetMarks.ts'

beforeEach(installCanvasTypes)

const avenue = { w: 80, pts: [0, 0, 1000, 0] } as unknown as TileRoad
const street = { w: 40, pts: [500, 0, 500, 400] } as unknown as TileRoad

test.each([
  ['beside the mouth of a street lies across it, off the avenue', 515, 30, { x: 500, y: 48, ang: Math.PI / 2, w: 40 }],
  ['far from every corner stays there', 700, 12, { x: 700, y: 0, ang: 0, w: 80 }],
])('a crossing said to be %s', (_, x, y, place) => {
  expect(acrossStreet([avenue, street], x, y)).toEqual(place)
})

test('two crossings at one place are drawn as one, from kerb to kerb', async () => {
  const crossings = [20500, 20515].map((x) => ({ kind: 'crossing', x, y: 15000, ang: 0 }))
  setWorld(createWorld({ ...fixtureManifest, signs: crossings }, fixtureTileIndex()))
  await world.loadTile(10, 7)
  const { w } = world.visibleTiles(20500, 15000, 20500, 15000)[0].roads.find(({ name }) => name === 'Avenida Uno')!
  const { ctx, calls } = recordingContext()
  drawing.currentContext = ctx
  paintStreetMarks({ x0: 20400, y0: 14900, x1: 20600, y1: 15100 })
  const bars = calls.filter(({ name }) => name === 'fillRect').map(({ transform }) => transform[5])
  expect(bars).toHaveLength(Math.floor(w / 3.4))
  expect(Math.max(...bars) - Math.min(...bars)).toBeGreaterThan(w - 8)
})
