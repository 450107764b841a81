import { expect, test } from 'vitest'
import { recordingContext } from '../../../test/recordingContext.ts'
import { dayCycle, setDayCycle } from '../../game/sky/sky.ts'
import { drawAreaLabel } from './labels.ts'
import { blendWeatherPalette, buildingColors, materials } from './palettes.ts'

test('dusk is mixed in steps, and the same step is the same record', () => {
  setDayCycle(true, 0.1)
  expect(blendWeatherPalette()).toBe(materials.weather.sunny)
  const seen = new Set(
    Array.from({ length: 1000 }, (_, i) => {
      setDayCycle(true, i / 1000)
      return blendWeatherPalette()
    }),
  )
  expect(seen.size).toBeGreaterThan(60)
  expect(seen.size).toBeLessThanOrEqual(4 * 65)
  setDayCycle(true, 0.1234)
  expect(seen).toContain(blendWeatherPalette())
  setDayCycle(false)
})

test('a storm that comes up at dusk covers the sky as it is', () => {
  setDayCycle(true, 0.37)
  const dusk = blendWeatherPalette()
  dayCycle.storm = 0.001
  expect(blendWeatherPalette()).toEqual(dusk)
  dayCycle.storm = 1
  expect(blendWeatherPalette()).toMatchObject({ waterTop: materials.weather.storm.waterTop, land: materials.weather.storm.land })
  dayCycle.storm = 0
  setDayCycle(false)
})

test('a house takes the colours of its trade, always the same ones', () => {
  const pts = [100, 100, 140, 100, 140, 130]
  const garage = buildingColors({ cat: 'shop=car_repair', pts })
  expect(garage).toEqual({ color: expect.stringMatching(/^#/), roof: expect.stringMatching(/^#/), wnd: 0 })
  expect(buildingColors({ cat: 'amenity=restaurant', pts })).not.toEqual(garage)
  expect(buildingColors({ cat: 'shop=car_repair', pts })).toEqual(garage)
  expect(buildingColors({ cat: 'building=yes', pts })).toBeUndefined()
})

test.each([
  ['Parque Victoria', ['Parque Victoria']],
  ['Plaza Central Norte', ['Plaza Central', 'Norte']],
  ['Polideportivoooooooo', ['Polideportivoooooooo']],
])('the name of an area, "%s", is written in lines', (name, lines) => {
  const { ctx, named, finish } = recordingContext()
  drawAreaLabel(ctx, 0, 0, 100, 60, name, '#fff', '#000')
  expect(named('fillText').map(({ args }) => args[0])).toEqual(lines)
  finish()
})
