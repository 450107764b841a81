/** Returns the shorter of the two turns to the same heading, from -π to π. */
export const shortestTurn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle))
