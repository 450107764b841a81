// Sets the sounds of the vehicle and of the places around it, once per step.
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

const splashes = oncePer((landmarks: readonly Landmark[]) => ({
  parks: landmarks.filter(({ type }) => type === 'park'),
  pools: landmarks.filter(({ type }) => type === 'pool'),
}))

/** The loudness of the nearest place: 1 up to `near` px away, 0 from `far` px on. */
function loudness(places: Point[], { x, y }: Point, near: number, far: number) {
  let nearest = Number.POSITIVE_INFINITY
  for (let i = 0; i < places.length; i++) nearest = Math.min(nearest, Math.hypot(places[i].x - x, places[i].y - y))
  return clamp01((far - nearest) / (far - near))
}

const routeOf = oncePer(measureRoute)

/** The point's place on a pier, from 0 ashore to 1 at its end. The surf is louder farther out. */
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

/** The loudness of the fair's music at a place, 0 to 1. */
function djLevel({ x, y }: Point): number {
  let loudest = 0
  for (const ride of world.ATTRACTIONS) {
    if (ride.kind === 'dj') loudest = Math.max(loudest, 1 - Math.hypot(ride.x - x, ride.y - y) / DJ_REACH)
  }
  return loudest * loudest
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
}
