import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Vehicle, vehicleCatalog } from '../../game/data/vehicles.ts'
import { renderLook, vehicleCargo, vehicleEffects } from './renderLook.ts'

beforeEach(() => {
  const sled = { effects: { speedLines: {}, sparks: {}, shadow: { alpha: 0.9 } }, cargo: { style: 'cooler', mount: { x: 3 } } }
  vehicleCatalog.vehicles.sled = { ...vehicleCatalog.vehicles.bici, ...sled } as Vehicle
})
afterEach(() => {
  delete vehicleCatalog.vehicles.sled
  vi.restoreAllMocks()
})

test("a vehicle's effects are tuned to it, its shadow lies under the others, and one that nobody can paint is reported once", () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { shadow, speedLines } = renderLook.vehicle
  const tuned = [
    { id: 'shadow', effect: shadow, cfg: { ...shadow.params, alpha: 0.9 } },
    { id: 'speedLines', effect: speedLines, cfg: speedLines.params },
  ]
  expect([vehicleEffects('sled'), vehicleEffects('sled')]).toEqual([tuned, tuned])
  expect(warn.mock.calls).toEqual([['[vehicles] vehicle "sled" asks for effect "sparks", which no painter implements']])
  expect(vehicleEffects('nobody knows it')).toEqual([])
})

test('a vehicle carries the order where it has room for it, and any other on the back', () => {
  const { cooler, bag } = renderLook.cargo
  expect(vehicleCargo('sled')).toEqual({ style: 'cooler', mount: { ...cooler.mount, x: 3 } })
  expect(vehicleCargo('nobody knows it')).toEqual({ style: 'bag', mount: bag.mount })
})
