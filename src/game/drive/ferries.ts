// Ferries lie at their berths until the player has stood on the deck for a while. Then they sail their route and come back.
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { measureRoute, type Pose, pointAlong, type Route } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { ChannelData, FerryRoute } from '../../world/manifestTypes.ts'
import { FERRY_DECK_LENGTH_PX, FERRY_DECK_WIDTH_PX, FERRY_DOCK_OFFSET_PX } from '../../world/scale.ts'
import type { RunVehicle } from '../data/vehicles.ts'
import type { PlayerBody } from '../state.ts'

export const FERRY_WAIT_SECONDS = 7
export const FERRY_SPEED_DEFAULT = 82

export interface Ferry extends Pose, Route {
  id: string
  name: string
  destination?: string
  vesselName: string
  doubleEnded: boolean
  /** The length and the width of the deck. */
  dl: number
  dw: number
  /** The distance along the route at which the ferry berths. */
  dock: number
  /** The ferry stays at the far shore until the player takes it back. */
  oneWay: boolean
  /** The shape of the buoyed lane along the route. */
  channel?: ChannelData
  v: number
  /** The ferry's distance along the route. */
  s: number
  phase: 'docked' | 'out' | 'back'
  /** For how many seconds the player has stood on the docked ferry. */
  wait: number
  /** The ferry has come back, and doesn't sail again in this run. One-way ferries sail as often as the player likes. */
  used: boolean
  /** The ferry is docked at the far end. */
  far: boolean
  /** The ferry's movement and turn in the last step. */
  dx: number
  dy: number
  da: number
  /** Each is raised once, and lowered when a player on the deck has been told. */
  justSailed: boolean
  justHome: boolean
}

function makeFerry(route: FerryRoute): Ferry {
  const dock = route.dockS ?? FERRY_DOCK_OFFSET_PX
  return {
    id: route.id,
    name: route.name,
    destination: route.destination,
    vesselName: route.vesselName ?? route.name,
    doubleEnded: route.doubleEnded === true,
    ...measureRoute(route.route),
    x: route.berth[0],
    y: route.berth[1],
    a: route.ang,
    dl: route.deck?.[0] ?? FERRY_DECK_LENGTH_PX,
    dw: route.deck?.[1] ?? FERRY_DECK_WIDTH_PX,
    dock,
    oneWay: route.oneWay === true,
    channel: route.channel,
    v: route.speed || FERRY_SPEED_DEFAULT,
    s: dock,
    phase: 'docked',
    wait: 0,
    used: false,
    far: false,
    dx: 0,
    dy: 0,
    da: 0,
    justSailed: false,
    justHome: false,
  }
}

const ferriesOn = oncePer((routes: readonly FerryRoute[]) => routes.map(makeFerry))

export const ferryList = () => ferriesOn(world.FERRIES)

/** The ferry's place on its route. Bow and stern follow the route, so that the ferry turns bit by bit at the route's corners. */
export function ferryPointAt(ferry: Ferry, s: number): Pose {
  const { x, y } = pointAlong(ferry, s)
  const bow = pointAlong(ferry, s + ferry.dl / 2)
  const stern = pointAlong(ferry, s - ferry.dl / 2)
  return { x, y, a: Math.atan2(bow.y - stern.y, bow.x - stern.x) }
}

export const ferryHeading = (angle: number, back: boolean, doubleEnded: boolean) => (back && !doubleEnded ? angle + Math.PI : angle)

/** The ferry on whose deck the point lies. */
export function ferryAt(x: number, y: number): Ferry | undefined {
  const list = ferryList()
  for (let i = 0; i < list.length; i++) {
    const ferry = list[i]
    const dx = x - ferry.x
    const dy = y - ferry.y
    const reach = ferry.dl + ferry.dw
    if (dx > reach || dx < -reach || dy > reach || dy < -reach) continue
    const cos = Math.cos(ferry.a)
    const sin = Math.sin(ferry.a)
    if (Math.abs(dx * cos + dy * sin) <= ferry.dl / 2 && Math.abs(dy * cos - dx * sin) <= ferry.dw / 2) return ferry
  }
}

function dockAt(ferry: Ferry, s: number, far: boolean) {
  Object.assign(ferry, { s, far, phase: 'docked', wait: 0, used: false, dx: 0, dy: 0, da: 0, justSailed: false, justHome: false })
  Object.assign(ferry, ferryPointAt(ferry, s))
  ferry.a = ferryHeading(ferry.a, far, ferry.doubleEnded)
}

export function resetFerries() {
  for (const ferry of ferryList()) dockAt(ferry, ferry.dock, false)
}

/** Puts it there at once: a ferry that sailed there in one step would take along a player who stands where it lay. */
export const dockAtFarEnd = (ferry: Ferry) => dockAt(ferry, ferry.total, true)

function sail(ferry: Ferry, dt: number, ridden: boolean) {
  // A rider who drives ashore just as the ferry leaves finds it there again. It's the only way home from the far shore.
  if (ferry.phase !== 'docked' && ferry.oneWay && !ridden) ferry.phase = ferry.s < ferry.total / 2 ? 'back' : 'out'
  if (ferry.phase === 'docked') {
    ferry.wait = ridden && !ferry.used ? ferry.wait + dt : 0
    if (ferry.wait < FERRY_WAIT_SECONDS) return
    ferry.phase = ferry.far ? 'back' : 'out'
    ferry.wait = 0
    ferry.justSailed = true
  } else if (ferry.phase === 'out') {
    ferry.s += ferry.v * dt
    if (ferry.s < ferry.total) return
    ferry.s = ferry.total
    ferry.far = ferry.oneWay
    ferry.phase = ferry.oneWay ? 'docked' : 'back'
  } else {
    ferry.s -= ferry.v * dt
    if (ferry.s > ferry.dock) return
    ferry.s = ferry.dock
    ferry.phase = 'docked'
    ferry.far = false
    ferry.used = !ferry.oneWay
    ferry.justHome = true
  }
}

export function stepFerries(dt: number, ridden: Ferry | undefined) {
  for (const ferry of ferryList()) {
    sail(ferry, dt, ferry === ridden)
    const { x, y, a } = ferryPointAt(ferry, ferry.s)
    const heading = ferryHeading(a, ferry.phase === 'back' || ferry.far, ferry.doubleEnded)
    ferry.dx = x - ferry.x
    ferry.dy = y - ferry.y
    ferry.da = shortestTurn(heading - ferry.a)
    ferry.x = x
    ferry.y = y
    ferry.a = heading
  }
}

/** The least px between a vehicle's body and the deck's edge. Nearer ones would touch the water's cells. */
const RAIL_PX = 2

/**
 * A vehicle on the deck moves and turns with it. One that stood half on the gangway is taken aboard whole, or the ferry would
 * leave without it, and no road leads home from the far shore.
 */
export function carryOnFerry(ferry: Ferry, body: Pick<PlayerBody, 'x' | 'y' | 'a'>, { w, h }: Pick<RunVehicle, 'w' | 'h'>) {
  const { dx, dy, dl, dw } = ferry
  // A ferry with one bow turns round at once when it docks. Its rider stays at their place, facing the land.
  const da = Math.abs(ferry.da) > Math.PI / 2 ? shortestTurn(ferry.da + Math.PI) : ferry.da
  if (!dx && !dy && !da) return
  const ox = body.x - (ferry.x - dx)
  const oy = body.y - (ferry.y - dy)
  const before = ferry.a - da
  const turn = body.a - before
  const [along, across] = [Math.abs(Math.cos(turn)), Math.abs(Math.sin(turn))]
  const farAhead = Math.max(0, (dl - along * w - across * h) / 2 - RAIL_PX)
  const farAside = Math.max(0, (dw - across * w - along * h) / 2 - RAIL_PX)
  const ahead = clamp(ox * Math.cos(before) + oy * Math.sin(before), -farAhead, farAhead)
  const aside = clamp(oy * Math.cos(before) - ox * Math.sin(before), -farAside, farAside)
  const cos = Math.cos(ferry.a)
  const sin = Math.sin(ferry.a)
  body.x = ferry.x + ahead * cos - aside * sin
  body.y = ferry.y + ahead * sin + aside * cos
  body.a += da
}
