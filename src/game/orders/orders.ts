// Chooses the next customer, their place on a street, and the open kiosks.
import { oncePer } from '../../basics/oncePer.ts'
import { distance, type Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { Customer, Landmark } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { pointInFlatRing } from '../../world/polygon.ts'
import { ORDER_RADIUS } from '../data/reach.ts'
import { type PendingOrder, state } from '../state.ts'
import { districtOpen } from '../story/districts.ts'
import { learnsOrders } from '../story/tutorial.ts'
import { customerPool, DEFAULT_PRODUCT } from './products.ts'

/** Customers within this many px of an open kiosk are served first. */
const KIOSK_NEIGHBOURHOOD = 2600
/** In arcade mode, which is played against the clock, customers live at most this many px away. */
const LONGEST_ARCADE_WAY = 12_000
/** The delivery point lies at least this many px west of the westmost wall. */
const WALL_MARGIN = 30

const found = <T>(thing: T | undefined): thing is T => thing !== undefined

/** Whether the kiosk sells anything now. In the tutorial only copaluz is sold, and only in the lessons about orders. */
const serves = ({ product }: Landmark) => state.mode !== 'tutorial' || (learnsOrders() && (product || DEFAULT_PRODUCT) === DEFAULT_PRODUCT)

export const activeKiosks = (): Landmark[] =>
  state.stage
    ? state.stage.kiosks.map(world.landmarkById).filter(found)
    : world.LANDMARKS.filter((landmark) => landmark.type === 'kiosk' && districtOpen(landmark) && serves(landmark))

/** Customers' places that turned out to have no street near, or none that can be loaded. */
const streetless = new Set<string>()
const placeOf = ({ x, y }: Point) => `${x}|${y}`

/** Whether land is near. Ground far out at sea is never loaded, so the search for a street there would never end. */
const nearLand = oncePer(
  ({ x, y }: Customer) =>
    !world.LAND_POLYS.length ||
    world.LAND_POLYS.some((coast) => pointInFlatRing(x, y, coast)) ||
    world.LAND_POLYS.some((coast) => nearestOnPolyline(coast, x, y, true).d <= ORDER_RADIUS),
  () => world,
)

/** Whether a vehicle can get there. The publisher may place customers anywhere, even in the sea or outside of the world. */
const canBeReached = (customer: Customer) => {
  const { x, y } = customer
  return x >= 0 && y >= 0 && x < world.W && y < world.H && nearLand(customer) && !streetless.has(placeOf(customer))
}

/** The customers in open districts. If none of the publisher's can be reached, the town's own customers order instead. */
function openCustomers() {
  const open = customerPool().filter((customer) => canBeReached(customer) && districtOpen(customer))
  return open.length ? open : world.CUSTOMERS.filter(districtOpen)
}

export const activeCustomers = (): Customer[] =>
  state.stage ? state.stage.customers.map(world.customerById).filter(found) : openCustomers()

/** The nearest place; of several equally near ones the first. */
function nearestOf<Place extends Point>(places: Place[], point: Point): Place | undefined {
  let closest: Place | undefined
  let nearest = Number.POSITIVE_INFINITY
  for (const place of places) {
    const away = distance(place, point)
    if (away >= nearest) continue
    nearest = away
    closest = place
  }
  return closest
}

export function nearestKiosk(point: Point) {
  const kiosk = nearestOf(activeKiosks(), point)
  return { kiosk, distance: kiosk ? distance(kiosk, point) : Number.POSITIVE_INFINITY }
}

/** The player is sent to another kiosk only if it's this many px nearer than the chosen one. */
const WORTH_TURNING = 60

/** Chooses the kiosk that the player is sent to, and keeps to it while no other is much nearer. */
export function chooseKiosk() {
  const { p, nextKiosk: chosen } = state
  const { kiosk, distance: nearest } = nearestKiosk(p)
  const keepsTo = chosen && chosen !== kiosk && distance(chosen, p) < nearest + WORTH_TURNING && activeKiosks().includes(chosen)
  if (!keepsTo) state.nextKiosk = kiosk ?? null
}

/** The x of the westmost wall; infinite without walls. */
export const barrierLimitX = () => Math.min(...state.barriers.map((barrier) => (barrier.mvp ? barrier.x0 : barrier.x)))

/** A point on a road near the place, and west of all walls. */
export function snapOrderPoint(x: number, y: number): Point {
  const limit = barrierLimitX() - WALL_MARGIN
  const reachable = (px: number, py: number) => px < limit && world.onRoad(Math.round(px), Math.round(py))
  const point = world.reachablePointNear(x, y, ORDER_RADIUS, reachable)
  return { x: Math.round(point.x), y: Math.round(point.y) }
}

/** The corners of the square in which a street is searched. */
const cornersAround = ({ x, y }: Point) =>
  [-ORDER_RADIUS, ORDER_RADIUS].flatMap((dy) => [-ORDER_RADIUS, ORDER_RADIUS].map((dx) => [x + dx, y + dy] as const))

export const streetsKnown = (place: Point) => cornersAround(place).every(([x, y]) => world.groundKnown(x, y))

/** Whether the place's streets can't come: without a network, only those of earlier visits are there. */
const isCutOff = (place: Point) => globalThis.navigator?.onLine === false && cornersAround(place).some(([x, y]) => world.groundFailed(x, y))

/** Refuses a customer, but only once: if they are chosen again, there is nobody else. */
function refuse(customer: Point): boolean {
  const place = placeOf(customer)
  const isNew = !streetless.has(place)
  streetless.add(place)
  return isNew
}

/**
 * Moves the order's customer to a street as soon as the streets are loaded, which may be after the run's start. Returns
 * false if there is no street near, so that another customer has to be chosen.
 */
export function snapOrder(order: PendingOrder): boolean {
  if (!order.awaitsStreets) return true
  if (!streetsKnown(order)) return !(isCutOff(order) && refuse(order))
  order.awaitsStreets = false
  const point = snapOrderPoint(order.x, order.y)
  if (!world.onRoad(point.x, point.y) && refuse(order)) return false
  Object.assign(order, point)
  return true
}

function take(customer: Customer | undefined) {
  if (customer) state.lastCustomerId = nameOf(customer)
  state.pendingOrder = customer ? { ...customer, awaitsStreets: true } : null
  if (state.pendingOrder && !snapOrder(state.pendingOrder)) nextOrder()
}

const nameOf = ({ id, name }: Customer) => id || name

/** The customers that pass the test, or all of them if none does. */
function prefer(customers: Customer[], test: (customer: Customer) => boolean) {
  const preferred = customers.filter(test)
  return preferred.length ? preferred : customers
}

const behindWall = ({ x }: Customer) => state.barriers.some((wall) => !wall.mvp && state.p.x < wall.x && x > wall.x)

export function nextOrder() {
  const { mode, p, lastCustomerId } = state
  const kiosks = activeKiosks()
  let customers = prefer(activeCustomers(), (customer) => !behindWall(customer))
  if (mode === 'arcade') customers = prefer(customers, (customer) => distance(customer, p) <= LONGEST_ARCADE_WAY)
  customers = prefer(customers, (customer) => kiosks.some((kiosk) => distance(customer, kiosk) < KIOSK_NEIGHBOURHOOD))
  customers = prefer(customers, (customer) => nameOf(customer) !== lastCustomerId)
  // Beginners lose many orders, so in the tutorial the nearest customer orders.
  take(mode === 'tutorial' ? nearestOf(customers, p) : customers[Math.floor(Math.random() * customers.length)])
}

/** Chooses the customer nearest to a place. The tutorial begins with this, so that its first order is always the same. */
export const orderNearestTo = (x: number, y: number) => take(nearestOf(activeCustomers(), { x, y }))
