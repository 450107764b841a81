/** The shortest turn to the same direction, from -π to π. */
export const shortestTurn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle))
