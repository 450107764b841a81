// The fixed scenes of the benchmark. `prepare` runs in the page once it has loaded.

/** @typedef {{name: string, query?: string, width?: number, height?: number, prepare?: () => void}} Scene */

/** @type {Scene[]} */
export const scenes = [{ name: 'empty page' }]
