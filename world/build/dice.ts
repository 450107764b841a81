// Random numbers that are the same in every build. They depend on a record's id or place, never on earlier draws.

/** Turns a text into a whole number from 0 to 2³² − 1. */
export function seedOf(text: string): number {
  let hash = 0x811c9dc5
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193)
  return mix(hash)
}

function mix(hash: number): number {
  let h = hash
  h = Math.imul(h ^ (h >>> 16), 0x85ebca6b)
  h = Math.imul(h ^ (h >>> 13), 0xc2b2ae35)
  return (h ^ (h >>> 16)) >>> 0
}

/** The random number, from 0 up to 1, for a seed and up to two whole numbers. */
export const roll = (seed: number, a = 0, b = 0): number =>
  mix(Math.imul(seed ^ mix(a + 0x9e3779b9), 0x27d4eb2f) ^ mix(b + 0x165667b1)) / 2 ** 32

export const pick = <T>(list: readonly T[], chance: number): T => list[Math.floor(chance * list.length)]

export function pickWeighted<T extends string>(weights: readonly (readonly [T, number])[], chance: number): T {
  let left = chance * weights.reduce((sum, [, weight]) => sum + weight, 0)
  for (const [name, weight] of weights) if ((left -= weight) < 0) return name
  return weights[weights.length - 1][0]
}

export const hundredths = (value: number) => Math.round(value * 100) / 100
