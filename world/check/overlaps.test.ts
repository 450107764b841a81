import { expect, test } from 'vitest'
import { Surface } from '../../src/world/enums.ts'
import type { BuiltWorld } from '../build/output.ts'
import { endFaults, overlapFaults } from './overlaps.ts'

const box = (x0: number, y0: number, x1: number, y1: number) => [x0, y0, x1, y0, x1, y1, x0, y1]
const [house, corner] = [box(100, 100, 140, 140), box(130, 130, 180, 180)]
const kiosk = { id: 'soda', type: 'kiosk', product: 'copaluz', x: 120, y: 90 }

/** A tile with a 40 px wide street along its northern edge. */
function worldWith(things: {
  buildings?: object[]
  rails?: object[]
  parcels?: object[]
  landmarks?: object[]
  trees?: object[]
  mangroves?: object[]
}) {
  const { buildings = [], rails, parcels = [], landmarks = [], trees = [], mangroves = [] } = things
  const grid = new Uint8Array(500 * 500).fill(Surface.LAND).fill(Surface.ROAD, 0, 500 * 10)
  const tile = { x: 0, y: 0, cols: 500, rows: 500, grid, trees, mangroves, palms: [], lamps: [] }
  return { manifest: { parcels, landmarks }, files: [{ buildings, rails }], tiles: [tile] } as unknown as BuiltWorld
}

test.each([
  [{ buildings: [{ pts: house }, { pts: box(140, 100, 180, 140) }], trees: [{ x: 90, y: 90 }] }, []],
  [{ buildings: [{ pts: house }, { pts: corner, name: 'Salón' }] }, ['the house at 100, 100 stands in "Salón" at 130, 130']],
  [
    {
      buildings: [
        { pts: house, name: 'Casa' },
        { pts: corner, name: 'Casa' },
      ],
    },
    ['"Casa" at 100, 100 stands in "Casa" at 130, 130'],
  ],
  [{ buildings: [{ pts: box(100, 20, 140, 60) }] }, ['the house at 100, 20 stands in a carriageway (50 cells)']],
  [{ buildings: [{ pts: house }, { pts: box(100, 160, 140, 200) }], rails: [{ pts: [0, 150, 500, 150] }] }, []],
  [{ buildings: [{ pts: house }], rails: [{ pts: [0, 145, 500, 145] }] }, ['the house at 100, 100 stands on a railway']],
  [{ buildings: [{ pts: house }], parcels: [{ id: 'parque', poly: corner }] }, ['the house at 100, 100 stands on the lot "parque"']],
  [{ buildings: [{ pts: house }], landmarks: [kiosk] }, ['the stall of soda stands in the house at 100, 100']],
  [{ buildings: [{ pts: house }], mangroves: [{ x: 90, y: 120, r: 16 }] }, ['the mangrove at 90, 120 grows into the house at 100, 100']],
  [
    {
      buildings: [{ pts: house }],
      trees: [
        { x: 120, y: 120 },
        { x: 50, y: 10 },
      ],
    },
    ['the tree at 120, 120 stands on the house at 100, 100', 'the tree at 50, 10 stands in a carriageway'],
  ],
])('of %o the check says %o', (things, faults) => {
  expect([...overlapFaults(worldWith(things))]).toEqual(faults)
})

test('a street has to reach the next one, unless it is meant to end before it', () => {
  const avenue = { id: 'avenida', w: 40, pts: [0, 0, 1000, 0], at: 'roads/x.tsv:2' }
  const calle = (y: number, apart = false) => ({ id: 'calle', w: 40, pts: [500, y, 500, 600], at: 'roads/x.tsv:3', apart })
  const faults = (...roads: object[]) => [...endFaults({ atlas: { roads } } as unknown as BuiltWorld)]
  expect(faults(avenue, calle(40))).toEqual(['roads/x.tsv:3: "calle" ends at 500, 40, 20 px beside "avenida"'])
  expect([faults(avenue, calle(15)), faults(avenue, calle(80)), faults(avenue, calle(40, true))]).toEqual([[], [], []])
})
