import { state } from '../state.ts'

/** A crossing gives boost for passing its gates; everywhere else it is free. */
export const crossingBoostUsable = () => !state.crossing.active
