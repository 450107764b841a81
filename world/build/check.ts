// Proves the built world with the game's own decoder. Every finding says which tile and what is wrong.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { SurfaceNames } from '../../src/world/enums.ts'
import type { Manifest } from '../../src/world/manifestTypes.ts'
import { decodeTile } from '../../src/world/tileFormat.ts'
import type { TileFile } from '../../src/world/tileTypes.ts'
import { TILE_COLS, TILE_ROWS, tileFrame } from './frame.ts'

const out = join(process.cwd(), 'src/world/tiles')

function checkTile(tc: number, tr: number, file: TileFile, samplesPerTile: number): string[] {
  const faults: string[] = []
  const frame = tileFrame(tc, tr)
  for (const [key, value] of Object.entries(frame)) {
    if (file[key as keyof typeof frame] !== value) faults.push(`${key} is ${file[key as keyof typeof frame]}, not ${value}`)
  }
  const runs = Buffer.from(file.rle, 'base64')
  let cells = 0
  for (let i = 0; i < runs.length; i += 2) cells += runs[i]
  if (cells !== frame.cols * frame.rows) faults.push(`its runs cover ${cells} cells, not ${frame.cols * frame.rows}`)
  const { grid } = decodeTile(tc, tr, file, samplesPerTile)
  const stranger = grid.find((surface) => surface >= SurfaceNames.length)
  if (stranger !== undefined) faults.push(`it holds the unknown class ${stranger}`)
  return faults.map((fault) => `tile ${tc}_${tr}: ${fault}`)
}

export function checkWorld(): string[] {
  const manifest: Manifest = JSON.parse(readFileSync(join(out, 'manifest.json'), 'utf8'))
  const faults: string[] = []
  const files = readdirSync(out).filter((name) => /^\d+_\d+\.json$/.test(name))
  if (files.length !== TILE_COLS * TILE_ROWS) faults.push(`${files.length} tile files, not ${TILE_COLS * TILE_ROWS}`)
  for (const name of files) {
    const [tc, tr] = name.replace('.json', '').split('_').map(Number)
    faults.push(...checkTile(tc, tr, JSON.parse(readFileSync(join(out, name), 'utf8')), manifest.meta.elevSamplesPerTile))
  }
  return faults
}
