import { expect, test } from 'vitest'
import { recordingContext } from '../../../../test/recordingContext.ts'
import type { ScatterPart, ShapePart } from '../../../assets/partLanguage.ts'
import { groupShadowCasters } from './casters.ts'
import { scatterLayout } from './layout.ts'
import { evalOn, type PaintOptions, plainPx } from './options.ts'
import { paintParts } from './paintParts.ts'

const dot: ShapePart = { shape: 'rect', x: 0, y: 0, w: 1, h: 1, fill: '#fff' }

function drawn(parts: readonly ShapePart[], options: Partial<PaintOptions> = {}) {
  const recording = recordingContext()
  paintParts(recording.ctx, parts, { X: plainPx, Y: plainPx, ...options })
  recording.finish()
  return recording
}

/** The places of the filled boxes on the canvas. */
const boxes = (parts: readonly ShapePart[], options?: Partial<PaintOptions>) =>
  drawn(parts, options)
    .named('fillRect')
    .map(({ args, transform: [a, b, c, d, e, f] }) => {
      const [x, y] = args as number[]
      return [a * x + c * y + e, b * x + d * y + f].map((value) => Math.round(value * 100) / 100 + 0)
    })

test.each([
  [[-1, 4], 20, -16],
  [{ k: 0.32, px: -1.28, min: 3 }, 5, 3],
  [7, 99, 7],
  [undefined, 20, 0],
  ['', 20, 0],
])('%j on a half extent of %d is %d', (coord, half, px) => {
  expect(evalOn(coord, half)).toBe(px)
})

test.each<[string, object, number[]]>([
  ['spread over the length', {}, [16.67, 50, 83.33]],
  ['at the pitch', { spread: false }, [0, 30, 60]],
  ['from the start', { anchor: 'start' }, [0, 33.33, 66.67]],
  ['at most two', { max: 2 }, [25, 75]],
])('copies fit along a length: %s', (_, fields, expected) => {
  const fit = { shape: 'fit', length: 100, pitch: 30, parts: [dot], ...fields } as ShapePart
  expect(boxes([fit]).map(([x]) => x)).toEqual(expected)
})

test('a group gives its children a frame of their own, turned about its point', () => {
  const corner: ShapePart = { ...dot, x: [1, 0], y: [0, 0] }
  const host = { X: (value: unknown) => evalOn(value, 40), Y: (value: unknown) => evalOn(value, 10) }
  const group = (fields: object) => ({ shape: 'group', x: 5, y: 2, hw: [0.5, 0], parts: [corner], ...fields }) as ShapePart
  expect(boxes([group({})], host)).toEqual([[25, 2]])
  expect(boxes([group({ rotate: 0.25 })], host)).toEqual([[5, 22]])
  expect(boxes([group({ scale: 2 })], host)).toEqual([[45, 2]])
})

test('parts come and go with variables, and copies know their number', () => {
  const parts: ShapePart[] = [
    { ...dot, x: 1, when: '$missing' },
    { ...dot, x: 2, unless: '$missing' },
    { ...dot, x: 3, when: { op: 'gt', args: [{ ref: 'size' }, 3] } },
    { shape: 'repeat', n: 3, dx: 10, parts: [{ ...dot, y: '$i', fill: ['red', 'blue'] }] },
  ]
  expect(boxes(parts, { vars: { size: 4 } })).toEqual([
    [2, 0],
    [3, 0],
    [0, 0],
    [10, 1],
    [20, 2],
  ])
  expect(
    drawn([parts[3]])
      .named('fillRect')
      .map(({ fill }) => fill),
  ).toEqual(['red', 'blue', 'red'])
})

test('channels turn about the host’s origin', () => {
  expect(boxes([{ ...dot, x: 10, spin: 0.5, phase: 0.25 }], { t: 2 })).toEqual([[0, 10]])
  expect(boxes([{ ...dot, x: 10, bob: { speed: 1, amp: 3 } }], { t: 0.25 })).toEqual([[10, 3]])
})

test('a stroke without a fill is only stroked, a shape outside the vocabulary draws nothing, and the pen is put back', () => {
  const triangle = {
    shape: 'poly',
    pts: [
      [0, 0],
      [4, 0],
      [4, 4],
    ],
    stroke: '#111',
    width: 1,
  } as const
  const outline = drawn([triangle, { shape: 'constructor' } as unknown as ShapePart])
  expect([outline.named('fill').length, outline.named('stroke').length]).toEqual([0, 1])
  const { ctx } = drawn([
    {
      shape: 'stroke',
      pts: [
        [0, 0],
        [9, 0],
      ],
      stroke: '#111',
      width: 2,
      cap: 'round',
      join: 'round',
      dash: [2, 1],
    },
  ])
  expect([ctx.lineCap, ctx.lineJoin]).toEqual(['butt', 'miter'])
})

test('placements that would stand in the clearing move to its edge, and keep their number when others drop out', () => {
  const part: ScatterPart = { shape: 'scatter', layout: 'box', n: 40, width: 30, height: 30, clear: 14, boundX: 12, parts: [] }
  const kept: number[] = []
  scatterLayout(part, {}, (i, { dx, dy }) => {
    kept.push(i)
    expect(Math.hypot(dx, dy)).toBeGreaterThan(13.999)
    expect(Math.abs(dx)).toBeLessThanOrEqual(12)
  })
  expect(kept.length).toBeGreaterThan(5)
  expect(kept.at(-1)).toBeGreaterThan(kept.length)
})

test('a picture that has not loaded is a box that hangs from its foot', () => {
  const { named } = drawn([{ shape: 'sprite', src: 'casa_prueba', x: 20, y: 50 }], { pxPerM: 2.5 })
  expect(named('fillRect').map(({ args, fill }) => [args, fill])).toEqual([[[12, 26, 16, 24], '#c9bda8']])
})

const group = (heightM: number | undefined, parts: ShapePart[], castsShadow?: boolean): ShapePart => ({
  shape: 'group',
  heightM,
  castsShadow,
  parts,
})

test('shadows come first, height by height, in one ink', () => {
  const wall = { ...dot, x: 1, heightM: 8, castsShadow: true }
  const tower = group(14, [{ ...dot, x: 3 }, group(undefined, [{ ...dot, x: 4 }])], true)
  const wing = group(undefined, [
    { ...dot, x: 2, heightM: 8, castsShadow: true },
    { ...dot, x: 9 },
  ])
  const flat = { ...dot, x: 7, castsShadow: true }
  const parts = [wall, wing, tower, flat]
  expect([...groupShadowCasters(parts)].map(([height, set]) => [height, set.size])).toEqual([
    [8, 3],
    [14, 1],
  ])

  const recording = drawn(parts, { shadow: (height) => ({ dx: height * 10, dy: 0, alpha: 0.5 }), shadowInk: 'ink' })
  const calls = recording.named('fillRect').map(({ args, fill, alpha }) => [args[0], fill, alpha])
  expect(calls.slice(0, 4)).toEqual([
    [81, 'ink', 0.5],
    [82, 'ink', 0.5],
    [143, 'ink', 0.5],
    [144, 'ink', 0.5],
  ])
  expect(calls.slice(4).map(([x]) => x)).toEqual([1, 2, 9, 3, 4, 7])
})

test('a part that stands in two places casts in each by the rules of that place', () => {
  const post = { ...dot, x: 1, heightM: 8 }
  const wing = group(undefined, [post, { ...dot, x: 2 }])
  const parts = [{ ...wing, castsShadow: true, heightM: 8 }, group(undefined, [{ ...post, castsShadow: true }, post]), wing]
  const shadows = drawn(parts, { shadow: () => ({ dx: 100, dy: 0 }), shadowInk: 'ink' })
    .named('fillRect')
    .filter(({ fill }) => fill === 'ink')
  expect(shadows.map(({ args }) => args[0])).toEqual([101, 102, 101])
})
