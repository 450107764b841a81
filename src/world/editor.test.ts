import { expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from './createWorld.ts'
import type { EditorFeature, Parcel, SportsField, XY } from './manifestTypes.ts'

const square = (x: number, y: number, side: number): XY[] => [
  [x, y],
  [x + side, y],
  [x + side, y + side],
  [x, y + side],
]
const polygon = (points: XY[]) => ({ kind: 'polygon' as const, points })
const point = (x: number, y: number) => ({ kind: 'point' as const, point: [x, y] as XY })
const worldWith = (...editorFeatures: EditorFeature[]) => createWorld({ ...fixtureManifest, editorFeatures }, fixtureTileIndex())

test('without an editor the lists are the manifest’s own records', () => {
  const world = createWorld(fixtureManifest, fixtureTileIndex())
  expect(world.DISTRICTS).toEqual(fixtureManifest.districts)
  expect(world.CUSTOMERS[0]).toBe(fixtureManifest.customers[0])
  expect([world.SIGNS, world.ROOFS, world.EDITOR_UI, world.BRIDGE]).toEqual([[], [], {}, null])
})

test('a drawn district comes before the nearest centre, and the last drawn first', () => {
  const world = worldWith(
    {
      id: 'feria',
      type: 'district',
      geometry: polygon(square(20000, 14000, 1000)),
      properties: { tone: '#111111' },
      style: { color: '#222222' },
    },
    { id: 'patio', type: 'district', name: 'Patio', geometry: polygon(square(20400, 14400, 200)), properties: { districtId: 'el_patio' } },
    { id: 'nowhere', type: 'district', geometry: point(1, 1) },
  )
  expect(world.DISTRICTS.slice(2)).toMatchObject([
    { id: 'feria', name: 'feria', short: 'feria', tone: '#222222', x0: 20000, y1: 15000, editorId: 'feria' },
    { id: 'el_patio', name: 'Patio', short: 'Patio', tone: '#f3c969' },
  ])
  expect([20500, 20700, 21500].map((x) => world.districtAt(x, 14500).id)).toEqual(['el_patio', 'feria', 'oeste'])
})

test('drawn stages follow the manifest’s, with every drawn customer unless they name theirs', () => {
  const world = worldWith(
    { id: 'dora', type: 'delivery', geometry: point(21000, 15000), properties: { district: 'este' } },
    { id: 'elsa', type: 'delivery', geometry: polygon(square(1, 1, 9)), properties: { customerId: 'e' } },
    { id: 'a', type: 'stage', geometry: point(0, 0), properties: { timeLimit: '90', targetDeliveries: 0 } },
    { id: 'b', type: 'stage', geometry: point(0, 0), properties: { stageNumber: 12, customerIds: ['ana'] } },
  )
  expect(world.STAGES.slice(1)).toMatchObject([
    { id: 'a', num: 2, timeLimit: 90, targetDeliveries: 1, unlock: null, kiosks: ['kios_paseo1'], customers: ['dora', 'e'] },
    { id: 'b', num: 12, timeLimit: 180, customers: ['ana'] },
  ])
  expect(world.customerById('dora')).toMatchObject({ x: 21000, y: 15000, district: 'este', line: '' })
  expect(world.customerById('e')).toMatchObject({ x: 0, y: 0, district: 'paseo' })
  expect(world.customerById('constructor')).toBeUndefined()
})

test.each([
  ['sign', {}, { kind: 'alto', ang: 0, value: '' }],
  ['traffic-light', {}, { kind: 'semaforo', signalStyle: 'roadside' }],
  ['traffic-light', { signalStyle: 'overhead', angle: 90 }, { kind: 'semaforo_overhead', ang: Math.PI / 2 }],
  ['road-marking', { value: 60 }, { kind: 'speed_limit', value: '60' }],
])('a drawn %s with %o', (type, properties, sign) => {
  expect(worldWith({ id: 'x', type, geometry: point(5, 6), properties }).SIGNS).toEqual([expect.objectContaining({ x: 5, y: 6, ...sign })])
})

test('only a roof that is marked open lets vehicles pass beneath', () => {
  const roof = (id: string, x: number, properties: object): EditorFeature => ({
    id,
    type: 'roof',
    geometry: polygon(square(x, 0, 100)),
    properties: { ...properties },
  })
  const world = worldWith(
    roof('open', 0, { roof: true, driveUnder: true }),
    roof('drivable', 200, { roof: true, collisionMode: 'drivable' }),
    roof('shut', 400, { roof: true }),
    roof('none', 600, { driveUnder: true }),
  )
  expect(world.ROOFS.map((feature) => feature.id)).toEqual(['open', 'drivable', 'shut'])
  expect([50, 250, 450, 650, 150].map((x) => world.driveUnderAt(x, 50))).toEqual([true, true, false, false, false])
})

test('a feature that lacks its place is left out and told, and no properties may be given as null', () => {
  const told = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const features = [
    null,
    { id: 'a', type: 'npc' },
    { id: 'b', type: 'light', geometry: { kind: 'point', point: null } },
    { id: 'c', type: 'district', geometry: polygon([]), properties: null },
    { id: 'd', type: 'sign', geometry: point(5, 6), properties: null },
    { id: 'e', type: 'stage', properties: null },
  ] as unknown as EditorFeature[]
  const world = worldWith(...features)
  expect(world.EDITOR_FEATURES.map(({ id }) => id)).toEqual(['d', 'e'])
  expect([world.SIGNS[0].kind, world.STAGES.at(-1)?.id]).toEqual(['alto', 'e'])
  expect(told.mock.calls.flat()).toEqual(
    ['editorFeatures', 'npc "a"', 'light "b"', 'district "c"'].map((name) => expect.stringContaining(name)),
  )
  told.mockRestore()
})

test('fields are the stadiums and the lots where people play, without those that are a stadium already', () => {
  const lot = (id: string, use: string, whole?: true) =>
    ({ id, use, whole, poly: [0, 0, 9, 9, 0, 9], x0: 0, y0: 0, x1: 10, y1: 20 }) as Parcel
  const stadium = { cx: 1 } as SportsField
  const parcels = [lot('a', 'stadium', true), lot('b', 'plaza'), lot('c', 'park'), lot('d', 'stadium')]
  const { FIELDS } = createWorld({ ...fixtureManifest, stadiums: [stadium], parcels }, fixtureTileIndex())
  expect(FIELDS[0]).toBe(stadium)
  expect(FIELDS.slice(1)).toMatchObject([{ cx: 5, cy: 10, ang: 0, outline: parcels[1].poly }, { footprint: parcels[3].poly }])
})
