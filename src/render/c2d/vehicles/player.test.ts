import { expect, test } from 'vitest'
import { type DrawCall, recordingContext } from '../../../../test/recordingContext.ts'
import { cargo } from '../../../assets/forms/cargo.ts'
import { VEHICLES, vehicleParts } from '../../../game/data/vehicles.ts'
import { type CarriedOrder, state } from '../../../game/state.ts'
import { drawing } from '../drawing.ts'
import { SHAPE_VERBS } from '../parts/paintParts.ts'
import { renderLook } from '../renderLook.ts'
import { drawCargo } from './cargo.ts'
import { applyHeel, paintSpeedLines } from './effects.ts'
import { drawPlayerWake, paintPlayerVehicle } from './player.ts'

type Drive = Parameters<typeof paintPlayerVehicle>[1]

const order = { product: 'copaluz', melt: 4, total: 8 } as CarriedOrder

function drive(vehicleKey: string, body: Partial<Drive['player']> = {}, moment: Partial<Drive> = {}) {
  const recording = recordingContext()
  const player = { x: 100, y: 50, a: 0, vx: 0, vy: 0, speed: 0, drift: 0, ...body }
  const vehicle = VEHICLES[vehicleKey] ?? VEHICLES.scooter
  paintPlayerVehicle(recording.ctx, { player, vehicle, vehicleKey, elev: 0, weather: 'sunny', carrying: null, clockMs: 0, ...moment })
  recording.finish()
  return recording
}

test('every vehicle draws, loaded and at night, and its shadow has its outline', () => {
  for (const key in VEHICLES) {
    for (const { shape } of vehicleParts(key)) expect(SHAPE_VERBS).toContain(shape)
    const { calls, named } = drive(key, { speed: 300, av: 4 }, { weather: 'night', carrying: order })
    expect(named('createLinearGradient').length, key).toBe(1)
    const shadow = calls.findIndex(({ name, fill }) => name === 'fill' && /^rgba\((0,0,0|12,40,58),/.test(String(fill)))
    expect(['closePath', 'rect'], key).toContain(calls[shadow - 1].name)
  }
  expect(drive('scooter').named('createLinearGradient').length).toBe(0)
})

test('a raised road lifts the body and its lamps off its shadow', () => {
  const { calls } = drive('scooter', {}, { elev: 1, weather: 'night' })
  const moves = calls.filter(({ name }) => name === 'translate').map(({ args }) => args)
  expect(moves).toEqual([
    [108.2, 63],
    [100, 43],
    [100, 43],
  ])
  const shadowOf = (calls: DrawCall[]) => Number(/([\d.]+)\)$/.exec(String(calls.find(({ name }) => name === 'fill')!.fill))![1])
  expect(shadowOf(calls)).toBeLessThan(0.8 * shadowOf(drive('scooter').calls))
})

test.each([
  ['turbo', { av: 1.1 }, 0],
  ['turbo', { av: -5.2 }, 3],
])('%s turning as %j stirs up %d arcs of air', (key, body, arcs) => {
  const winds = drive(key, body)
    .named('stroke')
    .filter(({ stroke }) => String(stroke).startsWith(`rgba(${renderLook.vehicle.turnWind.params.color},`))
  expect(winds.length).toBe(arcs)
})

test('a wake grows with the speed', () => {
  const behind = (speed: number) => {
    const { ctx, named } = recordingContext()
    drawing.currentContext = ctx
    state.vehicleKey = 'panga'
    drawPlayerWake({ ...state.p, speed }, VEHICLES.panga)
    return -Math.min(0, ...named('lineTo').map(({ args }) => args[0] as number))
  }
  const [resting, cruising, racing] = [20, 200, 400].map(behind)
  expect(resting).toBeLessThan(VEHICLES.panga.w)
  expect(cruising).toBeGreaterThan(resting + 20)
  expect(racing).toBeGreaterThan(cruising + 10)
})

test('a hull at rest rises with the swell by less than a pixel', () => {
  const { ctx, calls } = recordingContext()
  for (let ms = 0; ms < 5000; ms += 100)
    applyHeel(ctx, { x: 0, y: 0, a: 0, speed: 0 }, { w: 40, h: 12 }, ms, renderLook.vehicle.heel.params)
  const lifts = calls.filter(({ name }) => name === 'translate').map(({ args }) => Math.abs(args[1] as number))
  expect(Math.max(...lifts)).toBeCloseTo(0.7, 2)
})

test('speed lines come with the speed, at their edge of the screen', () => {
  const ends = (speed: number) => {
    const { ctx, named } = recordingContext()
    paintSpeedLines(ctx, 800, 400, renderLook.vehicle.speedLines.params, speed, () => 0.5)
    return named('lineTo').map(({ args }) => args[0])
  }
  expect(ends(240)).toEqual([])
  expect(ends(241)).toEqual(Array(12).fill(780))
})

/** The places and scales of the container and the food. */
function load(key: string, carried: Partial<CarriedOrder> = {}) {
  const { ctx, calls } = recordingContext()
  drawCargo(ctx, key, VEHICLES[key] ?? { w: 30, h: 14 }, { ...order, ...carried })
  const placed = calls.flatMap(({ name, args }, i) => {
    if (name !== 'translate') return []
    const scale = calls[i + 1].name === 'scale' ? (calls[i + 1].args[0] as number) : 1
    return [[...(args as number[]), scale]]
  })
  return { placed, inks: calls.map(({ fill }) => fill) }
}

test.each([
  ['pickup', [-8, 0, 1], [-8, 0, 0.8]],
  ['cart', [-9.5, 2.5, 1], [0, 4, 0.55]],
  ['panga', [-4.4, 0, 0.75], [-4.4, 0, 0.75]],
  ['a van of the editor', [-4.4, 0, 0.75], [-4.4, 0, 0.75]],
])('%s carries its container at %j and the food at %j', (key, container, food) => {
  expect(load(key).placed).toEqual([container, food])
})

test('the gauge shows how far the order has melted, and every dish has its own look', () => {
  expect(load('scooter').inks).toContain('oklch(0.66 0.2 39)')
  expect(load('scooter', { melt: 12 }).inks).toContain('oklch(0.66 0.2 48)')
  const { cup } = cargo.cargoCup.palette
  expect(load('scooter').inks).toContain(cup)
  expect(load('scooter', { product: 'vigoron' }).inks).not.toContain(cup)
  expect(load('scooter', { product: 'constructor' }).inks).toContain(cup)
})
