import { expect, test } from 'vitest'
import { nextBox } from './useMenuNav.ts'

const box = (left: number, top: number, width: number, height: number) => ({ left, top, right: left + width, bottom: top + height })
const menu = {
  back: box(20, 10, 100, 40),
  cart: box(800, 10, 60, 40),
  bike: box(100, 100, 100, 40),
  scooter: box(210, 100, 100, 40),
  go: box(100, 150, 210, 50),
  red: box(400, 120, 46, 46),
  blue: box(458, 120, 46, 46),
}
type Name = keyof typeof menu
const names = Object.keys(menu) as Name[]

test.each<[Name, right?: Name, left?: Name, down?: Name, up?: Name]>([
  ['bike', 'scooter', undefined, 'go', 'back'],
  ['scooter', 'red', 'bike', 'go', 'back'],
  ['go', 'red', undefined, undefined, 'bike'],
  ['red', 'blue', 'scooter', undefined, 'back'],
  // Boxes far above aren't reached by steps to the side.
  ['blue', undefined, 'red', undefined, 'cart'],
])('from %s the arrows lead on as the eye does', (from, ...wanted) => {
  const steps = [[1, 0], [-1, 0], [0, 1], [0, -1]] as const // biome-ignore format: a row of four
  expect(steps.map((step) => names[nextBox(menu[from], Object.values(menu), step)])).toEqual(wanted)
})

test("from a carousel's arrow the step to the side leads across its card, not up to the tabs", () => {
  const across = [box(387, 203, 58, 128), box(512, 89, 100, 32), box(831, 203, 58, 128)]
  expect(nextBox(across[0], across, [1, 0])).toBe(2)
})
