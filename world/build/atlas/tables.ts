// Reads the atlas's tables: plain text with a header line and cells separated by tabs.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const atlas = join(process.cwd(), 'world/atlas')

/** A row of a table. `cells` holds its cells by column, `at` its file and line for errors. */
export interface Row {
  cells: Record<string, string>
  at: string
}

export class AtlasError extends Error {
  constructor(at: string, reason: string) {
    super(`world/atlas/${at}: ${reason}`)
  }
}

export function readTable(name: string, columns?: readonly string[]): Row[] {
  const lines = readFileSync(join(atlas, name), 'utf8').split(/\r?\n/)
  const header = lines[0].split('\t')
  if (columns && header.join() !== columns.join()) {
    throw new AtlasError(`${name}:1`, `the columns are "${header.join(' ')}"; they should be "${columns.join(' ')}", parted by tabs`)
  }
  return lines.flatMap((line, index) => {
    if (!index || !line.trim() || line.startsWith('#')) return []
    const at = `${name}:${index + 1}`
    const cells = line.split('\t')
    if (cells.length > header.length) throw new AtlasError(at, `${cells.length} cells under ${header.length} columns`)
    return [{ at, cells: Object.fromEntries(header.map((column, i) => [column, (cells[i] ?? '').trim()])) }]
  })
}

/** The rows of one kind of table over all regions, in the order of the regions' names. */
export function readRegions(kind: string, columns: readonly string[]): Row[] {
  return readdirSync(join(atlas, kind))
    .filter((file) => file.endsWith('.tsv'))
    .sort()
    .flatMap((file) => readTable(`${kind}/${file}`, columns))
}

/** Makes a record of each row. A faulty row is left out and added to `faults`, so that one run reports all errors. */
export function readRows<T>(rows: Row[], faults: string[], make: (row: Row) => T): T[] {
  return rows.flatMap((row) => {
    try {
      return [make(row)]
    } catch (error) {
      if (!(error instanceof AtlasError)) throw error
      faults.push(error.message)
      return []
    }
  })
}
