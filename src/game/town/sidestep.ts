// Vehicles change over to the side as they are driven: in a curve that begins the way they go and ends along the street.
import type { Driver } from '../figures.ts'

type Sidestep = Pick<Driver, 'aside' | 'slant' | 'detour' | 'changeover'>

export const inLane: Sidestep = { aside: 0, slant: 0, detour: 0, changeover: 0 }

/** How many px to the right of the lane the vehicle will be, that far ahead. */
export function asideAhead({ aside, slant, detour, changeover }: Sidestep, ahead: number): number {
  if (ahead >= changeover) return detour
  const share = ahead / changeover
  return detour + (1 - share) ** 2 * ((aside - detour) * (1 + 2 * share) + slant * ahead)
}

/** What is left of the curve is a curve of the same kind, so nobody need remember where it began. Back it goes straight. */
export function driveAside(car: Sidestep, px: number) {
  const { aside, slant, detour, changeover } = car
  if (px < 0) car.aside += slant * px
  if (!changeover || px <= 0) return
  const share = Math.min(1, px / changeover)
  car.aside = asideAhead(car, px)
  car.slant = (1 - share) * ((6 * share * (detour - aside)) / changeover + slant * (1 - 3 * share))
  car.changeover = Math.max(0, changeover - px)
}

/** Px per second, each second, that push nobody out of the seat. */
const SIDEWAYS = 90

/** The speed that fits the sharper end of the curve. */
export function changeoverSpeed({ aside, slant, detour, changeover }: Sidestep): number {
  if (!changeover) return Number.POSITIVE_INFINITY
  const across = (6 * (detour - aside)) / changeover
  const sharpest = Math.max(Math.abs(across - 4 * slant), Math.abs(across - 2 * slant)) / changeover
  return Math.sqrt(SIDEWAYS / Math.max(sharpest, 1e-6))
}
