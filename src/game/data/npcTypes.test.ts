import { expect, test } from 'vitest'
import { Surface } from '../../world/enums.ts'
import { npcArt, npcCount, npcHostCheck, npcHostClasses, npcSpeed, populationTargets, surfaceCrowdKinds } from './npcTypes.ts'

test('a place holds as many people as it has room for', () => {
  expect(npcCount('swimmer', 1e6)).toBe(6)
  expect(npcCount('jugador', Math.PI * 90 ** 2)).toBe(8)
  expect(npcCount('fan', 0)).toBe(3)
  expect(populationTargets).toEqual({
    traffic: 14,
    vendors: 10,
    animals: 8,
    gulls: 16,
    gullFlocks: 2,
    boats: 6,
    trains: 1,
    schools: 2,
    pedestrians: 64,
  })
  expect(surfaceCrowdKinds).toEqual([
    ['playero', 16, 0.34],
    ['paseante', 22, 0.22],
  ])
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
