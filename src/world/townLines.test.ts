import { expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from './createWorld.ts'
import type { TileRecord } from './tileTypes.ts'
import { townLines } from './townLines.ts'

test('a street that runs through three tiles is there once, under the great road', async () => {
  const world = createWorld(fixtureManifest, fixtureTileIndex())
  await world.ready(22000, 15900, 4000, 2000)
  const tiles = world.visibleTiles(20000, 14000, 25999, 17999)
  expect(tiles.flatMap((tile) => tile.roads).filter(({ name }) => name === 'Avenida Uno').length).toBeGreaterThan(1)
  expect(townLines(tiles).roads.map(({ name, cls }) => `${name} ${cls}`)).toEqual([
    'Avenida Uno residential',
    'Calle Dos residential',
    'Calle Dos primary',
  ])
})

test('two streets that part at a park and meet again behind it are both there', () => {
  const round = (y: number) => ({ cls: 'residential', w: 41, pts: [0, 0, 100, y, 200, 0] })
  const tile = { roads: [round(60), round(-60)], rails: [], medians: [] } as unknown as TileRecord
  expect(townLines([tile, tile]).roads).toEqual([round(60), round(-60)])
})
