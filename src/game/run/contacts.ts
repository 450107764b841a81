// Contacts between the player's vehicle and solid things: the world's edge, buildings, fair rides and closed districts.
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { chance } from '../../basics/chance.ts'
import { clamp } from '../../basics/clamp.ts'
import { translate } from '../../i18n/text.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../world/polygon.ts'
import type { TileBuilding } from '../../world/tileTypes.ts'
import { shakeCamera } from '../camera.ts'
import { BARRIER_CLEARANCE, CLEARANCE, rideRadius } from '../data/reach.ts'
import { footing } from '../drive/footing.ts'
import { spoilOrder } from '../orders/deliveries.ts'
import { type Barrier, type PlayerBody, state } from '../state.ts'

const EDGE_CLEARANCE = 12

export function stayInWorld(body: PlayerBody) {
  const { W, H } = world
  if (body.x < EDGE_CLEARANCE) body.vx = Math.abs(body.vx) * 0.3
  if (body.x > W - EDGE_CLEARANCE) body.vx = -Math.abs(body.vx) * 0.3
  if (body.y < EDGE_CLEARANCE) body.vy = Math.abs(body.vy) * 0.3
  if (body.y > H - EDGE_CLEARANCE) body.vy = -Math.abs(body.vy) * 0.3
  body.x = clamp(body.x, EDGE_CLEARANCE, W - EDGE_CLEARANCE)
  body.y = clamp(body.y, EDGE_CLEARANCE, H - EDGE_CLEARANCE)
}

/** The share of its speed that a vehicle keeps in a step that has hardly moved it. */
const HELD = 0.35

/** Slows a vehicle that is held between two walls or cars. Each lets it slide toward the other, so it would keep its speed. */
export function slowIfHeld(body: PlayerBody, fromX: number, fromY: number, dt: number) {
  if (footing.handling.feelsBanks || Math.hypot(body.x - fromX, body.y - fromY) > 0.25 * body.speed * dt) return
  body.vx *= HELD
  body.vy *= HELD
  body.speed *= HELD
}

export function rumbleInWater(dt: number) {
  if (footing.surface === Surface.WATER && !footing.ferry && !footing.handling.feelsBanks && chance(0.06, dt)) shakeCamera(2)
}

/** Pushes the vehicle out of a building through the nearest wall, and takes away nearly all of its speed toward it. */
export function collideBuilding(body: PlayerBody, { pts }: Pick<TileBuilding, 'pts'>): boolean {
  const inside = pointInFlatRing(body.x, body.y, pts)
  const { x, y, d } = nearestOnPolyline(pts, body.x, body.y, true)
  if (!inside && d >= CLEARANCE) return false
  const side = inside ? -1 : 1
  const nx = d > 1e-4 ? ((body.x - x) / d) * side : 0
  const ny = d > 1e-4 ? ((body.y - y) / d) * side : -1
  body.x = x + nx * CLEARANCE
  body.y = y + ny * CLEARANCE
  const into = Math.min(0, body.vx * nx + body.vy * ny)
  body.vx -= 0.95 * into * nx
  body.vy -= 0.95 * into * ny
  return true
}

/** The chance that an order breaks while the vehicle scrapes along a wall, per sixtieth of a second. */
const BREAKS_PER_FRAME = 0.01

export function bumpBuildings(body: PlayerBody, dt: number) {
  const near = world.buildingsNear(body.x, body.y)
  for (let i = 0; i < near.length; i++) {
    const { aabb, ghost } = near[i]
    if (ghost || body.x < aabb.x0 - CLEARANCE || body.x > aabb.x1 + CLEARANCE) continue
    if (body.y < aabb.y0 - CLEARANCE || body.y > aabb.y1 + CLEARANCE) continue
    if (!collideBuilding(body, near[i])) continue
    shakeCamera(3)
    if (state.carrying && chance(BREAKS_PER_FRAME, dt)) spoilOrder('blow')
  }
}

/** The effects of bumping into a fair ride. */
const bumper = { restitution: 0.62, minPush: 2, shake: 4, meltPenalty: 0.04 }
/** A touch within this time after another belongs to the same bump. */
const BUMP_SECONDS = 0.1

/** Throws the vehicle back from fair rides. The first touch has the full effect, a lasting one an effect by its time. */
export function bumpRides(body: PlayerBody, dt: number) {
  const { carrying } = state
  body.bumpT = Math.max(0, (body.bumpT ?? 0) - dt)
  for (let i = 0; i < world.ATTRACTIONS.length; i++) {
    const ride = world.ATTRACTIONS[i]
    const reach = rideRadius(ride) + CLEARANCE
    const dx = body.x - ride.x
    const dy = body.y - ride.y
    const squared = dx * dx + dy * dy
    if (squared >= reach * reach) continue
    const distance = Math.sqrt(squared)
    const nx = squared > 1e-6 ? dx / distance : 0
    const ny = squared > 1e-6 ? dy / distance : -1
    body.x = ride.x + nx * reach
    body.y = ride.y + ny * reach
    const share = body.bumpT > 0 ? 60 * dt : 1
    const into = body.vx * nx + body.vy * ny
    const push = into < 0 ? -into * (1 + bumper.restitution) : bumper.minPush * share
    body.vx += nx * push
    body.vy += ny * push
    shakeCamera(bumper.shake)
    if (carrying) carrying.melt = Math.min(carrying.total, carrying.melt + bumper.meltPenalty * carrying.total * share)
    if (body.bumpT === 0) SoundEngine.play('bump')
    body.bumpT = BUMP_SECONDS
  }
}

type Wall = Extract<Barrier, { mvp: true }>
type Line = Exclude<Barrier, Wall>

function leaveWall(body: PlayerBody, { x0, x1, y0, y1 }: Wall): boolean {
  const { x, y } = body
  if (x < x0 || x > x1 || y < y0 || y > y1) return false
  const nearest = Math.min(x - x0, x1 - x, y - y0, y1 - y)
  if (x - x0 === nearest) {
    body.x = x0 - BARRIER_CLEARANCE
    body.vx = -Math.abs(body.vx) * 0.4
  } else if (x1 - x === nearest) {
    body.x = x1 + BARRIER_CLEARANCE
    body.vx = Math.abs(body.vx) * 0.4
  } else if (y - y0 === nearest) {
    body.y = y0 - BARRIER_CLEARANCE
    body.vy = -Math.abs(body.vy) * 0.4
  } else {
    body.y = y1 + BARRIER_CLEARANCE
    body.vy = Math.abs(body.vy) * 0.4
  }
  return true
}

/** Stops the vehicle at a line. Lines only stop vehicles that come from the west. */
function leaveLine(body: PlayerBody, { x }: Line): boolean {
  if (body.x <= x - BARRIER_CLEARANCE || body.x >= x) return false
  body.x = x - BARRIER_CLEARANCE
  body.vx = -Math.abs(body.vx) * 0.4
  return true
}

export function holdAtBarriers(body: PlayerBody) {
  // Ferries and boats may pass, since their routes lead through closed districts.
  if (footing.afloat) return
  for (const barrier of state.barriers) {
    if (!(barrier.mvp ? leaveWall(body, barrier) : leaveLine(body, barrier))) continue
    shakeCamera(8)
    const n = barrier.mvp ? undefined : barrier.requiredStage
    state.storyTip = n ? translate('tip.lockedDistrict', { district: barrier.district.toUpperCase(), n }) : translate('tip.mvpWall')
  }
}
