// Where a frame's time goes. Times are counted only while the page has a `__prof` record, which the benchmark puts there.

declare global {
  /** Milliseconds by section, and counts, since the record was made. */
  var __prof: Record<string, number> | undefined
}

export function count(name: string, amount: number) {
  const { __prof } = globalThis
  if (__prof) __prof[name] = (__prof[name] ?? 0) + amount
}

/** The moment at which a section begins; 0 while times aren't counted. */
export const stopwatch = () => (globalThis.__prof ? performance.now() : 0)

/** Counts the section's time and gives the moment at which the next one begins. */
export function countSince(start: number, section: string): number {
  if (!start) return 0
  const now = performance.now()
  count(section, now - start)
  return now
}
