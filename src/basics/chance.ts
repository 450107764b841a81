// Chances are given per sixtieth of a second, so that a fast screen plays the same game as a slow one.

export const chance = (perFrame: number, dt: number) => Math.random() < 1 - (1 - perFrame) ** (60 * dt)

export const randomIn = ([low, high]: readonly [number, number]) => low + Math.random() * (high - low)
