import { afterEach, beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../test/recordingContext.ts'
import { lights } from '../../assets/lights.ts'
import { state } from '../../game/state.ts'
import { createWorld } from '../../world/createWorld.ts'
import { setWorld, world } from '../../world/current.ts'
import { layLot } from '../../world/lots.ts'
import { drawing } from './drawing.ts'
import { speciesById } from './plants/plants.ts'
import { paintStanding, sceneryAround } from './standing.ts'

beforeAll(installCanvasTypes)
afterEach(() => {
  state.cam.rot = 0
})

const post = '#3f4648'
const { trunk } = speciesById('almendro')

test.each([
  ['a tree hides the lamp behind it', 0, { x: 20500, y: 14400 }, { x: 20400, y: 14410 }, [post, trunk]],
  ['a tree hides the lamp behind it on a turned map', Math.PI / 2, { x: 20500, y: 14500 }, { x: 20510, y: 14400 }, [post, trunk]],
  ['a lamp whose post ends before a tree hides it', 0, { x: 20500, y: 14400 }, { x: 20400, y: 14403 }, [trunk, post]],
])('%s, and both stand upright on the screen', async (_, rot, lamp, tree, order) => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.loadTile(10, 7)
  state.cam.rot = rot
  const [tile] = world.visibleTiles(20300, 14300, 20600, 14600)
  tile.lamps = [{ ...lamp, ang: 0, type: 'warm' }]
  tile.trees = [{ ...tree, s: 1, k: 'almendro' }]
  const recording = recordingContext()
  drawing.currentContext = recording.ctx
  recording.ctx.rotate(rot)
  paintStanding([tile], [], { x0: 20300, y0: 14300, x1: 20600, y1: 14600 })
  recording.finish()
  const strokes = recording.named('stroke')
  expect(strokes.map(({ stroke }) => stroke)).toEqual(order)
  expect(recording.named('fill').some(({ fill }) => fill === lights.types.warm.core)).toBe(true)
  for (const { transform } of strokes) expect(Math.abs(transform[1])).toBeLessThan(1e-9)
})

test('no tree stands in a bus shelter, or where it would hide a statue', async () => {
  const square = { id: 'square', name: 'Plaza', use: 'plaza', poly: [20400, 14400, 20500, 14400, 20500, 14500, 20400, 14500] }
  const parcels = [layLot({ ...square, statue: 'virgen', bus: [20410, 14470, 34, 14] })]
  setWorld(createWorld({ ...fixtureManifest, parcels }, fixtureTileIndex()))
  await world.loadTile(10, 7)
  const [tile] = world.visibleTiles(20300, 14300, 20600, 14600)
  const beside = { x: 20480, y: 14430, s: 1 }
  tile.lamps = []
  tile.trees = [{ x: 20452, y: 14440, s: 1 }, { x: 20425, y: 14478, s: 1 }, beside]
  drawing.currentContext = recordingContext().ctx
  paintStanding([tile], [], { x0: 20300, y0: 14300, x1: 20600, y1: 14600 })
  expect(sceneryAround(20450, 14450, 0)?.things).toEqual([beside])
})
