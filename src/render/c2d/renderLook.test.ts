import { expect, test, vi } from 'vitest'
import { type Vehicle, vehicleCatalog } from '../../game/data/vehicles.ts'
import { renderLook, vehicleCargo, vehicleEffects } from './renderLook.ts'

const ids = (key: string) => vehicleEffects(key).map(({ id }) => id)

test('effects come in the order in which they are painted, tuned by the vehicle', () => {
  expect(ids('scooter')).toEqual(['turnWind', 'shadow', 'headlights', 'speedLines'])
  expect(ids('panga')).toEqual(['wake', 'shadow', 'headlights', 'speedLines', 'heel'])
  const shadow = vehicleEffects('panga').find(({ id }) => id === 'shadow')!
  expect(shadow.cfg).toEqual({ offX: 1.5, offY: 2, color: '12,40,58', alpha: 0.28, liftX: 0, liftY: 0, liftFade: 0 })
  expect(shadow.effect).toBe(renderLook.vehicle.shadow)
  expect(ids('nobody knows it')).toEqual([])
})

test('an effect that no painter knows is reported once', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  vehicleCatalog.vehicles.sled = { ...vehicleCatalog.vehicles.bici, effects: { sparks: {}, shadow: {} } } as Vehicle
  expect([ids('sled'), ids('sled')]).toEqual([['shadow'], ['shadow']])
  expect(warn.mock.calls).toEqual([['[vehicles] vehicle "sled" asks for effect "sparks", which no painter implements']])
  warn.mockRestore()
  delete vehicleCatalog.vehicles.sled
})

test.each([
  ['panga', { style: 'bag', mount: { x: -4.4, y: 0, scale: 0.75, straps: true } }],
  ['tuktuk', { style: 'bag', mount: { x: -7, y: 0, scale: 0.92, straps: false } }],
  ['pickup', { style: 'cooler', mount: { x: -8, y: 0, scale: 1, straps: false } }],
])('%s carries the order its way', (key, cargo) => expect(vehicleCargo(key)).toEqual(cargo))
