// What the map editor's authors have set: a number may have come as text, and anything may be missing.

export function numberOr(setting: unknown, otherwise: number): number {
  const number = Number(setting)
  return Number.isFinite(number) ? number : otherwise
}

/** 0 counts as not set. */
export const amountOr = (setting: unknown, otherwise: number) => numberOr(setting, 0) || otherwise

export const textOr = (setting: unknown, otherwise: string) => (setting ? String(setting) : otherwise)

/** Angles are set in degrees. */
export const radiansOf = (setting: unknown) => (numberOr(setting, 0) * Math.PI) / 180
