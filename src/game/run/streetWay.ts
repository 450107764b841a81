// The way by street to where the player is sent. The needle follows it: in a straight line one ends before a hedge or the sea.
import { shortestTurn } from '../../basics/angle.ts'
import type { Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { SURFACE_SPEED, WALLS } from '../../world/surfaces.ts'
import { state } from '../state.ts'
import { nextStop } from './nextStop.ts'

/** The ground around the goal, in squares. The search runs from there to the player. */
const CELL = 16
const SIDE = 400
const UNSEEN = 0xffff
const costs = new Uint16Array(SIDE * SIDE)

/** From a square to its neighbours, and what the step costs on asphalt. */
const neighbours = [-1, 0, 1].flatMap((dy) =>
  [-1, 0, 1].flatMap((dx) => (dx || dy ? { dx: dx * CELL, dy: dy * CELL, by: dy * SIDE + dx, cost: dx && dy ? 7 : 5 } : [])),
)

/** Squares to look at next, by what it takes to get there. */
const LEVELS = 16
const waiting: number[][] = Array.from({ length: LEVELS }, () => [])

const search = { x: 0, y: 0, left: 0, top: 0, level: 0, empty: 0, changes: 0 }

/** Ground that isn't there yet counts as sea. */
const isOpen = (x: number, y: number) => !WALLS.includes(world.surfaceAt(x, y))
const xOf = (cell: number) => search.left + (cell % SIDE) * CELL
const yOf = (cell: number) => search.top + Math.floor(cell / SIDE) * CELL

function cellAt({ x, y }: Point) {
  const col = Math.round((x - search.left) / CELL)
  const row = Math.round((y - search.top) / CELL)
  return col > 0 && row > 0 && col < SIDE - 1 && row < SIDE - 1 ? row * SIDE + col : -1
}

/** A kiosk stands beside the street: whoever is so near has arrived. */
const ARRIVED = 36

function beginAt({ x, y }: Point) {
  costs.fill(UNSEEN)
  for (const level of waiting) level.length = 0
  Object.assign(search, { x, y, left: x - (SIDE / 2) * CELL, top: y - (SIDE / 2) * CELL, level: 0, empty: 0, changes: world.changes })
  for (let dy = -ARRIVED; dy <= ARRIVED; dy += CELL / 2) {
    for (let dx = -ARRIVED; dx <= ARRIVED; dx += CELL / 2) {
      const cell = cellAt({ x: x + dx, y: y + dy })
      if (Math.hypot(dx, dy) > ARRIVED || costs[cell] === 0 || !isOpen(xOf(cell), yOf(cell))) continue
      costs[cell] = 0
      waiting[0].push(cell)
    }
  }
}

/** So many squares are looked at in a step, until the player's is among them. */
const LOOKS = 600

function searchOn(player: number) {
  for (let looks = 0; looks < LOOKS && search.empty < LEVELS; ) {
    const cells = waiting[search.level % LEVELS]
    if (!cells.length) {
      // All that costs less is known, and a little more than the way needs.
      if (costs[player] + 60 < search.level) return
      search.level++
      search.empty++
      continue
    }
    search.empty = 0
    const cell = cells.pop()!
    if (costs[cell] < search.level) continue
    looks++
    const col = cell % SIDE
    const row = Math.floor(cell / SIDE)
    if (col < 1 || row < 1 || col >= SIDE - 1 || row >= SIDE - 1) continue
    const x = xOf(cell)
    const y = yOf(cell)
    for (const { dx, dy, by, cost } of neighbours) {
      const next = cell + by
      if (costs[next] <= search.level + cost) continue
      const surface = world.surfaceAt(x + dx, y + dy)
      if (WALLS.includes(surface)) continue
      const total = search.level + Math.min(LEVELS - 1, Math.round(cost / SURFACE_SPEED[surface]))
      if (total >= costs[next]) continue
      costs[next] = total
      waiting[total % LEVELS].push(next)
    }
  }
}

function isInSight(from: Point, x: number, y: number) {
  const parts = Math.ceil(Math.hypot(x - from.x, y - from.y) / 8)
  for (let part = 1; part < parts; part++) {
    if (!isOpen(from.x + ((x - from.x) * part) / parts, from.y + ((y - from.y) * part) / parts)) return false
  }
  return true
}

/** So many squares ahead a corner is looked for, and only every few, since each look takes time. */
const FARTHEST = 40
const EVERY = 4

/** The farthest point of the way to which one can drive straight: a corner, or the goal once nothing is in between. */
function findTurn(player: number, from: Point, goal: Point): Point {
  let cell = player
  let turn: Point | null = null
  for (let step = 1; step <= FARTHEST && costs[cell]; step++) {
    let best = cell
    for (const { by } of neighbours) if (costs[cell + by] < costs[best]) best = cell + by
    cell = best
    const place = costs[cell] ? { x: xOf(cell), y: yOf(cell) } : goal
    if (turn && costs[cell] && step % EVERY) continue
    if (turn && !isInSight(from, xOf(cell), yOf(cell))) break
    if (step >= EVERY || !costs[cell]) turn = place
  }
  return turn ?? goal
}

/** The needle turns to another corner rather than jump there. */
const TURNS_PER_SECOND = 8

const FORESIGHT_SECONDS = 0.5

const needle = { known: false, bearing: 0 }

/** Looks for the way a little in each step. */
export function stepStreetWay(dt: number) {
  const { p, veh, crossing } = state
  const goal = veh.medium === 'land' && !crossing.active ? nextStop() : null
  const { known } = needle
  needle.known = false
  if (!goal) return
  const isNew = goal.x !== search.x || goal.y !== search.y
  if (isNew || (search.empty >= LEVELS && search.changes !== world.changes)) beginAt(goal)
  // Drivers need to know of a corner before they are there.
  const soon = { x: p.x + p.vx * FORESIGHT_SECONDS, y: p.y + p.vy * FORESIGHT_SECONDS }
  const from = isInSight(p, soon.x, soon.y) && isOpen(soon.x, soon.y) ? soon : p
  const middle = cellAt(from)
  if (middle < 0) return
  searchOn(middle)
  // Beside a kerb the middle of the vehicle may lie in a square that nobody enters.
  const player = neighbours.reduce((best, { by }) => (costs[middle + by] < costs[best] ? middle + by : best), middle)
  if (costs[player] === UNSEEN) return
  const { x, y } = findTurn(player, from, goal)
  const bearing = Math.atan2(y - from.y, x - from.x)
  needle.bearing = known && !isNew ? needle.bearing + shortestTurn(bearing - needle.bearing) * Math.min(1, TURNS_PER_SECOND * dt) : bearing
  needle.known = true
}

/** Where the needle points: along the street, or straight to the goal as long as no way is known. */
export const bearingTo = ({ x, y }: Point) => (needle.known ? needle.bearing : Math.atan2(y - state.p.y, x - state.p.x))
