import { expect, test } from 'vitest'
import { fixtureManifest } from '../../test/fixtureWorld.ts'
import { layBlock } from './blocks.ts'
import { layLot, layYard } from './lots.ts'
import { decodeManifest, encodeManifest } from './manifestFormat.ts'
import type { Manifest } from './manifestTypes.ts'

const square = [79_400, 49_700, 79_600, 49_700, 79_600, 49_780, 79_400, 49_780]

test('the stored manifest gives every record back whole, the yards before the lots that are drawn over them', () => {
  const pitch = { id: 'osm_pitch_77', name: 'Cancha', use: 'stadium', sport: 'soccer' }
  const manifest: Manifest = {
    ...fixtureManifest,
    // The longest steps from corner to corner, and the values at which a number gets another digit.
    beaches: [[0, 0, 79_400, 0, 79_400, 49_780, 0, 49_780], square],
    waters: [[0, 0, 104, 100, 208, 204, -104, -104, 3328, 3640, 0, 7284]],
    landPolys: [],
    parcels: [
      layYard('grass', [79_420, 49_700, 79_600, 49_780], square),
      layYard('patio', [220, 320, 300, 400], [204, 300, 300, 300, 320, 420, 200, 400]),
      layLot({ id: 'plaza', name: 'Plaza', use: 'plaza', whole: true, poly: square, cx: 79_511, cy: 49_733 }),
      layLot({ ...pitch, poly: [1001, 1003, 1101, 1023, 1091, 1073, 991, 1053] }),
    ],
    cuadras: [layBlock(0, [400, 40, 480, 40, 480, 120, 400, 120], undefined, 4), layBlock(1, square, 'seco', 4)],
  }
  expect(JSON.parse(JSON.stringify(decodeManifest(JSON.parse(JSON.stringify(encodeManifest(manifest))))))).toEqual(manifest)
  expect(manifest.parcels?.[3]).toMatchObject({ osmId: 77, ang: 0.1974, hw: 51, hh: 25.5, x0: 991, y1: 1073, cx: 1046, cy: 1038 })
  expect(() => encodeManifest({ ...manifest, waters: [[0, 0, 8, 2, 8, 8]] })).toThrow('2 is no multiple of 4')
})
