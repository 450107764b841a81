import { expect, test } from 'vitest'
import { fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { bucketNumber, decodeClassGrid, decodeElevation, decodeTile, encodeClassGrid, encodeElevation, encodeTile } from './tileFormat.ts'

const frame = { tc: 3, tr: 4, x: 6000, y: 8000, cols: 500, rows: 500 }
const sea = new Uint8Array(250_000)

test('open sea is written in 980 full runs and a rest', () => {
  const rle = encodeClassGrid(sea)
  expect(rle).toHaveLength(2616)
  expect(rle.startsWith('/wD/AP8A')).toBe(true)
  const cells = decodeClassGrid(rle, 250_000)
  expect(cells.length).toBe(250_000)
  // A search, since `toEqual` takes seconds for so many cells.
  expect(cells.findIndex((cell) => cell !== 0)).toBe(-1)
})

test.each([
  ['a short text leaves the rest water', [2, 3], 4, [3, 3, 0, 0]],
  ['a long text stops at the end', [2, 3, 255, 1], 4, [3, 3, 1, 1]],
  ['a last odd byte is ignored', [1, 3, 9], 3, [3, 0, 0]],
])('%s', (_, bytes, cells, grid) => {
  expect([...decodeClassGrid(btoa(String.fromCharCode(...bytes)), cells)]).toEqual(grid)
})

test('heights keep their 16 bits', () => {
  const z = Uint16Array.from({ length: 625 }, (_, i) => (i < 300 ? 20 : i * 6))
  expect(decodeElevation(encodeElevation(z), 625)).toEqual(z)
  expect([...decodeElevation('EhQA', 20)]).toEqual([...Array(18).fill(20), 0, 0])
})

test('a tile comes back as it was written, with its roads measured and its buildings bucketed', () => {
  const file = encodeTile(frame, {
    grid: sea,
    layers: {
      roads: [{ cls: 'residential', w: 41, pts: [0, 0, 30, 40], gravel: 1 }],
      buildings: [{ pts: [100, 50, 140, 50, 140, 70, 100, 70], color: '#ffffff', roof: '#000000', wnd: 1, name: 'Soda', ghost: 1 }],
      trees: [],
    },
  })
  expect(Object.keys(file)).toEqual(['tc', 'tr', 'x', 'y', 'cols', 'rows', 'rle', 'roads', 'buildings'])

  const tile = decodeTile(3, 4, file, 25)
  expect(tile).toMatchObject({ z: null, zCols: 0, trees: [], lamps: [] })
  expect(tile.roads[0]).toMatchObject({ cum: [0, 50], len: 50, aabb: { x0: 0, y0: 0, x1: 30, y1: 40 }, gravel: 1, barro: 0, elev: 0 })
  expect(tile.buildings[0]).toEqual({
    pts: file.buildings![0].pts,
    aabb: { x0: 100, y0: 50, x1: 140, y1: 70 },
    color: '#ffffff',
    roof: '#000000',
    wnd: 1,
    ghost: 1,
  })
  expect([...tile.bhash.keys()]).toEqual([bucketNumber(64, 0), bucketNumber(64, 64), bucketNumber(128, 0), bucketNumber(128, 64)])
})

test('a lattice that disagrees with the manifest is refused', async () => {
  const hill = await fixtureTileIndex().load(12, 7)
  expect(decodeTile(12, 7, hill, 25).z).toHaveLength(625)
  expect(() => decodeTile(12, 7, { ...hill, zCols: 24 }, 25)).toThrow('inconsistent elevation lattice: 25 vs 24')
})
