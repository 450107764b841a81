// The built files: written only where their bytes change, read back with the game's own decoder.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Manifest } from '../../src/world/manifestTypes.ts'
import { decodeTile } from '../../src/world/tileFormat.ts'
import type { TileFile, TileRecord } from '../../src/world/tileTypes.ts'

export const out = join(process.cwd(), 'src/world/tiles')

export function writeBuilt(name: string, document: unknown): boolean {
  mkdirSync(out, { recursive: true })
  const path = join(out, name)
  const text = JSON.stringify(document)
  try {
    if (readFileSync(path, 'utf8') === text) return false
  } catch {
    // Not there yet.
  }
  writeFileSync(path, text)
  return true
}

export const readBuiltManifest = (): Manifest => JSON.parse(readFileSync(join(out, 'manifest.json'), 'utf8'))
export const readBuiltFile = (tc: number, tr: number): TileFile => JSON.parse(readFileSync(join(out, `${tc}_${tr}.json`), 'utf8'))
export const readBuiltTile = (tc: number, tr: number): TileRecord => decodeTile(tc, tr, readBuiltFile(tc, tr))
