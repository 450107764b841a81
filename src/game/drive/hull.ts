// Keeps the vehicle out of blocked ground. The hull consists of two circles along the heading, which blocked 4-px cells push out.
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import { shakeCamera } from '../camera.ts'
import type { RunVehicle } from '../data/vehicles.ts'
import { type PlayerBody, state } from '../state.ts'
import { ferryAt } from './ferries.ts'
import { footing } from './footing.ts'
import { type Handling, hullRadius } from './handling.ts'

export interface Contact {
  /** The px by which the hull reaches into a blocked cell, and the unit normal that points out of the cell. */
  depth: number
  nx: number
  ny: number
}

/** The circles' radius, and their distance from the vehicle's middle. `shapeHull` sets both once per step. */
export const hull = { radius: 0, offset: 0 }
/** The result of the last probe, with the middle of the touched cell. All probes share it, so that steps make no objects. */
const contact: Contact & Point = { depth: 0, nx: 0, ny: 0, x: 0, y: 0 }

export function shapeHull(veh: Pick<RunVehicle, 'w' | 'h'>, handling: Handling) {
  const factor = handling.hull(footing.ferry ? Surface.BRIDGE : footing.surface)
  hull.radius = hullRadius(veh.h, factor)
  hull.offset = Math.max(0, veh.w * 0.5 * factor - hull.radius)
}

/** Whether the cell stops the vehicle. Decks and roofs make blocked cells free, but are rare, so they are looked up last. */
const blocks = (x: number, y: number) => footing.handling.blocked[world.surfaceAt(x, y)] && !ferryAt(x, y) && !world.driveUnderAt(x, y)

/** Sets the normal for a circle whose centre lies in the cell: out through the nearest side, or the corner of two equally near. */
function leaveCell(west: number, north: number) {
  const east = world.CELL - west
  const south = world.CELL - north
  const nearest = Math.min(west, east, north, south)
  contact.nx = west === nearest ? -1 : east === nearest ? 1 : 0
  contact.ny = north === nearest ? -1 : south === nearest ? 1 : 0
}

/**
 * The deepest contact of the hull at a place, or null. The next probe overwrites the record. Both circles are handled
 * here, since calling a function for each would make number objects some forty times a step.
 */
export function probeHull(x: number, y: number, heading = state.p.a): Readonly<typeof contact> | null {
  const { CELL } = world
  const { radius, offset } = hull
  contact.depth = 0
  for (let side = offset ? -1 : 0; side <= 1; side += 2) {
    const cx = x + side * offset * Math.cos(heading)
    const cy = y + side * offset * Math.sin(heading)
    const left = Math.floor((cx - radius) / CELL)
    const right = Math.floor((cx + radius) / CELL)
    const bottom = Math.floor((cy + radius) / CELL)
    for (let row = Math.floor((cy - radius) / CELL); row <= bottom; row++) {
      const y0 = row * CELL
      const dy = cy - Math.max(y0, Math.min(cy, y0 + CELL))
      for (let column = left; column <= right; column++) {
        const x0 = column * CELL
        const dx = cx - Math.max(x0, Math.min(cx, x0 + CELL))
        const distance = Math.sqrt(dx * dx + dy * dy)
        const inside = distance < 1e-6
        const depth = radius - (inside ? 1 : distance)
        if (distance >= radius || depth <= contact.depth || !blocks(x0 + CELL / 2, y0 + CELL / 2)) continue
        contact.depth = depth
        contact.x = x0 + CELL / 2
        contact.y = y0 + CELL / 2
        if (inside) leaveCell(cx - x0, cy - y0)
        else {
          contact.nx = dx / distance
          contact.ny = dy / distance
        }
      }
    }
  }
  return contact.depth > 0 ? contact : null
}

/** The wall that the vehicle leans on: the cell that was touched, and the unit normal that points away from it. */
const wall = { nx: 0, ny: 0, x: 0, y: 0 }

/** Moves the vehicle out of one cell after another, and `clearance` px farther. Returns whether it's free now. */
function pushOut(body: PlayerBody, clearance: number): boolean {
  let hit = probeHull(body.x, body.y)
  for (let push = 0; hit && push < 4; push++) {
    wall.nx = hit.nx
    wall.ny = hit.ny
    wall.x = hit.x
    wall.y = hit.y
    body.x += hit.nx * (hit.depth + clearance)
    body.y += hit.ny * (hit.depth + clearance)
    hit = probeHull(body.x, body.y)
  }
  return !hit
}

/** Moves the vehicle to a place if its hull is free there. With `atHome`, the ground also has to be one where it belongs. */
function moveTo(body: PlayerBody, x: number, y: number, atHome: boolean): boolean {
  if (atHome && !footing.handling.free[world.surfaceAt(x, y)] && !ferryAt(x, y)) return false
  if (probeHull(x, y)) return false
  body.x = x
  body.y = y
  return true
}

const slideTo = (body: PlayerBody, distance: number, angle: number, atHome: boolean) =>
  moveTo(body, body.x + Math.cos(angle) * distance, body.y + Math.sin(angle) * distance, atHome)

const LONGEST_SLIDE = 8

/**
 * Makes room for a turn beside a wall by sliding the vehicle a little, or takes the turn back. A vehicle on a street has to stay
 * on it. On a beach or a plaza any free place will do, or the vehicle would get stuck at the wall.
 */
export function freeTurn(body: PlayerBody, before: number) {
  if (body.ground || body.a === before || !probeHull(body.x, body.y) || probeHull(body.x, body.y, before)) return
  const { x, y } = body
  const atHome = footing.handling.free[world.surfaceAt(x, y)]
  // A pixel away from the wall is usually enough, and more could undo what the vehicle drives in this step.
  pushOut(body, 1)
  const { x: outX, y: outY } = body
  body.x = x
  body.y = y
  if (Math.hypot(outX - x, outY - y) <= LONGEST_SLIDE && moveTo(body, outX, outY, atHome)) return
  for (let distance = 2; distance <= LONGEST_SLIDE; distance += 2) {
    for (let eighth = 0; eighth < 8; eighth++) if (slideTo(body, distance, (eighth * Math.PI) / 4, atHome)) return
  }
  body.a = before
}

const SEARCH_RADIUS = 320

function findFreePlace(body: PlayerBody) {
  if (!probeHull(body.x, body.y)) return
  for (let distance = 4; distance <= SEARCH_RADIUS; distance += 4) {
    const steps = Math.max(8, Math.ceil(distance * 0.8))
    for (let step = 0; step < steps; step++) if (slideTo(body, distance, (step / steps) * Math.PI * 2, false)) return
  }
  body.ground = 'stuck'
}

/** Moves a newly placed vehicle to the nearest free place if its ground is blocked. Called once the ground is loaded. */
export function settleBody(body: PlayerBody) {
  body.ground = undefined
  findFreePlace(body)
}

/** The wall's direction comes from the blocked ground within this many cells of the touched one. */
const KERB_CELLS = 4
/** A corner that touches the hull farther from its middle than this share of the radius only turns it aside. */
const TIP = 0.4

/**
 * Sets the direction of the wall. A slanted kerb is a stair of cells, and if each step were a wall the vehicle would get stuck. So
 * the wall faces away from all the blocked ground around the touched cell.
 */
function faceKerb({ x, y, vx, vy, wallT = 0, wallNX = 0, wallNY = 0 }: PlayerBody) {
  let nx = 0
  let ny = 0
  let around = 0
  let blocked = 0
  for (let row = -KERB_CELLS; row <= KERB_CELLS; row++) {
    for (let column = -KERB_CELLS; column <= KERB_CELLS; column++) {
      if (row * row + column * column > KERB_CELLS * KERB_CELLS) continue
      around++
      if (!blocks(wall.x + column * world.CELL, wall.y + row * world.CELL)) continue
      nx -= column
      ny -= row
      blocked++
    }
  }
  const length = Math.hypot(nx, ny)
  if (length < 1) return
  const speed = Math.hypot(vx, vy)
  const aside = vx * (y - wall.y) - vy * (x - wall.x)
  const passX = (-vy / speed) * Math.sign(aside)
  const passY = (vx / speed) * Math.sign(aside)
  // A vehicle that only brushes the tip of a corner passes it: every side street has one, which a vehicle along the kerb touches.
  // At a blunt corner it would be sent to one side, then back to the other, and race on the spot.
  const isSentBack = wallT > 0 && passX * wallNX + passY * wallNY < 0
  if (blocked < around / 2 && Math.abs(aside) > TIP * hull.radius * speed && !isSentBack) {
    wall.nx = passX
    wall.ny = passY
    return
  }
  wall.nx = nx / length
  wall.ny = ny / length
}

const WALL_MEMORY_SECONDS = 0.12

/** The px between hull and wall after a touch. Boats keep more, since each touch slows them, and one per frame would stop them. */
const LAND_CLEARANCE = 0.01
const BOAT_CLEARANCE = 0.3

/** Moves the vehicle out of blocked ground and remembers the wall. On free ground it remembers the place. */
export function pushOutOfGround(body: PlayerBody, dt: number) {
  if (!probeHull(body.x, body.y)) {
    body.ground = undefined
    if (!footing.handling.free[world.surfaceAt(body.x, body.y)]) return
    body.freeX = body.x
    body.freeY = body.y
    body.freeA = body.a
    return
  }
  if (body.ground === 'stuck') return
  const free = pushOut(body, footing.handling.feelsBanks ? BOAT_CLEARANCE : LAND_CLEARANCE)
  faceKerb(body)
  const { nx, ny } = wall
  const impact = footing.handling.hitWall(body, nx, ny, dt)
  if (impact > 220) shakeCamera(Math.min(2, impact / 220))
  body.wallNX = nx
  body.wallNY = ny
  body.wallT = WALL_MEMORY_SECONDS
  const { freeX, freeY, freeA } = body
  if (free || freeX === undefined || freeY === undefined || Math.hypot(freeX - body.x, freeY - body.y) > 60) return
  const along = -body.vx * ny + body.vy * nx
  body.x = freeX
  body.y = freeY
  body.vx = -ny * along * 0.5
  body.vy = nx * along * 0.5
  body.a = freeA ?? body.a
}
