// Proves that vehicles get everywhere they have to: the built world is flooded with the widest hull of the game.
import { vehicleCatalog } from '../../src/assets/vehicles.ts'
import { CLEARANCE, DELIVERY_RADIUS, ORDER_RADIUS, PICKUP_RADIUS, rideRadius } from '../../src/game/data/reach.ts'
import { handlings, hullRadius } from '../../src/game/drive/handling.ts'
import { type Medium, Surface } from '../../src/world/enums.ts'
import type { Attraction } from '../../src/world/manifestTypes.ts'
import { WALLS } from '../../src/world/surfaces.ts'
import type { TileBuilding } from '../../src/world/tileTypes.ts'
import { CELL } from '../build/frame.ts'
import { beside, every, lineLength, walk } from '../build/ground/lines.ts'
import { COLS, eachCellIn, eachCellNear, type Ground, groundAt, ROWS } from '../build/ground/raster.ts'
import { type BuiltWorld, worldGround } from '../build/output.ts'

/** This bit marks cells where the middle of a vehicle can't be. */
const SHUT = 0x80
const REACHED = 0x40
const CLASS = 0x3f

/** The offsets of the cells that a round hull touches if it stands in the middle of a cell. */
function hullCells(radius: number): [number, number][] {
  const cells: [number, number][] = []
  const reach = Math.ceil(radius / CELL)
  for (let dy = -reach; dy <= reach; dy++) {
    for (let dx = -reach; dx <= reach; dx++) {
      const gap = (cell: number) => Math.max(0, Math.abs(cell) * CELL - CELL / 2)
      if (Math.hypot(gap(dx), gap(dy)) < radius) cells.push([dx, dy])
    }
  }
  return cells
}

function shutBuildings(ground: Ground, buildings: Iterable<TileBuilding>, rides: Attraction[]) {
  const shut = (index: number) => (ground[index] |= SHUT)
  for (const { pts, ghost } of buildings) {
    if (ghost) continue
    eachCellNear([...pts, pts[0], pts[1]], CLEARANCE, shut)
    eachCellIn(pts, shut)
  }
  for (const ride of rides) eachCellNear([ride.x, ride.y, ride.x, ride.y], rideRadius(ride) + CLEARANCE, shut)
}

/** Whether a round hull has room at the place. Only the ground counts, not the buildings on it. */
export function fits(ground: Ground, x: number, y: number, radius: number, boat: boolean): boolean {
  const [col, row] = [Math.floor(x / CELL), Math.floor(y / CELL)]
  return hullCells(radius).every(([dx, dy]) => {
    const [c, r] = [col + dx, row + dy]
    if (c < 0 || r < 0 || c >= COLS || r >= ROWS) return false
    const surface = ground[r * COLS + c] & CLASS
    return boat ? surface === Surface.WATER : !WALLS.includes(surface)
  })
}

/** The radius of a hull, which is a little wider on a deck than on a street. */
interface Hull {
  street: number
  deck: number
}

/** Marks every cell that the middle of a land vehicle can reach from the place. */
export function flood(ground: Ground, x: number, y: number, hull: Hull) {
  const offsets = (radius: number) => hullCells(radius).map(([dx, dy]) => dy * COLS + dx)
  const [street, deck] = [offsets(hull.street), offsets(hull.deck)]
  const blocked = new Uint8Array(256)
  for (let value = 0; value < 256; value++) blocked[value] = WALLS.includes(value & CLASS) ? 1 : 0
  const margin = Math.ceil(hull.deck / CELL)
  const free = (index: number) => {
    if (ground[index] & (SHUT | REACHED)) return false
    const col = index % COLS
    if (col < margin || col >= COLS - margin || index < margin * COLS || index >= (ROWS - margin) * COLS) return false
    const around = (ground[index] & CLASS) === Surface.BRIDGE ? deck : street
    for (let i = 0; i < around.length; i++) if (blocked[ground[index + around[i]]]) return false
    return true
  }

  let edge: number[] = []
  // If the start touches a wall, the flood begins at a free cell beside it.
  eachCellNear([x, y, x, y], 12, (index) => {
    if (!edge.length && free(index)) edge.push(index)
  })
  for (const index of edge) ground[index] |= REACHED
  while (edge.length) {
    const next: number[] = []
    for (const index of edge) {
      for (const step of [-1, 1, -COLS, COLS]) {
        if (!free(index + step)) continue
        ground[index + step] |= REACHED
        next.push(index + step)
      }
    }
    edge = next
  }
}

/** Whether the flood came within `px` of the place. */
export function reachedWithin(ground: Ground, x: number, y: number, px: number): boolean {
  let found = false
  eachCellNear([x, y, x, y], px, (index) => {
    if (ground[index] & REACHED) found = true
  })
  return found
}

function clearFlood(ground: Ground) {
  for (let i = 0; i < ground.length; i++) ground[i] &= ~REACHED
}

const vehicles = Object.values(vehicleCatalog.vehicles)
const widest = (medium: Medium) => Math.max(...vehicles.filter((vehicle) => vehicle.medium === medium).map(({ h }) => h))
const hullOn = (medium: Medium, surface: Surface) => hullRadius(widest(medium), handlings[medium].hull(surface))
const CAR = { street: hullOn('land', Surface.ROAD), deck: hullOn('land', Surface.BRIDGE) }
const BOAT_RADIUS = hullOn('water', Surface.WATER)
/** Less than the game allows, so that players don't have to touch the kerb. */
const DELIVERY_PX = DELIVERY_RADIUS - 6

/** Vehicles have to reach every kiosk, every stadium and every possible delivery point, and boats the far shore. */
export function* reachFaults({ manifest, tiles }: BuiltWorld) {
  const ground = worldGround(tiles)
  const buildings = new Map<string, TileBuilding>()
  for (const tile of tiles) for (const building of tile.buildings) buildings.set(building.pts.join(), building)
  shutBuildings(ground, buildings.values(), manifest.attractions ?? [])

  const kiosks = manifest.landmarks.filter(({ type }) => type === 'kiosk')
  const start = kiosks.find(({ id }) => id === 'kios_paseo1')!.spawn!
  const pier = kiosks.find(({ id }) => id === 'kios_faro')!.spawn!
  flood(ground, ...pier, CAR)
  if (!reachedWithin(ground, ...start, PICKUP_RADIUS)) yield `from the pier of the lighthouse (${pier}) no vehicle gets into the town`
  clearFlood(ground)

  flood(ground, ...start, CAR)
  for (const { id, x, y } of kiosks)
    if (!reachedWithin(ground, x, y, PICKUP_RADIUS)) yield `no vehicle comes within ${PICKUP_RADIUS} px of the kiosk ${id} (${x}, ${y})`
  for (const { id, x, y } of manifest.customers) {
    let streets = 0
    const lost: string[] = []
    for (let py = y - ORDER_RADIUS + 2; py < y + ORDER_RADIUS; py += CELL) {
      for (let px = x - ORDER_RADIUS + 2; px < x + ORDER_RADIUS; px += CELL) {
        const surface = groundAt(ground, px, py) & CLASS
        if (Math.hypot(px - x, py - y) > ORDER_RADIUS || (surface !== Surface.ROAD && surface !== Surface.BRIDGE)) continue
        streets++
        if (!reachedWithin(ground, px, py, DELIVERY_PX)) lost.push(`${px}, ${py}`)
      }
    }
    if (!streets) yield `the customer ${id} (${x}, ${y}) has no street within ${ORDER_RADIUS} px`
    if (lost.length) yield `near the customer ${id} an order can fall on ${lost.length} places that no vehicle reaches, such as ${lost[0]}`
  }

  for (const { cx, cy } of manifest.stadiums ?? [])
    if (!reachedWithin(ground, cx, cy, CELL)) yield `no vehicle gets onto the pitch at ${cx}, ${cy}, where coins fall`

  for (const { id, route, channel, oneWay } of manifest.ferries ?? []) {
    if (!oneWay || !channel) continue
    const length = lineLength(route)
    const steps = walk(route, every(4, length - 60, 70))
    for (const [i, place] of steps.entries()) {
      const [x, y] = beside(place, channel.off[Math.round((70 + i * 4) / channel.pitch)])
      if (fits(ground, x, y, BOAT_RADIUS * 2, true)) continue
      yield `the boat of "${id}" runs aground ${70 + i * 4} px from its berth, at ${Math.round(x)}, ${Math.round(y)}`
      break
    }
  }
}
