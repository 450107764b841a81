// Random draws. Chances are given per sixtieth of a second, so that a fast screen plays the same game as a slow one.

export const chance = (perFrame: number, dt: number, random = Math.random) => random() < 1 - (1 - perFrame) ** (60 * dt)

export const randomIn = ([low, high]: readonly [number, number]) => low + Math.random() * (high - low)

export const anyAngle = () => Math.random() * 2 * Math.PI

export const eitherWay = () => (Math.random() < 0.5 ? 1 : -1)

export const anyOf = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)]
