// Measures the questions that the world is asked most often.
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { bench } from 'vitest'
import { fixtureManifest, fixtureTileIndex } from '../../test/fixtureWorld.ts'
import { createWorld } from './createWorld.ts'
import { decodeTile } from './tileFormat.ts'

const world = createWorld(fixtureManifest, fixtureTileIndex())
await world.ready(23000, 15000, 6000, 1000)

// Hull, walkers, boats, shore and woods call `surfaceAt` thousands of times a frame: keep this above 50 rounds a second.
bench('surfaceAt, a million times', () => {
  let sum = 0
  for (let i = 0; i < 1_000_000; i++) sum += world.surfaceAt(20000 + ((i * 7) % 6000), 14000 + ((i * 3) % 4000))
  if (!sum) throw new Error('the fixture world is all water')
})

const tiles = join(import.meta.dirname, 'tiles')
const sizeOf = (name: string) => statSync(join(tiles, name)).size
const largest = readdirSync(tiles)
  .filter((name) => /^\d+_\d+\.json$/.test(name))
  .reduce((a, b) => (sizeOf(b) > sizeOf(a) ? b : a))
const file = JSON.parse(readFileSync(join(tiles, largest), 'utf8'))

// One tile is decoded per frame: keep the mean under 4 ms.
bench(`decoding ${largest}, the largest tile`, () => {
  decodeTile(file.tc, file.tr, file, 25)
})
