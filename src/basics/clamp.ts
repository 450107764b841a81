export const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value))
export const clamp01 = (value: number) => clamp(value, 0, 1)
