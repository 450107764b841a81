// Gulls over the water, and flocks on the shore that fly up when the player comes near.
import { anyAngle, eitherWay, randomIn } from '../../basics/chance.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { handlings } from '../drive/handling.ts'
import type { Gull, GullFlock } from '../figures.ts'
import { state } from '../state.ts'
import { keepRadius, randomPointOnClasses } from './surroundings.ts'

const WATER = [Surface.WATER]
const FLOCK_CLASSES = [Surface.BEACH, Surface.ROAD, Surface.BARRO, Surface.MALECON]
const FLOCK_RADIUS = 54
/** The player frightens a flock from this many px outside it, for `FRIGHT_SECONDS`. */
const FRIGHT_REACH = 40
const FRIGHT_SECONDS = 1.2
const FLEE_PUSH = 26
const TOP_SPEED = 70

export function spawnGull(): Gull | undefined {
  const place = randomPointOnClasses(WATER, 200, keepRadius)
  return place && { ...place, vx: eitherWay() * randomIn([40, 90]), vy: randomIn([-10, 10]), ph: anyAngle() }
}

export function stepGull(gull: Gull, dt: number) {
  gull.x += gull.vx * dt
  gull.y += gull.vy * dt
  gull.ph += 8 * dt
  if (gull.x < 0) gull.x = world.W
  else if (gull.x > world.W) gull.x = 0
  if (!world.inWater(gull.x, gull.y)) gull.vy = -gull.vy || 20
}

function anyBird(): GullFlock['birds'][number] {
  const angle = anyAngle()
  const distance = Math.sqrt(Math.random()) * 46
  return { dx: Math.cos(angle) * distance, dy: Math.sin(angle) * distance, ph: anyAngle(), lift: 0 }
}

/** The px of free ground around a flock that a vehicle needs to pass. */
const BERTH = 12
const POINTS_AROUND = 32

const around = Array.from({ length: POINTS_AROUND }, (_, n) => {
  const angle = (2 * Math.PI * n) / POINTS_AROUND
  return { dx: Math.cos(angle) * (FLOCK_RADIUS + BERTH), dy: Math.sin(angle) * (FLOCK_RADIUS + BERTH) }
})

/** Whether a flock at the place leaves a way past it: the open ground around it has to be in one piece. */
function leavesWay(x: number, y: number): boolean {
  let edges = 0
  let wasOpen: boolean | undefined
  for (let n = 0; n <= POINTS_AROUND; n++) {
    const { dx, dy } = around[n % POINTS_AROUND]
    const open = !handlings.land.blocked[world.surfaceAt(x + dx, y + dy)]
    if (n && open !== wasOpen) edges++
    wasOpen = open
  }
  return edges <= 2
}

/** The number of places that are tried, since most are in streets that are too narrow. */
const PLACES_LOOKED_AT = 12

export function spawnGullFlock(): GullFlock | undefined {
  for (let n = 0; n < PLACES_LOOKED_AT; n++) {
    const place = randomPointOnClasses(FLOCK_CLASSES, 260, keepRadius)
    if (!place) return
    if (!leavesWay(place.x, place.y)) continue
    const birds = Array.from({ length: 9 + Math.floor(Math.random() * 8) }, anyBird)
    return { ...place, birds, vx: randomIn([-5, 5]), vy: randomIn([-5, 5]), r: FLOCK_RADIUS, spooked: 0 }
  }
}

export function frighten(flock: GullFlock, dt: number) {
  const dx = flock.x - state.p.x
  const dy = flock.y - state.p.y
  const distance = Math.hypot(dx, dy)
  if (distance > flock.r + FRIGHT_REACH) return
  flock.spooked = FRIGHT_SECONDS
  flock.vx += (dx / (distance || 1)) * FLEE_PUSH * dt
  flock.vy += (dy / (distance || 1)) * FLEE_PUSH * dt
}

export function stepGullFlock(flock: GullFlock, dt: number) {
  const speed = Math.hypot(flock.vx, flock.vy)
  if (speed > TOP_SPEED) {
    flock.vx *= TOP_SPEED / speed
    flock.vy *= TOP_SPEED / speed
  }
  const x = flock.x + flock.vx * dt
  const y = flock.y + flock.vy * dt
  // A settled flock wanders about, but not into places where it would block the way.
  if (flock.spooked || leavesWay(x, y) || !leavesWay(flock.x, flock.y)) {
    flock.x = x
    flock.y = y
  } else {
    flock.vx = -flock.vx
    flock.vy = -flock.vy
  }
  flock.spooked = Math.max(0, flock.spooked - dt)
  const lift = flock.spooked > 0 ? 1 : 0
  for (const bird of flock.birds) {
    bird.ph += dt * (6 + flock.spooked * 10)
    bird.lift += (lift - bird.lift) * Math.min(1, 4 * dt)
  }
}
