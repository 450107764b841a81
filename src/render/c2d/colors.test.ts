import { expect, test } from 'vitest'
import { lerpColor, parseHex, toRgba } from './colors.ts'
import { hash01 } from './hash.ts'

test.each([
  ['#000000', '#ffffff', 0.5, '#808080'],
  ['#ff0000', 'rgba(0,0,255,0.5)', 0.5, 'rgba(128,0,128,0.750)'],
  ['#FFF', '#FFF', 0.3, '#FFF'],
])('%s and %s mixed at %d give %s', (a, b, t, mixed) => expect(lerpColor(a, b, t)).toBe(mixed))

test('colours are read and written', () => {
  expect(parseHex('#fff')).toEqual([255, 255, 255])
  expect(parseHex('#102a44')).toEqual([16, 42, 68])
  expect(toRgba([255, 224, 125], 2)).toBe('rgba(255,224,125,1)')
  expect(toRgba('214,232,255', Number.NaN)).toBe('rgba(214,232,255,0)')
})

test('the hash stays in its range', () => {
  expect(hash01(0)).toBe(0)
  expect(hash01(1)).toBeCloseTo(0.5462073519, 9)
  expect(hash01(-1)).toBeCloseTo(0.453792648, 9)
})
