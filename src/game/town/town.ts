// Everybody who lives around the camera. Rows are refreshed from top to bottom: whoever stands later fills what those
// before have left, so walkers come after the crowds that share their list.
import { Surface } from '../../world/enums.ts'
import { populationTargets as targets } from '../data/npcTypes.ts'
import {
  animals,
  beachGames,
  boats,
  gullFlocks,
  gulls,
  type Pedestrian,
  pedestrians,
  schools,
  type TrafficCar,
  traffic,
  trains,
  vendors,
} from '../figures.ts'
import { state } from '../state.ts'
import { spawnAnimal, spawnVendor, stepAnimal } from './animals.ts'
import { fillBalneario, stepSwimmer } from './baths.ts'
import { refreshBeachGames, stepBeachBall, stepBeachPlayer } from './beachGames.ts'
import { stepBus, stepPassenger } from './buses.ts'
import { placeEditorEntities, placeExpectedCharacters } from './editorFigures.ts'
import { followRoute } from './editorRoutes.ts'
import { fillFields, stepFieldCrowd } from './fieldCrowds.ts'
import { spawnGull, spawnGullFlock, stepGull, stepGullFlock } from './gulls.ts'
import { refreshPierFishers } from './pierFishers.ts'
import { spawnSeaBoat, spawnTunaSchool, stepSeaBoat, stepTunaSchool } from './seaBoats.ts'
import { fillSurfaceCrowds } from './surfaceCrowds.ts'
import { keepRadius, spawnMin, toAnchor } from './surroundings.ts'
import { catchTuna, crash, driveIntoFlock, snatch, startle } from './touches.ts'
import { spawnTraffic, stepTraffic } from './traffic.ts'
import { spawnTrain, stepTrain } from './trains.ts'
import { spawnPedestrian, stepPedestrian } from './walkers.ts'
import { wanderOnClasses } from './wander.ts'

interface Thing {
  x: number
  y: number
  dead?: boolean
  persistent?: boolean
}

/** Things of one kind come one by one until the list holds `target`, and go when they are farther than `keepWithin`. */
interface Kind<T> {
  list: T[]
  target: () => number
  keepWithin: number
  spawn: () => T | undefined
  step?: (thing: T, dt: number) => void
  touchPlayer?: (thing: T, dt: number) => void
  fill?: undefined
}

/** Those who come together have a rule of their own. Most of them are pedestrians, who step with all others. */
interface Crowd<T> extends Partial<Pick<Kind<T>, 'list' | 'step' | 'touchPlayer'>> {
  fill: () => void
}

type Row<T> = Kind<T> | Crowd<T>

const row = <T extends Thing>(entry: Row<T>) => entry as unknown as Row<Thing>

const flocksOfTheStage = () => state.stage?.hazards?.gullFlocks ?? targets.gullFlocks

const town = [
  row({ list: traffic, target: () => targets.traffic, keepWithin: keepRadius, spawn: spawnTraffic, step: stepVehicle, touchPlayer: crash }),
  row({ fill: placeExpectedCharacters }),
  row({ fill: fillFields }),
  row({ fill: fillBalneario }),
  row({ fill: refreshPierFishers }),
  row({ fill: fillSurfaceCrowds }),
  row({ list: beachGames, fill: refreshBeachGames, step: stepBeachBall }),
  row({ list: trains, target: () => targets.trains, keepWithin: keepRadius + 600, spawn: spawnTrain, step: stepTrain }),
  row({
    list: pedestrians,
    target: () => targets.pedestrians,
    keepWithin: keepRadius,
    spawn: spawnPedestrian,
    step: stepPerson,
    touchPlayer: startle,
  }),
  row({ list: vendors, target: () => targets.vendors, keepWithin: keepRadius, spawn: spawnVendor }),
  row({ list: animals, target: () => targets.animals, keepWithin: keepRadius, spawn: spawnAnimal, step: stepAnimal }),
  row({ list: gulls, target: () => targets.gulls, keepWithin: keepRadius, spawn: spawnGull, step: stepGull, touchPlayer: snatch }),
  row({
    list: gullFlocks,
    target: flocksOfTheStage,
    keepWithin: keepRadius,
    spawn: spawnGullFlock,
    step: stepGullFlock,
    touchPlayer: driveIntoFlock,
  }),
  row({ list: boats, target: () => targets.boats, keepWithin: keepRadius + 400, spawn: spawnSeaBoat, step: stepSeaBoat }),
  row({
    list: schools,
    target: () => targets.schools,
    keepWithin: keepRadius + 600,
    spawn: spawnTunaSchool,
    step: stepTunaSchool,
    touchPlayer: catchTuna,
  }),
]

function stepVehicle(car: TrafficCar, dt: number) {
  if (car.editorRoute) followRoute(car, dt)
  else if (car.kind === 'bus') stepBus(car, dt)
  else stepTraffic(car, dt)
}

/** What somebody is tells how they move; the first that fits counts. */
function stepPerson(person: Pedestrian, dt: number) {
  if (person.editorRoute) {
    person.ph += 6 * dt
    followRoute(person, dt)
  } else if (person.stationary) person.ph += 2 * dt
  else if (person.bus) stepPassenger(person, dt)
  else if (person.road) stepPedestrian(person, dt)
  else if (person.field) stepFieldCrowd(person, dt)
  else if (person.swim) stepSwimmer(person, dt)
  else if (person.game) stepBeachPlayer(person, dt)
  else {
    person.ph += 6 * dt
    wanderOnClasses(person, dt, person.cls ?? SIDEWALK, 0.03)
  }
}

const SIDEWALK = [Surface.ACERA]

/** Lists for which no place was found the last time. They try once a frame until there is one. */
const barren = new Set<Thing[]>()

/** Lists that have been full: who comes later doesn't pop up before the player's eyes. */
const settled = new Set<Thing[]>()

/** Of so many who could come, the nearest does: the town is liveliest where the player looks. */
const CANDIDATES = 6

function nearestNewcomer({ list, spawn }: Kind<Thing>) {
  const closest = settled.has(list) ? spawnMin : 0
  let nearest: Thing | undefined
  for (let n = 0; n < CANDIDATES; n++) {
    const thing = spawn()
    if (thing && toAnchor(thing) >= closest && !(nearest && toAnchor(nearest) <= toAnchor(thing))) nearest = thing
  }
  return nearest
}

/** Drops whoever is done or far, in place and in order, and calls others until the list is full. */
function keepUp(row: Kind<Thing>) {
  const { list, target, keepWithin } = row
  let kept = 0
  for (const thing of list) if (!thing.dead && (thing.persistent || toAnchor(thing) <= keepWithin)) list[kept++] = thing
  list.length = kept
  const wanted = target()
  if (!wanted) list.length = 0
  if (list.length >= wanted) return
  for (let tries = barren.has(list) ? 1 : 3 * wanted; tries > 0 && list.length < wanted; tries--) {
    const thing = nearestNewcomer(row)
    if (thing) list.push(thing)
  }
  if (list.length >= wanted) settled.add(list)
  if (list.length > kept) barren.delete(list)
  else barren.add(list)
}

/** Once a frame, around the anchor. */
export function refreshPopulation() {
  for (const entry of town) {
    if (entry.fill) entry.fill()
    else keepUp(entry)
  }
}

/** Behind the menus the town lives on without the player. */
export function stepTown(dt: number, withPlayer: boolean) {
  for (const { list, step, touchPlayer } of town) {
    if (!list) continue
    // Whoever gets off a bus joins the list while it is walked through.
    for (let i = 0; i < list.length; i++) {
      step?.(list[i], dt)
      if (withPlayer) touchPlayer?.(list[i], dt)
    }
  }
}

export function clearTraffic() {
  traffic.length = trains.length = 0
}

/** A ball game goes with its players. */
export function clearPedestrians() {
  pedestrians.length = beachGames.length = 0
  placeEditorEntities()
}

export function clearGulls() {
  gulls.length = 0
}

export function clearBoats() {
  boats.length = 0
}

/** The people after the vehicles: with them come the map editor's, and some of those drive. */
export function emptyTown() {
  settled.clear()
  clearTraffic()
  clearPedestrians()
  clearGulls()
  clearBoats()
}
