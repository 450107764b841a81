// Makes the tile files and the manifest from the atlas.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { Surface } from '../../src/world/enums.ts'
import { encodeTile } from '../../src/world/tileFormat.ts'
import { readJson, readTable } from './atlas.ts'
import { tileFrame } from './frame.ts'
import { readAtlas } from './read.ts'

const out = join(process.cwd(), 'src/world/tiles')

const groundClass: Record<string, number> = { water: Surface.WATER, land: Surface.LAND, mixed: Surface.LAND, '?': Surface.LAND }

const sections = [
  'meta',
  'districts',
  'landmarks',
  'customers',
  'stages',
  'bridge',
  'estuary',
  'hills',
  'attractions',
  'balneario',
  'piers',
] as const

/** Files whose bytes stay the same are left alone. */
function write(name: string, document: unknown) {
  const path = join(out, name)
  const text = JSON.stringify(document)
  try {
    if (readFileSync(path, 'utf8') === text) return
  } catch {
    // Not there yet.
  }
  writeFileSync(path, text)
}

export function buildWorld() {
  mkdirSync(out, { recursive: true })
  readAtlas()
  for (const { cells } of readTable('tiles.tsv')) {
    const { tile, ground } = cells
    const [tc, tr] = tile.split('_').map(Number)
    const frame = tileFrame(tc, tr)
    if (!(ground in groundClass))
      throw new Error(`tiles.tsv: tile ${tile} has ground "${ground}"; known: ${Object.keys(groundClass).join(', ')}`)
    write(`${tile}.json`, encodeTile(frame, { grid: new Uint8Array(frame.cols * frame.rows).fill(groundClass[ground]) }))
  }
  write('manifest.json', Object.fromEntries(sections.map((name) => [name, readJson(`manifest/${name}.json`)])))
}
