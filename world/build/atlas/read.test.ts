import { expect, test } from 'vitest'
import { number, oneOf, points } from './cells.ts'
import { documents } from './documents.ts'
import { readLot } from './lots.ts'
import { nameFaults } from './names.ts'
import { readTiles } from './regions.ts'
import { readRows } from './tables.ts'

const row = (cells: Record<string, string>) => ({ at: 'roads/cocal.tsv:7', cells })

test.each([
  ['100,200', 'world/atlas/roads/cocal.tsv:7: it has 1 of at least 2 places'],
  ['100,200 300;400', 'world/atlas/roads/cocal.tsv:7: the place "300;400" is not two whole numbers "x,y"'],
  ['100,200 90000,400', 'world/atlas/roads/cocal.tsv:7: the place "90000,400" lies outside the world (79400 × 49780 px)'],
  ['100,200 100,200', 'world/atlas/roads/cocal.tsv:7: the place "100,200" stands twice in a row'],
  ['100,200 302,400', 'world/atlas/roads/cocal.tsv:7: the place "302,400" is not on the 4-px lattice'],
])('a slip in the atlas names its file, line and reason: %s', (pts, message) => {
  expect(() => points(row({ pts }), 2, 4)).toThrow(message)
})

test('all slips of a table are told at once', () => {
  const faults: string[] = []
  const rows = ['4', 'four', '5', ''].map((n) => row({ n }))
  expect(readRows(rows, faults, (one) => number(one, 'n'))).toEqual([4, 5])
  expect(faults).toEqual([
    'world/atlas/roads/cocal.tsv:7: n is "four", not a number',
    'world/atlas/roads/cocal.tsv:7: n is "", not a number',
  ])
})

test('a misspelt word is answered with those that there are', () => {
  expect(() => oneOf(row({ cls: 'street' }), 'cls', ['service', 'residential'])).toThrow('cls is "street", not one of service, residential')
})

test.each([
  ['lm=catedrall', 'there is no landmark "catedrall"'],
  ['bus=19790,15480', 'bus is "19790,15480", not the shelter\'s box x,y,w,h'],
  ['rivers', 'the decor "rivers" is unknown'],
])('a slip in what stands on a lot is told: %s', (decor, message) => {
  const lot = { id: 'plaza', name: '', use: 'plaza', sport: '', decor, pts: '0,0 90,0 90,90 0,90' }
  expect(() => readLot(row(lot))).toThrow(message)
})

test('tiles are named one by one or as rectangles', () => {
  expect(readTiles(row({ tiles: '26_2 3_0-4_1' }))).toEqual([106, 3, 4, 43, 44])
  expect(() => readTiles(row({ tiles: '26_2 40_1' }))).toThrow('"40_1" is not a tile such as 26_2, or a rectangle such as 26_2-27_3')
})

test('what a document names is there, and stands there once', () => {
  const [customer] = documents.customers
  const [stage] = documents.stages
  expect(nameFaults(documents)).toEqual([])
  const slips = nameFaults({
    ...documents,
    customers: [...documents.customers, { ...customer, district: 'centr' }],
    stages: [{ ...stage, kiosks: ['kios_fara'] }],
    kiosks: [...documents.kiosks, { ...documents.kiosks[0], id: 'faro' }],
  })
  expect(slips).toEqual([
    'world/atlas/manifest/customers.ts: the id "c1" stands there already',
    'world/atlas/manifest/kiosks.ts: the id "faro" stands there already',
    expect.stringContaining('world/atlas/manifest/customers.ts: "c1" names the district "centr", not one of faro, carmen, '),
    expect.stringContaining('world/atlas/manifest/stages.ts: "s1" names the kiosk "kios_fara", not one of kios_faro, '),
  ])
})
