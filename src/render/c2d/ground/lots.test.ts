import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld } from '../../../world/current.ts'
import type { Parcel } from '../../../world/manifestTypes.ts'
import { drawing } from '../drawing.ts'
import { materials } from '../palettes.ts'
import { paintParcels } from './parcels.ts'
import { paintRails } from './rails.ts'
import { paintField } from './sportFields.ts'

let screen: RecordingContext
const view = { x0: -2000, y0: -200, x1: 4000, y1: 400 }

beforeAll(installCanvasTypes)
beforeEach(() => {
  screen = recordingContext()
  drawing.currentContext = screen.ctx
})

function fillOf(parcel: Partial<Parcel>) {
  const box = { x0: 0, y0: 0, x1: 200, y1: 120 }
  const poly = [0, 0, 200, 0, 200, 120, 0, 120]
  setWorld(
    createWorld({ ...fixtureManifest, parcels: [{ id: 'p', name: '', use: '', poly, ...box, ...parcel } as Parcel] }, fixtureTileIndex()),
  )
  paintParcels(view)
  screen.finish()
  return screen.named('fill')[0]?.fill
}

const { field, parcel: lot } = materials.streets

test.each<[string, unknown, Partial<Parcel>]>([
  ['of a park is green', materials.parcel.park, { use: 'park' }],
  ['of a court is hard', field.court, { use: 'plaza', sport: 'basketball', groundColor: '#123456' }],
  ['has its own colour', '#123456', { use: 'school', groundColor: '#123456' }],
  ['of no known use is plain', lot.fallback, { use: 'palenque' }],
  ['is left to the building that covers it', undefined, { use: 'park', built: true }],
])('the ground of a lot %s', (_, ink, parcel) => {
  expect(fillOf(parcel)).toBe(ink)
})

test('no plot lies over the kerb of the next one', () => {
  const parcels = [0, 204].map((x0) => ({
    id: `p${x0}`,
    name: '',
    use: 'park',
    poly: [x0, 0, x0 + 200, 0, x0 + 200, 120],
    x0,
    y0: 0,
    x1: x0 + 200,
    y1: 120,
  }))
  setWorld(createWorld({ ...fixtureManifest, parcels: parcels as Parcel[] }, fixtureTileIndex()))
  paintParcels(view)
  const order = screen.calls
    .filter(({ name }) => name === 'fill' || name === 'stroke')
    .map(({ name, stroke }) => name === 'stroke' && stroke === lot.kerb)
  expect(order).toEqual([false, false, false, false, true, true])
})

test.each([
  ['a full-size pitch has penalty and goal areas', 80, 55, 4],
  ['a smaller one only goals', 70, 50, 0],
])('%s', (_, hw, hh, rectangles) => {
  paintField(new Path2D(), { cx: 0, cy: 0, ang: 0, hw, hh }, 'soccer')
  screen.finish()
  const { calls } = screen
  expect(calls.filter(({ name }, i) => name === 'closePath' && calls[i + 1].name === 'stroke')).toHaveLength(rectangles)
  expect(screen.calls.some(({ stroke }) => stroke === field.goals)).toBe(true)
})

test('in a slanted lot the goals stand on the end lines, and the halfway line runs from side to side', () => {
  const poly = [0, 0, 200, 0, 240, 120, 0, 120]
  setWorld(
    createWorld(
      { ...fixtureManifest, parcels: [{ id: 'p', name: '', use: 'plaza', poly, x0: 0, y0: 0, x1: 240, y1: 120 } as Parcel] },
      fixtureTileIndex(),
    ),
  )
  paintParcels(view)
  const lines = screen.calls.filter(({ name, stroke }) => name === 'lineTo' && (stroke === field.goals || stroke === materials.street.mark))
  const places = lines.map(({ args: [x, y], transform: [, , , , dx, dy] }) => [
    Math.round((x as number) + dx),
    Math.round((y as number) + dy),
  ])
  expect(places.slice(0, 2)).toEqual([
    [100, 0],
    [120, 120],
  ])
  const onEnd = places.slice(2).filter(([x, y]) => x === 0 || Math.abs(x - (200 + y / 3)) < 1)
  expect(onEnd).toHaveLength(4)
})

test('a track has a sleeper every 7 px, also round a bend, and in view only', () => {
  paintRails([{ pts: [0, 0, 20, 0, 20, 0, 20, 5000] }], view)
  const sleepers = screen.named('moveTo').map(({ args }) => args)
  expect(sleepers.slice(0, 4)).toEqual([
    [0, -5],
    [7, -5],
    [14, -5],
    [25, 1],
  ])
  expect(sleepers.length).toBeLessThan(3 + 420 / 7)
})
