// What is heard of the vehicle and of the places around it, told to the sound engine once per step.
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { clamp01 } from '../../basics/clamp.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { own } from '../../basics/own.ts'
import { distanceAlong, measureRoute, type Point } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import { Surface } from '../../world/enums.ts'
import type { Landmark } from '../../world/manifestTypes.ts'
import { nearestOnPolyline } from '../../world/nearestOnPolyline.ts'
import { vehicleCatalog } from '../data/vehicles.ts'
import { controls } from '../drive/controls.ts'
import { footing } from '../drive/footing.ts'
import { state } from '../state.ts'
import { CLEAR_PX, isTrainComing, isTrainNear } from '../town/trains.ts'

const splashes = oncePer((landmarks: readonly Landmark[]) => ({
  parks: landmarks.filter(({ type }) => type === 'park'),
  pools: landmarks.filter(({ type }) => type === 'pool'),
}))

/** Full at `near` px and nearer, silent from `far` on. */
function loudness(places: Point[], { x, y }: Point, near: number, far: number) {
  let nearest = Number.POSITIVE_INFINITY
  for (let i = 0; i < places.length; i++) nearest = Math.min(nearest, Math.hypot(places[i].x - x, places[i].y - y))
  return clamp01((far - nearest) / (far - near))
}

const routeOf = oncePer(measureRoute)

/** How far out on a pier the point lies, 0 to 1: the surf grows toward the sea. */
function pierSeawardFactor({ x, y }: Point, surface: Surface): number {
  let farthest = 0
  if (surface !== Surface.BRIDGE) return farthest
  for (const { pts, w } of world.PIERS) {
    const foot = nearestOnPolyline(pts, x, y)
    const route = routeOf(pts)
    if (foot.d < w) farthest = Math.max(farthest, distanceAlong(route, foot) / route.total)
  }
  return farthest
}

const DJ_REACH = 640

/** How loud the fair's music is there, 0 to 1. */
function djLevel({ x, y }: Point): number {
  let loudest = 0
  for (const ride of world.ATTRACTIONS) {
    if (ride.kind === 'dj') loudest = Math.max(loudest, 1 - Math.hypot(ride.x - x, ride.y - y) / DJ_REACH)
  }
  return loudest * loudest
}

let inTrainsWay = false

/** A train blows its horn once for whoever is on the track before it. */
function hearTrain() {
  const { p } = state
  const was = inTrainsWay
  inTrainsWay = !footing.handling.feelsBanks && isTrainNear(p) && isTrainComing(p.x, p.y, CLEAR_PX)
  if (inTrainsWay && !was) SoundEngine.play('horn')
}

export function soundRun() {
  const { p, veh, vehicleKey, carrying } = state
  const { parks, pools } = splashes(world.LANDMARKS)
  SoundEngine.engine(veh.top ? p.speed / veh.top : 1, controls.boost > 0, vehicleKey)
  SoundEngine.drift(p.drift > 0.4 && p.speed > 80 ? p.drift : 0)
  SoundEngine.iceCream(carrying !== null && own(vehicleCatalog.vehicles, vehicleKey)?.jingle === true)
  SoundEngine.fountain(loudness(parks, p, 60, 220))
  SoundEngine.pool(loudness(pools, p, 100, 340))
  SoundEngine.waves(footing.afloat ? 1 : pierSeawardFactor(p, footing.surface))
  SoundEngine.dj(djLevel(p))
  hearTrain()
}
