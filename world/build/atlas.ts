// Reads the atlas: plain tables with a header line, and JSON files with one record a line.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

const atlas = join(process.cwd(), 'world/atlas')

export const readJson = <T>(name: string): T => JSON.parse(readFileSync(join(atlas, name), 'utf8'))

/** The rows of a tab-separated table, each a record by column name. */
export function readTable(name: string): Record<string, string>[] {
  const [header, ...lines] = readFileSync(join(atlas, name), 'utf8').trimEnd().split('\n')
  const columns = header.split('\t')
  return lines.map((line, index) => {
    const cells = line.split('\t')
    if (cells.length > columns.length) throw new Error(`${name}:${index + 2}: ${cells.length} cells under ${columns.length} columns`)
    return Object.fromEntries(columns.map((column, i) => [column, cells[i] ?? '']))
  })
}
