import { beforeAll, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../../test/recordingContext.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import type { TileRecord, TileRoad } from '../../../world/tileTypes.ts'
import { materials } from '../palettes.ts'
import { roadDashPath } from './centreLines.ts'
import { paintStreets, roadPath } from './streets.ts'

beforeAll(installCanvasTypes)

const dashesOf = ({ roads }: TileRecord) => {
  const avenue = roads.find(({ name }) => name === 'Avenida Uno')!
  const { steps } = roadDashPath(avenue) as unknown as { steps: { args: number[] }[] }
  return steps.map(({ args: [x] }) => x)
}

test('the dashes of an avenue keep out of a crossing that only the next tile knows', async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.loadTile(11, 7)
  const [tile] = world.visibleTiles(22000, 14000, 23999, 15999)
  const dashes = () => dashesOf(tile)
  expect(dashes()).toEqual([20032.8, 25967.2])
  await world.loadTile(10, 7)
  expect(dashes()).toEqual([20032.8, 20967.5, 21032.5, 25967.2])
})

test('no dash looks out from under a planted strip', async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.loadTile(10, 7)
  const [tile] = world.visibleTiles(20000, 14000, 21999, 15999)
  tile.medians = [{ pts: [20060, 15000, 20940, 15000], w: 10 }]
  expect(dashesOf(tile)).toEqual([21032.5, 25967.2])
})

test('where a side road runs into an avenue, only the avenue has dashes', async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.loadTile(10, 7)
  const [tile] = world.visibleTiles(20000, 14000, 21999, 15999)
  const alone = dashesOf(tile)
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.loadTile(10, 7)
  const [joined] = world.visibleTiles(20000, 14000, 21999, 15999)
  const [avenue] = joined.roads
  const aabb = { x0: 20100, y0: 15000, x1: 20800, y1: 15100 }
  const side = { ...avenue, name: 'Salida', pts: [20100, 15100, 20400, 15000, 20800, 15000], cum: [0, 316, 716], len: 716, aabb }
  joined.roads.push(side)
  expect(dashesOf(joined)).toEqual(alone)
  const { steps } = roadDashPath(side) as unknown as { steps: { args: number[] }[] }
  expect(steps).toHaveLength(2)
  for (const { args } of steps) expect(args[1]).toBeGreaterThan(15000 + avenue.w / 2)
})

const { street } = materials
const { roadway } = materials.streets
const road = { cls: 'residential', w: 40, pts: [0, 0, 100, 0], cum: [0, 100], len: 100, bridge: 0, barro: 0, gravel: 0, elev: 0 }

test.each([
  ['a street has sidewalks, asphalt and a dashed line', {}, { edge: street.acera, middle: roadway.asphalt, lines: 1 }],
  ['a mud road is mud, without a sidewalk or a line', { barro: 1 }, { edge: roadway.kerbLine, middle: roadway.barro, lines: 0 }],
  ['a bridge has kerbs in place of sidewalks', { bridge: 1, cls: 'trunk' }, { edge: roadway.kerbFace, middle: roadway.asphalt, lines: 1 }],
  ['a way on foot is paved, without a line', { cls: 'pedestrian' }, { edge: street.acera, middle: roadway.boulevard, lines: 0 }],
])('%s', (_, traits, seen) => {
  const laid: { ink: unknown; width: number }[] = []
  const { ctx } = recordingContext()
  const noting = new Proxy(ctx, {
    get: (target, name: 'stroke') =>
      name === 'stroke' ? () => laid.push({ ink: target.strokeStyle, width: target.lineWidth }) : target[name],
    set: (target, name: 'fillStyle', value) => Boolean((target[name] = value)) || true,
  })
  const options = { materials, sidewalkPx: 12, canoPx: 4, pathFor: roadPath, dashPathFor: roadPath }
  paintStreets(noting, [{ ...road, ...traits } as unknown as TileRoad], options)
  const coats = laid.filter(({ width }) => width >= road.w)
  // Of several equally wide coats only the last is seen.
  const edge = coats.findLast(({ width }) => width === Math.max(...coats.map((coat) => coat.width)))
  expect({ edge: edge?.ink, middle: coats.at(-1)?.ink, lines: laid.length - coats.length }).toEqual(seen)
})

test.each([
  ['a dirt road ends in the side of a street', { barro: 1 }, {}, roadway.asphalt],
  ['a street ends in the side of a dirt road', {}, { barro: 1 }, roadway.barro],
])('where %s the street that runs on is whole', (_, side, through, upper) => {
  const { ctx, calls } = recordingContext()
  const crossing = { ...road, aabb: { x0: 0, y0: 0, x1: 100, y1: 0 }, ...through }
  const ending = { ...road, pts: [50, 100, 50, 0], aabb: { x0: 50, y0: 0, x1: 50, y1: 100 }, ...side }
  const options = { materials, sidewalkPx: 12, canoPx: 4, pathFor: roadPath, dashPathFor: () => null }
  for (const roads of [
    [crossing, ending],
    [ending, crossing],
  ]) {
    paintStreets(ctx, roads as unknown as TileRoad[], options)
    expect(calls.findLast(({ name }) => name === 'stroke')!.stroke).toBe(upper)
  }
})

test('a piece that is hardly there is no part of the picture', () => {
  const { ctx, named } = recordingContext()
  const options = { materials, sidewalkPx: 12, canoPx: 4, pathFor: roadPath, dashPathFor: () => null }
  paintStreets(ctx, [{ ...road, pts: [0, 0, 0, 15], len: 15 }] as unknown as TileRoad[], options)
  expect([...named('stroke'), ...named('fill')]).toEqual([])
})
