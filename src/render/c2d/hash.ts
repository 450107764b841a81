// Numbers that look random but aren't: the same input always gives the same one, so the town looks the same on every visit.

/** A number from 0 up to, but not including, 1. */
export function hash01(x: number): number {
  const a = Math.sin(x) * 43758.5453
  return a - Math.floor(a)
}

export function pickByHash<T>(list: readonly T[] | undefined, seed: number): T | undefined {
  return list?.length ? list[Math.floor(hash01(seed) * list.length) % list.length] : undefined
}
