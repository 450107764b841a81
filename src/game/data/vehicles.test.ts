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

test('the catalogue fills the tables that the game reads', () => {
  expect(Object.keys(VEHICLES).join()).toBe('bici,scooter,tuktuk,cart,pickup,turbo,panga,lanchataxi,deslizador')
  expect(FREE_VEHICLES).toEqual(['bici', 'scooter', 'tuktuk', 'panga'])
  expect(VEHICLE_PRICES).toEqual({ cart: 350, pickup: 900, turbo: 1500, lanchataxi: 600, deslizador: 1400 })
  expect(Object.keys(VEHICLE_VOICES).join()).toBe('bici,scooter,tuktuk,cart,pickup,turbo')
  expect(VEHICLES.panga).toMatchObject({ name: 'Panga de trabajo', top: 235, drag: 0.34, w: 34, medium: 'water' })
  expect(VEHICLES.scooter).not.toHaveProperty('drag')
})

test.each([
  ['bici', 'land', ['ellipse', 'ellipse', 'roundRect', 'strokeRect', 'rect', 'disc', 'rect', 'roundRect']],
  ['panga', 'water', ['poly', 'poly', 'poly', 'rect', 'roundRect', 'stroke', 'disc']],
  ['nobody knows it', 'land', ['roundRect', 'rect', 'rect', 'rect', 'rect']],
  ['constructor', 'land', ['roundRect', 'rect', 'rect', 'rect', 'rect']],
])('%s moves on %s and is drawn with its parts', (key, medium, shapes) => {
  expect(vehicleMedium(key)).toBe(medium)
  expect(vehicleParts(key).map(({ shape }) => shape)).toEqual(shapes)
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
