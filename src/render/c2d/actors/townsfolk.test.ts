import { beforeEach, expect, test } from 'vitest'
import { type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import type { Pedestrian, SeaBoat } from '../../../game/figures.ts'
import { setDayCycle } from '../../../game/sky/sky.ts'
import { state } from '../../../game/state.ts'
import { newPerson } from '../../../game/town/person.ts'
import { drawing } from '../drawing.ts'
import { drawBoat } from './boats.ts'
import { drawGullFlock } from './gulls.ts'
import { drawPedestrian } from './people.ts'
import { drawCar } from './traffic.ts'
import { drawTrain } from './trains.ts'

let recording: RecordingContext

beforeEach(() => {
  state.weather = 'sunny'
  state.cam.rot = 0
  recording = recordingContext()
  drawing.currentContext = recording.ctx
})

const somebody = (more: Partial<Omit<Pedestrian, 'moves' | 'where'>>) =>
  newPerson('stroll', [], { x: 0, y: 0, ang: 0, hue: 28, ph: 0, ...more })
const car = (more: object) => ({ x: 0, y: 0, ang: 0, color: '#9bc4d4', w: 34, h: 12, kind: 'car', ...more })
const inks = () => recording.calls.filter(({ name }) => name.startsWith('fill')).map(({ fill }) => fill)

const wears = (more: Parameters<typeof somebody>[0]) => {
  recording.clear()
  drawPedestrian(somebody(more))
  recording.finish()
  return inks()
}

test.each([
  ['of a kind that is gone', { kind: 'constructor' }],
  ["whom the map editor wants to look like nobody's drawing", { drawStyle: 'toString' }],
])('somebody %s looks like any walker', (_, more) => {
  expect(wears(more)).toEqual(wears({}))
})

test("a bather is no walker, and a vendor of the map editor wears that one's colour", () => {
  expect(wears({ kind: 'playero' })).not.toEqual(wears({}))
  expect(wears({ drawStyle: 'vendor', color: '#123456' })).toContain('#123456')
})

test('on a turned map people stand upright, and a fisher still faces the water', () => {
  /** The place on the screen where the fishing line meets the water. */
  const bait = (rot: number) => {
    state.cam.rot = rot
    recording.clear()
    recording.ctx.setTransform(Math.cos(rot), Math.sin(rot), -Math.sin(rot), Math.cos(rot), 0, 0)
    drawPedestrian(somebody({ kind: 'muellero', nx: 0, ny: 1 }))
    const { args, transform } = recording.named('ellipse').find(({ args }) => args[3] === 1.3)!
    expect(transform[0]).toBeCloseTo(1)
    return (args as number[]).slice(0, 2).map(Math.round)
  }
  expect([bait(0), bait(Math.PI / 2)]).toEqual([
    [0, 23],
    [-19, 4],
  ])
})

test('a bus has five pairs of windows, and whatever the map editor sends is at least a car', () => {
  drawCar(car({ kind: 'bus' }))
  const windows = recording.named('fillRect').filter(({ fill }) => fill === 'rgba(255,255,255,0.7)')
  expect(windows).toHaveLength(10)
  expect((windows[2].args[0] as number) - (windows[0].args[0] as number)).toBeCloseTo(4.42)
  recording.clear()
  drawCar(car({ kind: 'toString' }))
  recording.finish()
  expect(inks()).toContain('#9bc4d4')
})

test('shadows fall away from the sun whichever way a car drives', () => {
  const shadow = (ang: number) => {
    recording.clear()
    drawCar(car({ ang }))
    const { args, transform } = recording.named('fillRect').find(({ fill }) => fill === 'rgba(0,0,0,0.3)')!
    const [x, y, w, h] = args as number[]
    const [a, b, c, d] = transform
    return [a * (x + w / 2) + c * (y + h / 2), b * (x + w / 2) + d * (y + h / 2)].map(Math.round)
  }
  expect([0, 2, Math.PI, -1].map(shadow)).toEqual(Array(4).fill([3, 3]))
  setDayCycle(true)
  expect([0, 2].map(shadow)).toEqual(Array(2).fill([-3, 3]))
  setDayCycle(false)
})

test('cars and boats have lights at night, and boats shine ahead', () => {
  const beams = () => {
    recording.clear()
    drawCar(car({}))
    drawBoat({ x: 0, y: 0, vx: -12, kind: 'junk' as SeaBoat['kind'], wake: 0 })
    recording.finish()
    return recording.named('createLinearGradient').map(({ transform }) => transform[0])
  }
  expect(beams()).toEqual([])
  state.weather = 'night'
  expect(beams()).toEqual([1, -1])
})

test('a train is drawn from its end to its engine, with the smoke last', () => {
  drawTrain({ cars: [100, 60, 20].map((x) => ({ x, y: 0, ang: 0 })) } as Parameters<typeof drawTrain>[0])
  expect(recording.named('translate').map(({ args }) => args[0])).toEqual([20, 60, 100, 100])
})

test.each([
  ['', 0, [110, 96]],
  [' on a turned map', Math.PI / 2, [101, 105]],
])('a gull in flight rises up the screen, and its shadow falls on no other%s', (_, rot, flying) => {
  state.cam.rot = rot
  const birds = [0, 1].map((lift) => ({ dx: 10, dy: 5, ph: 0, lift }))
  drawGullFlock({ x: 100, y: 100, vx: 0, vy: 0, r: 54, spooked: 0, birds })
  expect(recording.named('translate').map(({ args }) => args.map((px) => Math.round(px as number)))).toEqual([flying, [110, 105]])
})
