import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { installCanvasTypes, type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import { overlayTheme } from '../../../assets/overlayTheme.ts'
import { state } from '../../../game/state.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld, world } from '../../../world/current.ts'
import { drawing } from '../drawing.ts'
import { computeView } from '../view.ts'
import { drawFlood } from './flood.ts'
import { paintGullBlind } from './glass.ts'
import { drawRain, drawRainSplashes } from './rain.ts'
import { drawRoadSplashes } from './roadSplashes.ts'

let recording: RecordingContext

beforeAll(installCanvasTypes)
beforeEach(() => {
  recording = recordingContext()
  drawing.currentContext = recording.ctx
  state.weatherIntensity = 1
})

test('the heavier the rain the more streaks fall, longer and clearer, and the street still shows through', () => {
  const rainOf = (zone: number, rain: number) => {
    recording.clear()
    state.weatherIntensity = zone
    drawRain(1600, 900, 5, rain)
    const [from, to] = recording.calls.filter(({ name }) => /To$/.test(name)).map(({ args }) => args as number[])
    return [recording.named('moveTo').length, to[1] - from[1], recording.named('stroke')[0].alpha]
  }
  const [drizzle, rain, downpour] = [rainOf(0, 0.5), rainOf(1, 1), rainOf(2, 1)]
  for (const n of [0, 1, 2]) expect([drizzle[n] < rain[n], rain[n] < downpour[n]]).toEqual([true, true])
  expect(downpour[2]).toBeLessThan(0.5)
  recording.clear()
  drawRainSplashes(1600, 900, 5, 1)
  expect(recording.named('ellipse').length).toBeGreaterThan(20)
})

test('while a storm builds up, after an hour of play, no streak leaps', () => {
  const size = 5000
  const streaksAt = (frame: number) => {
    recording.clear()
    drawRain(size, size, 3600 + frame / 60, frame / 60 / 14)
    return recording.named('moveTo').map(({ args }) => args as number[])
  }
  streaksAt(0)
  let before = streaksAt(1)
  for (let frame = 2; frame < 14 * 60; frame += 1) {
    const now = streaksAt(frame)
    const way = before.map(([x, y], i) => Math.hypot((x - now[i][0] + size) % size, (now[i][1] - y + size) % size))
    expect(Math.max(...way)).toBeLessThan(45)
    before = now
  }
})

test('gulls across the screen leave in a second', () => {
  const gulls = (remaining: number) => {
    recording.clear()
    paintGullBlind(recording.ctx, 800, 450, 0, overlayTheme.weather.gullBlind, remaining)
    return recording.named('stroke').length
  }
  expect([2, 0.7, 0.1, 0].map(gulls)).toEqual([26, 22, 15, 0])
})

test('drops burst on the street around the player, each where it began', async () => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.ready(20500, 15000)
  const view = { x0: 20000, y0: 14700, x1: 21000, y1: 15300 }
  const splashesAt = (t: number) => {
    recording.clear()
    drawRoadSplashes(view, t, 1)
    return recording.named('ellipse').map(({ args: [x, y] }) => `${x} ${y}`)
  }
  Object.assign(state.p, { x: 20500, y: 15000 })
  const before = splashesAt(10)
  expect(before.length).toBeGreaterThan(5)
  expect(before.every((place) => Math.abs(Number(place.split(' ')[1]) - 15000) <= 22)).toBe(true)
  state.p.x += 4
  const now = new Set(splashesAt(10 + 1 / 60))
  expect(before.filter((place) => now.has(place)).length).toBeGreaterThan(before.length * 0.8)
})

test.each([
  ['a drizzle', 0.55, 0.55, 1, 20500, 15000, undefined],
  ['a downpour on ground that is still dry', 1, 1, 0, 20500, 15000, undefined],
  ['a downpour', 1, 1, 1, 20500, 15000, 1],
  ['the height of a lesser storm', 0.775, 0.775, 1, 20500, 15000, 0.5],
  ['a downpour beside the street', 1, 1, 1, 20500, 14500, undefined],
  ['a storm that eases', 0.775, 1, 0.5, 20500, 15000, 0.25],
])('%s floods the street or not', async (_, rain, severity, wetness, x, y, depth) => {
  setWorld(createWorld(fixtureManifest, fixtureTileIndex()))
  await world.ready(x, y)
  state.cam = { x, y, shake: 0, zoom: 2, vw: 400, vh: 200 }
  // This call without rain clears the last storm's water.
  drawFlood(computeView(), 0, 0, 1)
  for (let frame = 0; frame < 12; frame++) drawFlood(computeView(), rain, severity, wetness)
  recording.finish()
  const depths = recording.named('drawImage').map(({ alpha, args: [picture] }) => {
    const painted = (picture as { recording: RecordingContext }).recording.calls
    const [, thinned = 1] = /,([\d.]+)\)$/.exec(String(painted.find(({ composite }) => composite === 'destination-in')?.fill)) ?? []
    return Math.round(100 * alpha * Number(thinned)) / 100
  })
  expect([...new Set(depths)]).toEqual(depth === undefined ? [] : [depth])
})
