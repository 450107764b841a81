import { beforeEach, expect, test, vi } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../../../test/fixtureWorld.ts'
import { type RecordingContext, recordingContext } from '../../../../test/recordingContext.ts'
import type { FairRide } from '../../../assets/fairTypes.ts'
import { feriaCatalog } from '../../../assets/feriaCatalog.ts'
import { state } from '../../../game/state.ts'
import { createWorld } from '../../../world/createWorld.ts'
import { setWorld } from '../../../world/current.ts'
import type { Attraction } from '../../../world/manifestTypes.ts'
import { drawing } from '../drawing.ts'
import { computeView } from '../view.ts'
import { drawAttraction, drawAttractions, drawFairLights, drawRide } from './fair.ts'
import { SHAPES } from './shapes.ts'

let recording: RecordingContext

beforeEach(() => {
  recording = recordingContext()
  drawing.currentContext = recording.ctx
})

/** The rotation with which a call was drawn, in radians. */
const turn = ({ transform: [a, b] }: { transform: number[] }) => Math.atan2(b, a)
const place = { x: 20624, y: 16022 }
const everywhere = { x0: 0, y0: 0, x1: 40000, y1: 40000 }

function fairWith(...attractions: Omit<Attraction, 'id' | 'name'>[]) {
  setWorld(createWorld({ ...fixtureManifest, attractions: attractions.map((one) => ({ id: '', name: '', ...one })) }, fixtureTileIndex()))
}

test('every attraction is drawn, and leaves the canvas as it was', () => {
  for (const [kind, ride] of Object.entries<FairRide>(feriaCatalog)) {
    for (const food of [undefined, ...Object.keys(ride.foods ?? {})]) drawAttraction(recording.ctx, kind, 20, 7, 1, { food })
  }
  expect(recording.named('fill').length).toBeGreaterThan(200)
  recording.finish()
})

test('the wheel takes 50 s for a turn, and its gondolas hang level', () => {
  fairWith({ kind: 'rueda', ...place, r: 22 })
  const [, rim, , , cabins] = feriaCatalog.rueda.parts
  const rimAt = (t: number) => {
    recording.clear()
    drawAttractions(everywhere, t)
    const gondolas = recording.calls.filter(({ name, fill }) => name === 'fill' && fill === cabins.palette?.[0])
    expect(gondolas).toHaveLength(2)
    for (const gondola of gondolas) expect(turn(gondola)).toBeCloseTo(0)
    return turn(recording.calls.find(({ name, stroke }) => name === 'stroke' && stroke === rim.stroke)!)
  }
  expect(rimAt(0)).toBeCloseTo(0.7966, 4)
  expect(rimAt(12.5) - rimAt(0)).toBeCloseTo(Math.PI / 2)
  expect(rimAt(50)).toBeCloseTo(rimAt(0))
})

test.each([
  [{ ang: 1.4114 }, 1.4114 - Math.PI / 2],
  [{ ang: 0 }, 0],
  [{}, 0],
])('a stage with %o faces where it should', (given, turned) => {
  fairWith({ kind: 'dj', ...place, ...given })
  drawAttractions(everywhere, 0)
  expect(turn(recording.calls.find(({ fill }) => fill === feriaCatalog.dj.parts[1].fill)!)).toBeCloseTo(turned)
})

test('what the fair does not know is left out, and the rest is drawn', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  fairWith({ kind: 'carpa', ...place }, { kind: 'constructor', ...place })
  drawAttractions(everywhere, 0)
  expect(recording.calls.filter(({ name }) => name === 'fill')).toEqual([])

  const parts = [{ shape: 'carpa' }, { shape: 'disc', fill: '#123456' }] as unknown as FairRide['parts']
  for (let frame = 0; frame < 2; frame++) drawRide(recording.ctx, { name: '', parts }, 'circo', { R: 20, t: 0, seed: 0, turned: 0 })
  expect(recording.calls.filter(({ name, fill }) => name === 'fill' && fill === '#123456')).toHaveLength(2)
  expect(warn.mock.calls).toEqual([['[feria] no drawer for shape "carpa" (kind circo)']])
  warn.mockRestore()
})

test('bulbs run clockwise around a stall, from its upper left corner', () => {
  SHAPES.bulbs(recording.ctx, { shape: 'bulbs', n: 6, rect: { w: 2, h: 1 } }, { R: 20, t: 0, seed: 0, turned: 0 })
  expect(recording.named('arc').map(({ args: [x, y] }) => [x, y])).toEqual([
    [-20, -10],
    [0, -10],
    [20, -10],
    [20, 10],
    [0, 10],
    [-20, 10],
  ])
})

test('by night a ride shows its sign and its bulbs over the darkness, and only there', () => {
  fairWith({ kind: 'tagada', ...place, r: 20 })
  Object.assign(state, { weather: 'night', cam: { ...place, shake: 0, zoom: 2, vw: 800, vh: 450 } })
  const drawn = (draw: () => void) => {
    recording.clear()
    draw()
    return ['TAGADA', feriaCatalog.tagada.parts[0].rim].map((mark) =>
      recording.calls.some(({ args, name, stroke }) => args[0] === mark || (name === 'stroke' && stroke === mark)),
    )
  }
  expect(drawn(() => drawAttractions(everywhere, 0))).toEqual([false, true])
  expect(drawn(() => drawFairLights(computeView(), 0))).toEqual([true, false])
  state.weather = 'sunny'
  expect(drawn(() => drawAttractions(everywhere, 0))).toEqual([true, true])
  recording.finish()
})

test('a sign from the food tells what the stall sells', () => {
  const { foods } = feriaCatalog.chinamo
  const sign = { shape: 'sign', fromFood: true } as const
  SHAPES.sign(recording.ctx, sign, { R: 14, t: 0, seed: 0, turned: 0 })
  SHAPES.sign(recording.ctx, sign, { R: 14, t: 0, seed: 0, turned: 0, food: foods.churro })
  expect(recording.named('fillText').map(({ args, fill }) => [args[0], fill])).toEqual([['CHURROS RELLENOS', '#ffd400']])
})
