// The way field: for every square of ground around the player, the length of the way to the goal and its direction.
//
// The search spreads from the goal to the player, and always goes on from the square with the cheapest way. Costs are whole
// numbers, so the squares wait in one list for each cost, and nothing has to be sorted. This is called a bucket queue. Each step
// of the run does a little of the search. Until it's done, the last field is used.
import { measureRoute, type Point, pointAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { SURFACE_SPEED } from '../../world/surfaces.ts'
import type { Median } from '../../world/tileTypes.ts'
import { state } from '../state.ts'
import { isOpen, isWall, isWallBetween } from './openGround.ts'

/** The side of a square in px. The field covers the loaded ground around the player: 7 × 7 tiles of 125 × 125 squares. */
export const SQUARE = 16
const TILES = 7
const SIDE = 875

/** The cost of crossing a square of street. There are 8 directions, and the opposite of one is 4 further on in the list. */
const STREET = 10
const PER_PX = STREET / SQUARE
const DIAGONAL = Math.SQRT2
const ways = Array.from({ length: 8 }, (_, eighth) => {
  const dx = Math.round(Math.cos((eighth * Math.PI) / 4))
  const dy = Math.round(Math.sin((eighth * Math.PI) / 4))
  return { dx: dx * SQUARE, dy: dy * SQUARE, by: dy * SIDE + dx, length: dx && dy ? DIAGONAL : 1 }
})
const ARRIVED = 8
const eighthOf = (angle: number) => (Math.round((angle * 4) / Math.PI) + 16) % 8

/** The cost of crossing a square, by the surfaces' codes. */
const surfaceCosts = Object.values(SURFACE_SPEED).map((speed) => Math.round(STREET / speed))
/** Places within this many px of a wall cost more, and gaps between two such walls cost most. */
const ELBOW_ROOM = 10
const LEANING = 4
const SQUEEZING = 40
/** The cost of meeting the traffic on a square. The way round a median's end is preferred to it, if it's at most 1.5 times as long. */
const HEAD_ON = STREET / 2
/** So close to the goal the traffic doesn't count: nobody is sent round a median away from a customer whom they see. */
const NEARBY = 200 * PER_PX
/** No way from one square to the next costs more than this. */
const DEAREST = Math.round((Math.max(...surfaceCosts) + SQUEEZING + HEAD_ON) * DIAGONAL)

interface Field {
  goal: Point | null
  /** The goal lies outside the loaded ground, so the ways end at its edge. */
  beyond: boolean
  left: number
  top: number
  /** For each square the cost of the rest of the way, and the number of the direction in which it leads on. */
  costs: Uint16Array
  next: Uint8Array
  /** For each square beside a median the number of the traffic's direction, and 1 more. It's 0 elsewhere. */
  traffic: Uint8Array
}

const UNSEEN = 0xffff
const fields = [0, 1].map(
  (): Field => ({
    goal: null,
    beyond: false,
    left: 0,
    top: 0,
    costs: new Uint16Array(SIDE * SIDE),
    next: new Uint8Array(SIDE * SIDE),
    traffic: new Uint8Array(SIDE * SIDE),
  }),
)
/** The field in use, and the one that is being searched. They are the same once the search has reached the player. */
let [field, search] = fields

const xOf = ({ left }: Field, square: number) => left + ((square % SIDE) + 0.5) * SQUARE
const yOf = ({ top }: Field, square: number) => top + (Math.floor(square / SIDE) + 0.5) * SQUARE

/** The number of the square at a place; -1 outside the field and at its edge. */
function squareAt({ left, top }: Field, x: number, y: number) {
  const col = Math.floor((x - left) / SQUARE)
  const row = Math.floor((y - top) / SQUARE)
  return col > 0 && row > 0 && col < SIDE - 1 && row < SIDE - 1 ? row * SIDE + col : -1
}

/** The cost of each square's ground. It's 0 where the search hasn't been yet. */
const ground = new Uint8Array(SIDE * SIDE)
const CLOSED = 255

/** The squares to go on from. A list serves again for later costs, since none is more than DEAREST above the one that is reached. */
const lists: number[][] = Array.from({ length: DEAREST + 1 }, () => [])
const waitingAt = (cost: number) => lists[cost % lists.length]

const job = {
  /** The cost that the search has reached, and the number of lists in a row that were empty. */
  level: 0,
  empty: 0,
  /** The time since the search began, and the world's changes and walls at its beginning. */
  seconds: 0,
  changes: 0,
  walls: state.barriers,
  meetsUnknown: false,
  /** The squares where the search still has to start, the cheapest last. */
  starts: [] as { square: number; cost: number }[],
}
const nothingWaits = () => job.empty >= lists.length

function costOfGround(x: number, y: number) {
  if (!isOpen(x, y)) {
    job.meetsUnknown ||= !world.groundKnown(x, y)
    return CLOSED
  }
  const west = isWall(x - ELBOW_ROOM, y)
  const east = isWall(x + ELBOW_ROOM, y)
  const north = isWall(x, y - ELBOW_ROOM)
  const south = isWall(x, y + ELBOW_ROOM)
  const leaning = (west && east) || (north && south) ? SQUEEZING : west || east || north || south ? LEANING : 0
  return surfaceCosts[world.surfaceAt(x, y)] + leaning
}

/** The px on each side of a median's middle that belong to the avenue. */
const CARRIAGEWAY = 44

function markTraffic({ pts }: Median) {
  const line = measureRoute(pts)
  for (let s = 0; s < line.total; s += SQUARE / 2) {
    const { x, y, a } = pointAlong(line, s)
    for (let aside = -CARRIAGEWAY; aside <= CARRIAGEWAY; aside += SQUARE / 2) {
      const square = squareAt(search, x - Math.sin(a) * aside, y + Math.cos(a) * aside)
      if (square >= 0) search.traffic[square] = eighthOf(aside > 0 ? a : a + Math.PI) + 1
    }
  }
}

/** Whether a way in one of the 8 directions leads against the traffic on a square. */
const isHeadOn = ({ traffic }: Field, square: number, way: number) =>
  traffic[square] > 0 && Math.abs(((way - traffic[square] + 9) % 8) - 4) < 2

/** The goal is reached within this many px, since kiosks stand beside the street. */
const NEAR_GOAL = 32

function startAtGoal({ x, y }: Point) {
  for (let dy = -NEAR_GOAL; dy <= NEAR_GOAL; dy += SQUARE / 2) {
    for (let dx = -NEAR_GOAL; dx <= NEAR_GOAL; dx += SQUARE / 2) {
      const square = squareAt(search, x + dx, y + dy)
      if (square >= 0 && Math.hypot(xOf(search, square) - x, yOf(search, square) - y) <= NEAR_GOAL) job.starts.push({ square, cost: 0 })
    }
  }
}

/** The guessed length of the way outside the loaded ground, as a multiple of the straight line. */
const DETOUR = 1.3

/** Starts the search at the edges of the loaded ground, with a guess for the rest of the way. */
function startAtEdges(goal: Point) {
  const { TILE_PX } = world
  const isKnown = (x: number, y: number) => squareAt(search, x, y) >= 0 && world.groundKnown(x, y)
  for (let tile = 0; tile < TILES * TILES; tile++) {
    const x = search.left + ((tile % TILES) + 0.5) * TILE_PX
    const y = search.top + (Math.floor(tile / TILES) + 0.5) * TILE_PX
    if (!world.tileResident(x, y)) continue
    for (const [ux, uy] of [
      [1, 0],
      [-1, 0],
      [0, 1],
      [0, -1],
    ]) {
      if (isKnown(x + ux * TILE_PX, y + uy * TILE_PX)) continue
      const toEdge = TILE_PX / 2 - 1.5 * SQUARE
      for (let along = -toEdge; along <= toEdge; along += SQUARE) {
        const at = { x: x + ux * toEdge + uy * along, y: y + uy * toEdge + ux * along }
        if (!isWall(at.x, at.y))
          job.starts.push({ square: squareAt(search, at.x, at.y), cost: DETOUR * Math.hypot(goal.x - at.x, goal.y - at.y) * PER_PX })
      }
    }
  }
  // The start nearest to the goal comes last, and gets the cost 0.
  job.starts.sort((a, b) => b.cost - a.cost)
  const least = job.starts.at(-1)?.cost ?? 0
  for (const start of job.starts) start.cost = Math.round(start.cost - least)
}

function begin(goal: Point, player: Point, beyond: boolean) {
  const { TILE_PX } = world
  search = fields[0] === field ? fields[1] : fields[0]
  search.goal = { x: goal.x, y: goal.y }
  search.beyond = beyond
  search.left = (Math.floor(player.x / TILE_PX) - (TILES - 1) / 2) * TILE_PX
  search.top = (Math.floor(player.y / TILE_PX) - (TILES - 1) / 2) * TILE_PX
  search.costs.fill(UNSEEN)
  search.traffic.fill(0)
  const { left, top } = search
  for (const { medians } of world.visibleTiles(left, top, left + SIDE * SQUARE - 1, top + SIDE * SQUARE - 1)) medians.forEach(markTraffic)
  ground.fill(0)
  for (const squares of lists) squares.length = 0
  Object.assign(job, { level: 0, empty: 0, seconds: 0, changes: world.changes, meetsUnknown: false, walls: state.barriers, starts: [] })
  if (beyond) startAtEdges(goal)
  else startAtGoal(goal)
}

const isOver = () => nothingWaits() && !job.starts.length

/** Adds the starts whose cost the search has reached. */
function admitStarts() {
  if (nothingWaits()) job.level = Math.max(job.level, job.starts[job.starts.length - 1].cost)
  while (job.starts.length && job.starts[job.starts.length - 1].cost <= job.level) {
    const { square } = job.starts.pop()!
    if (search.costs[square] <= job.level || costOfGround(xOf(search, square), yOf(search, square)) === CLOSED) continue
    search.costs[square] = job.level
    search.next[square] = ARRIVED
    waitingAt(job.level).push(square)
    job.empty = 0
  }
}

/** The number of squares that the search looks at in a step. */
const LOOKS = 800
/** The search goes on beyond the player up to this cost, so that the field is still valid after a wrong turn. */
const MARGIN = 700 * PER_PX

function searchOn(player: number) {
  const { costs, next } = search
  for (let looks = 0; looks < LOOKS; ) {
    if (job.starts.length) admitStarts()
    const squares = waitingAt(job.level)
    if (!squares.length) {
      if (nothingWaits() || costs[player] + MARGIN < job.level) return
      job.level++
      job.empty++
      continue
    }
    job.empty = 0
    const square = squares.pop()!
    // The search has been here already, on a cheaper way.
    if (costs[square] < job.level) continue
    looks++
    const x = xOf(search, square)
    const y = yOf(search, square)
    if (squareAt(search, x, y) < 0) {
      job.meetsUnknown = true
      continue
    }
    for (let n = 0; n < 8; n++) {
      const { dx, dy, by, length } = ways[n]
      const from = square + by
      if (costs[from] <= job.level + STREET) continue
      if (!ground[from]) ground[from] = costOfGround(x + dx, y + dy)
      if (ground[from] === CLOSED) continue
      const headOn = job.level > NEARBY && isHeadOn(search, from, (n + 4) % 8) ? HEAD_ON : 0
      const cost = job.level + Math.round((ground[from] + headOn) * length)
      if (cost >= costs[from] || isWallBetween(x, y, dx, dy)) continue
      costs[from] = cost
      next[from] = (n + 4) % 8
      waitingAt(cost).push(from)
    }
  }
}

/** The best square to go on from at a place; -1 if none is known. It may be a neighbour, since squares at kerbs may be closed. */
function squareUnder(of: Field, { x, y }: Point) {
  const own = squareAt(of, x, y)
  let best = -1
  let least = Number.POSITIVE_INFINITY
  for (let n = 0; own >= 0 && n <= 8; n++) {
    const square = n < 8 ? own + ways[n].by : own
    if (of.costs[square] === UNSEEN) continue
    const dx = xOf(of, square) - x
    const dy = yOf(of, square) - y
    const cost = of.costs[square] + Math.hypot(dx, dy) * PER_PX
    if (cost >= least || isWallBetween(x, y, dx, dy)) continue
    best = square
    least = cost
  }
  return best
}

/** Whether the way may lead through ground that isn't loaded. */
const leadsOut = ({ x, y }: Point) => job.meetsUnknown || squareAt(search, x, y) < 0 || !world.groundKnown(x, y)

const leadsTo = ({ goal }: Field, { x, y }: Point) => goal !== null && goal.x === x && goal.y === y

/** A new search waits at least this long after the last, since many tiles arrive and go at once. */
const PATIENCE_SECONDS = 1.5

/** Does one step of the search for the way from the player to the goal. */
export function stepWayField(goal: Point, player: Point, dt: number) {
  job.seconds += dt
  // Both fields are dropped when the closed districts' walls are set anew, as for a new run.
  if (job.walls !== state.barriers) field.goal = search.goal = null
  const isOld = job.changes !== world.changes && job.seconds > PATIENCE_SECONDS && (search === field || isOver())
  if (!leadsTo(search, goal) || isOld || squareAt(search, player.x, player.y) < 0) begin(goal, player, false)
  searchOn(squareAt(search, player.x, player.y))
  const isFound = squareUnder(search, player) >= 0
  // On a ferry no way is found, but the field is right again as soon as the player drives ashore.
  if (isFound || (isOver() && (search.beyond || !isOpen(player.x, player.y) || !leadsOut(goal)))) field = search
  else if (isOver()) begin(goal, player, true)
}

/** Whether a way to the goal may still be found. */
export const isSearching = (goal: Point) => !leadsTo(search, goal) || !isOver()

/** The length of the way from a place to the goal, in px of street; infinite if none is known. */
export function costFrom(goal: Point, place: Point) {
  const square = leadsTo(field, goal) ? squareUnder(field, place) : -1
  return square < 0 ? Number.POSITIVE_INFINITY : field.costs[square] / PER_PX
}

export function isBesideMedian(place: Point) {
  const square = squareAt(field, place.x, place.y)
  return square >= 0 && field.traffic[square] > 0
}

/** The cost of the street from a place straight on, in px for each px. */
export function costAlong(place: Point, bearing: number) {
  const square = squareAt(field, place.x, place.y)
  return square >= 0 && field.costs[square] > NEARBY && isHeadOn(field, square, eighthOf(bearing)) ? 1 + HEAD_ON / STREET : 1
}

/** A place on the way. `cost` is the length of the way from the place before, in px of street. */
export interface Place extends Point {
  cost: number
}

/** Places are the mean of this many squares on either side, since the way jumps from square to square. */
const SMOOTH = 2

/** The next places on the way, about a square apart. If they lead as far as the goal, the last one is the goal itself. */
export function wayFrom(goal: Point, from: Point, count: number): Place[] {
  const squares: number[] = []
  let square = leadsTo(field, goal) ? squareUnder(field, from) : -1
  while (square >= 0 && squares.length < count + SMOOTH) {
    squares.push(square)
    square = field.next[square] === ARRIVED ? -1 : square + ways[field.next[square]].by
  }
  const places = squares.slice(0, count).map((at, n) => {
    const reach = Math.min(SMOOTH, n, squares.length - 1 - n)
    const around = squares.slice(n - reach, n + reach + 1)
    return {
      x: around.reduce((sum, next) => sum + xOf(field, next), 0) / around.length,
      y: around.reduce((sum, next) => sum + yOf(field, next), 0) / around.length,
      cost: n ? (field.costs[squares[n - 1]] - field.costs[at]) / PER_PX : 0,
    }
  })
  const last = squares.at(-1)
  if (last !== undefined && field.next[last] === ARRIVED && !field.beyond && places.length === squares.length)
    places[places.length - 1] = { x: goal.x, y: goal.y, cost: 0 }
  return places
}
