import { expect, test, vi } from 'vitest'
import {
  FREE_VEHICLES,
  resolveVehiclePaint,
  VEHICLE_PRICES,
  VEHICLE_VOICES,
  VEHICLES,
  vehicleMedium,
  vehicleParts,
  warnVehicleOnce,
} from './vehicles.ts'

const all = Object.keys(VEHICLES)

test('a new player has something to drive and something to sail, and can buy all the rest', () => {
  expect(new Set(FREE_VEHICLES.map(vehicleMedium))).toEqual(new Set(['land', 'water']))
  expect(all.filter((key) => FREE_VEHICLES.includes(key) === VEHICLE_PRICES[key] > 0)).toEqual([])
})

test('every vehicle can be seen, and on land it can be heard', () => {
  expect(all.filter((key) => !vehicleParts(key).length)).toEqual([])
  expect(all.filter((key) => vehicleMedium(key) === 'land' && !VEHICLE_VOICES[key])).toEqual([])
})

test.each(['nobody knows it', 'constructor'])('a vehicle called "%s" drives and looks like any car', (key) => {
  expect(vehicleMedium(key)).toBe('land')
  expect(vehicleParts(key)).toEqual(vehicleParts('any car'))
  expect(vehicleParts(key)).not.toEqual([])
})

test('a part takes the paint of the vehicle that is driven', () => {
  const painted = { color: '#d63a30', roof: '#fff' }
  expect(['$color', '$roof', '#26222c'].map((token) => resolveVehiclePaint(token, painted))).toEqual(['#d63a30', '#fff', '#26222c'])
})

test('the same warning is written once', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  for (const message of ['flat tyre', 'flat tyre', 'no horn']) warnVehicleOnce(message)
  expect(warn.mock.calls).toEqual([['[vehicles] flat tyre'], ['[vehicles] no horn']])
  warn.mockRestore()
})
