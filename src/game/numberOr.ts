/** Settings from the map editor may be numbers, texts or missing. */
export function numberOr(value: unknown, fallback: number): number {
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}
