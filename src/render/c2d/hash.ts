// The town's variety: the same number always gives the same "chance", so the world looks alike on every visit.

/** From 0 up to, not including, 1. */
export function hash01(x: number): number {
  const a = Math.sin(x) * 43758.5453
  return a - Math.floor(a)
}

export function pickByHash<T>(list: readonly T[] | undefined, seed: number): T | undefined {
  return list?.length ? list[Math.floor(hash01(seed) * list.length) % list.length] : undefined
}
