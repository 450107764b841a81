import { expect, test } from 'vitest'
import { lineLength } from '../ground/lines.ts'
import { points } from './cells.ts'

const draw = (pts: string, lattice = 1, closed = false) =>
  points({ at: 'roads/cocal.tsv:7', cells: { id: 'calle-larga', pts } }, 2, lattice, closed)
const places = (line: number[]) => Array.from({ length: line.length / 2 }, (_, i) => `${line[i * 2]},${line[i * 2 + 1]}`)

test.each([
  ['~40 1000,1000 2000,1200@1250 3500,900@2850', 40, 2850],
  // The way is almost doubled by its bends.
  ['~60 1000,1000 2000,1000@1900', 60, 1900],
  // The way is a little shorter than the smoothest curve.
  ['~9 1000,1000 1500,1400 2000,1000@1290', 9, 1290],
])('a road bends through its places, with the given points and length: %s', (pts, count, length) => {
  const line = draw(pts)
  expect(line).toHaveLength(count * 2)
  expect(Math.abs(lineLength(line) - length)).toBeLessThan(length * 0.004)
  const given = pts.split(' ').slice(1)
  expect(places(line)).toEqual(expect.arrayContaining(given.map((place) => place.split('@')[0])))
  // No corner is sharper than a vehicle could follow.
  for (let i = 4; i < line.length; i += 2) {
    const [ax, ay, bx, by] = [line[i - 2] - line[i - 4], line[i - 1] - line[i - 3], line[i] - line[i - 2], line[i + 1] - line[i - 1]]
    expect(Math.abs(Math.atan2(ax * by - ay * bx, ax * bx + ay * by))).toBeLessThan(1.2)
  }
})

test('a shore bends on its lattice, and its straight edges stay as they are', () => {
  const ring = draw('0,0 2000,0 2000,1000 ~ 1400,1200 700,900 0,1000', 4, true)
  expect(places(ring).slice(0, 3)).toEqual(['0,0', '2000,0', '2000,1000'])
  expect(places(ring).at(-1)).toBe('0,1000')
  expect(ring.length / 2).toBeGreaterThan(10)
  expect(ring.every((value) => value % 4 === 0)).toBe(true)
})

test.each([
  ['~ 0,0 1000,0@900', 'roads/cocal.tsv:7: the way to 1000,0 is 1000 px long at least, not 900'],
  ['~ 0,0 100,0@400', 'roads/cocal.tsv:7: the way to 100,0 is 100 px long, not 400: give more places on it'],
])('a length that can’t be had is refused: %s', (pts, message) => {
  expect(() => draw(pts)).toThrow(message)
})
