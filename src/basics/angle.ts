/** The same turn by the shorter way round, from -π to π. */
export const shortestTurn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle))
