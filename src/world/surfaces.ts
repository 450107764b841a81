import { Surface, type SurfaceName, SurfaceNames } from './enums.ts'

/** The kinds of ground that no land vehicle enters. */
export const WALLS: readonly number[] = [Surface.WATER, Surface.LAND, Surface.ACERA, Surface.MALECON]

/** `speed` is the share of a land vehicle's speed that the ground allows. */
export const surfaces: Readonly<Record<SurfaceName, Readonly<{ speed: number }>>> = Object.freeze({
  water: Object.freeze({ speed: 0.35 }),
  land: Object.freeze({ speed: 0.78 }),
  beach: Object.freeze({ speed: 0.7 }),
  road: Object.freeze({ speed: 1 }),
  paseo: Object.freeze({ speed: 0.55 }),
  bridge: Object.freeze({ speed: 1 }),
  acera: Object.freeze({ speed: 0.62 }),
  boulevard: Object.freeze({ speed: 0.5 }),
  barro: Object.freeze({ speed: 0.82 }),
  gravel: Object.freeze({ speed: 0.9 }),
  malecon: Object.freeze({ speed: 0.55 }),
})

/** The speed shares by the surfaces' codes, for quick look-ups in every step. */
export const SURFACE_SPEED: Readonly<Record<number, number>> = Object.freeze(
  Object.fromEntries(SurfaceNames.map((name, code) => [code, surfaces[name].speed])),
)
