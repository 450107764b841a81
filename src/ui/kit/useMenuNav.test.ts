import { expect, test } from 'vitest'
import { menuStep } from './useMenuNav.ts'

test.each([
  // Three cards in a row: up and down lead nowhere.
  [0, -1, 0, 3, 3, 0],
  [0, 1, 0, 3, 3, 1],
  [2, 1, 0, 3, 3, 2],
  [0, 0, 1, 3, 3, 0],
  [2, 0, -1, 3, 3, 2],
  // Five in rows of three: the short row ends on its last.
  [0, 0, 1, 5, 3, 3],
  [2, 0, 1, 5, 3, 4],
  [3, 0, 1, 5, 3, 3],
  [4, 0, -1, 5, 3, 1],
])('from item %i a step of %i, %i in a menu of %i by %i leads to %i', (from, dx, dy, count, cols, to) => {
  expect(menuStep(from, dx, dy, count, cols)).toBe(to)
})
