// Boats that cross the gulf, and schools of tuna with the boats that circle them.
import { anyAngle, eitherWay, randomIn } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { SeaBoat, TunaSchool } from '../figures.ts'
import { shuttle } from './baths.ts'
import { keepRadius, randomPointOnClasses } from './surroundings.ts'

const WATER = [Surface.WATER]
/** The px of open water that the boats need around a school. */
const SCHOOL_CLEARANCE = 70

export function spawnSeaBoat(): SeaBoat | undefined {
  const place = randomPointOnClasses(WATER, 300, keepRadius)
  return place && { ...place, vx: eitherWay() * randomIn([10, 24]), kind: Math.random() < 0.2 ? 'ferry' : 'panga', wake: 0 }
}

/** Moves a boat. Land doesn't stop it: the land is drawn over the boat, which comes out on the other side. */
export function stepSeaBoat(boat: SeaBoat, dt: number) {
  boat.wake += dt
  if (boat.balneario) {
    shuttle(boat, boat.balneario, dt)
    return
  }
  boat.x += boat.vx * dt
  if (boat.x < -120) boat.x = world.W + 80
  else if (boat.x > world.W + 120) boat.x = -80
}

function openWater(x: number, y: number, r: number) {
  for (let n = 0; n < 8; n++) {
    const angle = (n * Math.PI) / 4
    if (!world.inWater(x + Math.cos(angle) * r, y + Math.sin(angle) * r)) return false
  }
  return true
}

const anyFishingBoat = (r: number): TunaSchool['fleet'][number] => ({
  ang: anyAngle(),
  rad: r + randomIn([26, 56]),
  v: eitherWay() * randomIn([0.16, 0.32]),
  hue: randomIn([20, 60]),
  ph: anyAngle(),
})

export function spawnTunaSchool(): TunaSchool | undefined {
  const place = randomPointOnClasses(WATER, 520, keepRadius)
  const r = randomIn([46, 92])
  if (!place || !openWater(place.x, place.y, r + SCHOOL_CLEARANCE)) return
  const fleet = Array.from({ length: Math.random() < 0.5 ? 2 : 3 }, () => anyFishingBoat(r))
  return { ...place, r, fleet, ph: anyAngle(), vx: randomIn([-4.5, 4.5]), vy: randomIn([-4.5, 4.5]), taken: false }
}

export function stepTunaSchool(school: TunaSchool, dt: number) {
  school.ph += 1.1 * dt
  school.x += school.vx * dt
  school.y += school.vy * dt
  if (!world.inWater(school.x + school.vx, school.y + school.vy)) {
    school.vx = -school.vx
    school.vy = -school.vy
  }
  for (const boat of school.fleet) {
    boat.ang += boat.v * dt
    boat.x = school.x + Math.cos(boat.ang) * boat.rad
    boat.y = school.y + Math.sin(boat.ang) * boat.rad
    boat.a = boat.ang + (boat.v > 0 ? Math.PI / 2 : -Math.PI / 2)
  }
}
