// Picks the species of a plant from a mix.
import type { Weights } from '../../../assets/floraTypes.ts'

const share = (weight: unknown) => Math.max(0, Number(weight) || 0)

/** Picks a species by its weight. `u` is a number from 0 to 1, and the same `u` always picks the same one. */
export function pickFromMix(rows: Weights, u: number): string {
  if (!Array.isArray(rows) || !rows.length) throw new Error('flora mix requires at least one [species, weight] row')
  let total = 0
  for (const row of rows) total += share(row[1])
  if (!(total > 0)) throw new Error('flora mix requires a positive total weight')
  let left = Math.max(0, Math.min(0.999999999, Number(u) || 0)) * total
  for (const row of rows) {
    left -= share(row[1])
    if (left <= 0) return row[0]
  }
  return rows[rows.length - 1][0]
}
