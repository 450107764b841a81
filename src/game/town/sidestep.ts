// Moves vehicles to the side in a curve. It begins in the vehicle's direction and ends along the street.
import type { Driver } from '../figures.ts'

type Sidestep = Pick<Driver, 'aside' | 'slant' | 'detour' | 'changeover'>

export const noSidestep: Sidestep = { aside: 0, slant: 0, detour: 0, changeover: 0 }

/** The px to the right of the lane at which the vehicle will be, `ahead` px farther on. */
export function asideAhead({ aside, slant, detour, changeover }: Sidestep, ahead: number): number {
  if (ahead >= changeover) return detour
  const share = ahead / changeover
  return detour + (1 - share) ** 2 * ((aside - detour) * (1 + 2 * share) + slant * ahead)
}

/** Moves a vehicle along the curve. The rest of it is again such a curve, so its start needn't be kept. Backward it goes straight. */
export function driveAside(car: Sidestep, px: number) {
  const { aside, slant, detour, changeover } = car
  if (px < 0) car.aside += slant * px
  if (!changeover || px <= 0) return
  const share = Math.min(1, px / changeover)
  car.aside = asideAhead(car, px)
  car.slant = (1 - share) * ((6 * share * (detour - aside)) / changeover + slant * (1 - 3 * share))
  car.changeover = Math.max(0, changeover - px)
}

/** The greatest sideways acceleration, in px/s². */
const SIDEWAYS = 90

/** The greatest speed at which the curve can be driven. It depends on the curve's sharper end. */
export function changeoverSpeed({ aside, slant, detour, changeover }: Sidestep): number {
  if (!changeover) return Number.POSITIVE_INFINITY
  const across = (6 * (detour - aside)) / changeover
  const sharpest = Math.max(Math.abs(across - 4 * slant), Math.abs(across - 2 * slant)) / changeover
  return Math.sqrt(SIDEWAYS / Math.max(sharpest, 1e-6))
}
