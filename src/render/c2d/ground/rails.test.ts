import { expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, recordingContext } from '../../../../test/recordingContext.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import { drawing } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { paintRails, wholeTracks } from './rails.ts'

test.each([
  [
    'stops on either side of an avenue crosses it',
    [
      [0, 0, 500, 0],
      [650, 5, 900, 5],
    ],
    [[500, 0, 650, 5]],
  ],
  [
    'leaves a stump in the avenue crosses it without',
    [
      [0, 0, 500, 0],
      [560, 10, 590, 10],
      [650, 5, 900, 5],
    ],
    [[500, 0, 650, 5]],
  ],
  [
    'ends beside another one ends there',
    [
      [0, 0, 500, 0],
      [600, 100, 600, 400],
    ],
    [],
  ],
])('a railway that %s', (_, rails, links) => {
  const whole = wholeTracks(rails.map((pts) => ({ pts }))).map(({ pts }) => pts)
  expect(whole).toEqual([...rails.filter(([x0, , x1]) => x1 - x0 !== 30), ...links])
})

test('where two records of a railway miss each other by a few px, they meet halfway', () => {
  const [west, east] = wholeTracks([{ pts: [0, 0, 500, 0] }, { pts: [504, 12, 900, 12] }])
  expect(west.pts.slice(2)).toEqual([502, 6])
  expect(east.pts.slice(0, 2)).toEqual([502, 6])
})

test('a railway crosses water on a bridge', async () => {
  installCanvasTypes()
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.ready(23000, 15800, 400, 400)
  const { ctx } = recordingContext()
  drawing.currentContext = ctx
  const inks = (x: number) => {
    const used: unknown[] = []
    const noting = new Proxy(ctx, {
      get: (target, name: 'stroke') => (name === 'stroke' ? () => used.push(target.strokeStyle) : target[name]),
    })
    drawing.currentContext = noting
    paintRails([{ pts: [x, 14200, x, 15900] }], { x0: x - 50, y0: 14200, x1: x + 50, y1: 15900 })
    return used
  }
  expect(inks(21500)).not.toContain(materials.streets.roadway.kerbFace)
  expect(inks(23000)).toContain(materials.streets.roadway.kerbFace)
})
