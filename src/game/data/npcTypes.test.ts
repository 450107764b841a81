import { expect, test } from 'vitest'
import { artMap } from '../../assets/actors.ts'
import { Surface } from '../../world/enums.ts'
import { npcArt, npcCount, npcHostCheck, npcHostClasses, npcSpeed, npcTypes, parseNpcHost, surfaceCrowdKinds } from './npcTypes.ts'

test('the larger a place, the more people it holds, but never a mass', () => {
  const [fewest, some, most] = [0, 12_000, 1e6].map((area) => npcCount('fan', area))
  expect(fewest).toBeGreaterThan(0)
  expect(some).toBeGreaterThan(fewest)
  expect(most).toBeGreaterThan(some)
  expect(most).toBeLessThan(20)
})

test('everybody in the town has a drawing, and ground to stand on', () => {
  expect(npcTypes.types.filter(({ art }) => !artMap[art])).toEqual([])
  const hosts = npcTypes.types.flatMap(({ hosts }) => hosts.map(parseNpcHost))
  expect(new Set(hosts.flatMap((host) => ('surface' in host ? [] : host.hostKind)))).toEqual(new Set(['parcel', 'cuadra']))
  const crowds = surfaceCrowdKinds.map(([kind]) => kind)
  expect(crowds.filter((kind) => !npcTypes.types.some(({ id }) => id === kind))).toEqual([])
})

test.each([
  ['fan', [Surface.ROAD]],
  ['paseante', [Surface.MALECON, Surface.BOULEVARD]],
  ['nobody', [Surface.ACERA]],
])('%s stands on its own surfaces', (id, classes) => expect(npcHostClasses(id)).toEqual(classes))

test.each([
  ['resident', Surface.ROAD, null, false],
  ['resident', Surface.LAND, { kind: 'cuadra' }, true],
  ['mascot', Surface.LAND, { kind: 'parcel', use: 'school' }, false],
  ['mascot', Surface.LAND, { kind: 'parcel', use: 'stadium' }, true],
])('%s on surface %i, place %o: %s', (id, surface, host, ok) => expect(npcHostCheck(id, surface, host).ok).toBe(ok))

test('whoever is of no known kind walks by', () => {
  expect(npcArt('nobody')).toBe('walker')
  expect(npcSpeed('nobody')).toBeGreaterThanOrEqual(14)
  expect(npcSpeed('fisher')).toBe(0)
})
