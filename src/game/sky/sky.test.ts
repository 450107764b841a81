import { beforeEach, expect, test, vi } from 'vitest'
import { state } from '../state.ts'
import { dayCycle, forceStorm, gripFactor, setDayCycle, skyBlend, stepDayCycle } from './sky.ts'
import { sunPosition } from './sun.ts'
import { setTide, stepTide, tideLevel, tideModel, tideRange, tideState } from './tide.ts'
import { currentTornado, stepTornado, tornadoForce } from './tornado.ts'

const pass = (seconds: number, dt = 1 / 20) => {
  for (let t = dt; t <= seconds + 1e-9; t += dt) {
    stepDayCycle(dt)
    stepTide(dt)
    stepTornado(dt)
  }
}

beforeEach(() => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  Object.assign(dayCycle, { storm: 0, wet: 0, severity: 0, wetSeverity: 0, days: 0 })
  Object.assign(state, { floats: [], weather: 'sunny' })
  setTide(0.5)
  stepTide(0)
})

test('a clear day goes from sun over dusk and night to dawn', () => {
  setDayCycle(true)
  dayCycle.stormIn = Number.POSITIVE_INFINITY
  const changes: [number, string][] = []
  for (let second = 1; second <= 601; second++) {
    const before = state.weather
    pass(1)
    if (state.weather !== before) changes.push([second, state.weather])
  }
  expect(changes.map(([, weather]) => weather)).toEqual(['sunset', 'night', 'sunset', 'sunny'])
  for (const [n, at] of [252, 360, 528, 600].entries()) expect(Math.abs(changes[n][0] - at)).toBeLessThanOrEqual(1)
  expect(state.floats.map(({ text }) => text)).toEqual(['Atardecer', 'Cae la noche', 'Amanece'])
})

test('a phase turns into the next over its last third', () => {
  setDayCycle(true, 240 / 600)
  expect(skyBlend()).toMatchObject({ from: 'sunny', to: 'sunset' })
  expect(skyBlend().k).toBeCloseTo(0.86, 2)
})

test('a storm of the day builds, wets the roads and clears into the phase that has come meanwhile', () => {
  setDayCycle(true, 0.4)
  dayCycle.stormIn = 0.01
  pass(0.1)
  expect(state.weather).toBe('storm')
  pass(13.9)
  expect(dayCycle.storm).toBeCloseTo(1, 1)
  expect(gripFactor()).toBeCloseTo(1 - 0.18 * (0.55 + 0.45 * 0.675))
  pass(54)
  expect(state.weather).toBe('sunset')
  pass(10)
  expect([dayCycle.storm, dayCycle.wet > 0]).toEqual([0, true])
  pass(17)
  expect(dayCycle.wet).toBe(0)
})

test('without a running day a storm lasts until the next start sets the day', () => {
  setDayCycle(false)
  forceStorm()
  pass(300, 0.05)
  expect(dayCycle.storm).toBe(1)
  setDayCycle(false)
  pass(10.1)
  expect(dayCycle.storm).toBe(0)
})

test('only a severe storm brings a tornado, which pulls inward and around itself', () => {
  forceStorm()
  pass(0.1)
  expect(currentTornado()).toBeNull()
  dayCycle.severity = 1
  pass(0.05)
  const { x, y, r } = currentTornado()!
  expect(r).toBe(180)
  const force = tornadoForce({ x: x - 90, y })!
  expect(force.ax).toBeGreaterThan(0)
  expect(force.ay).toBeGreaterThan(0)
  expect(force.spin).toBeCloseTo(0.7)
  expect(tornadoForce({ x: x - 181, y })).toBeNull()
  dayCycle.severity = 0.5
  pass(0.05)
  expect(currentTornado()).toBeNull()
})

test('the tide rises from where it was set, is named, and a storm lifts it', () => {
  setDayCycle(false)
  setTide(0.08)
  expect(tideState()).toBe('baja')
  pass(60)
  expect(tideState()).toBe('subiendo')
  pass(62.6)
  expect(tideLevel()).toBeCloseTo(1, 3)
  pass(30)
  expect([tideState(), state.tideRising]).toEqual(['alta', false])
  state.weather = 'storm'
  pass(3)
  expect(tideModel.surge).toBeCloseTo(0.18, 1)
})

test('at a quarter moon the tide is neither high nor low', () => {
  dayCycle.days = 2
  expect(tideRange()).toBeCloseTo(0.55)
})

test('the sun crosses the sky from east to west without a jump, and is down at night', () => {
  setDayCycle(true)
  let before = { ...sunPosition() }
  for (let second = 0; second < 600; second += 5) {
    dayCycle.t = second
    const sun = sunPosition()
    if (sun.alt > 0) expect(Math.hypot(sun.x, sun.y)).toBeCloseTo(1)
    expect(sun.alt >= 0 && sun.alt <= 1).toBe(true)
    if (second) expect(Math.hypot(sun.x - before.x, sun.y - before.y) + Math.abs(sun.alt - before.alt)).toBeLessThan(0.15)
    before = { ...sun }
  }
  dayCycle.t = 0.24 * 600
  expect(sunPosition().alt).toBeCloseTo(1, 2)
  // Shadows grow to five times their length while the sun sinks, and have shrunk again by midnight.
  dayCycle.t = 0.74 * 600
  const { x, y, alt } = sunPosition()
  expect([alt, Math.hypot(x, y) < 0.25]).toEqual([0, true])
})
