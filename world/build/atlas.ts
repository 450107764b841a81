// Reads the atlas: plain tables with a header line, and JSON files with one record a line.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const atlas = join(process.cwd(), 'world/atlas')

/** A row of a table: its cells by column name, and where it stands, for errors. */
export interface Row {
  cells: Record<string, string>
  at: string
}

export class AtlasError extends Error {
  constructor(at: string, reason: string) {
    super(`world/atlas/${at}: ${reason}`)
  }
}

export function readJson<T>(name: string): T {
  const text = readFileSync(join(atlas, name), 'utf8')
  try {
    return JSON.parse(text)
  } catch (error) {
    const reason = (error as Error).message
    // The parser counts characters; a text that just stops has no number.
    const before = text.slice(0, Number(/position (\d+)/.exec(reason)?.[1] ?? text.length))
    throw new AtlasError(`${name}:${before.split('\n').length}`, reason)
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

/** Takes a row out of its table, and writes others at the end of another one, which is begun where it isn't there yet. */
export function replaceRow(row: Row, table: string, columns: readonly string[], rows: Row[]) {
  const [name, line] = row.at.split(':')
  const lines = readFileSync(join(atlas, name), 'utf8').split('\n')
  writeFileSync(join(atlas, name), lines.toSpliced(Number(line) - 1, 1).join('\n'))
  const path = join(atlas, table)
  const before = existsSync(path) ? readFileSync(path, 'utf8').trimEnd() : columns.join('\t')
  const written = rows.map(({ cells }) =>
    columns
      .map((column) => cells[column])
      .join('\t')
      .trimEnd(),
  )
  writeFileSync(path, `${[before, ...written].join('\n')}\n`)
}
