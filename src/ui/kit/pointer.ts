/** Whether the player's first pointer is a finger. */
export const isCoarsePointer = () => matchMedia('(pointer: coarse)').matches
