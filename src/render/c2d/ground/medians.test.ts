import { expect, test } from 'vitest'
import { type MedianGround, pairMedians } from './medians.ts'

const along = (...ys: number[]) => ({ pts: ys.flatMap((y, i) => [i * 50, y]), w: 10 })

test.each([
  ['side by side', along(20, 20, 20, 20, 20), 20],
  ['one end 30 px away', along(20, 20, 20, 25, 30), undefined],
  ['a gap that varies by 10 px', along(10, 12, 15, 18, 20), undefined],
  ['a line of two points', along(20, 20), undefined],
])('two medians, %s', (_, other, sep) => {
  const ground: MedianGround = { medians: [along(0, 0, 0, 0, 0), along(300, 300, 300), other] }
  const { pairs, singles } = pairMedians(ground)
  expect(singles).toHaveLength(sep ? 1 : 3)
  expect(pairs.map((pair) => [pair.sep, pair.centre])).toEqual(sep ? [[sep, along(10, 10, 10, 10, 10).pts]] : [])
})
