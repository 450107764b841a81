// All figures that live around the camera. The rows are refreshed from top to bottom. Walkers come after the crowds in the same
// list, and only fill it up.
import { populationTargets as targets } from '../data/npcTypes.ts'
import {
  animals,
  beachGames,
  boats,
  gullFlocks,
  gulls,
  pedestrians,
  schools,
  type TrafficCar,
  traffic,
  trains,
  vendors,
} from '../figures.ts'
import { state } from '../state.ts'
import { spawnAnimal, stepAnimal } from './animals.ts'
import { fillBalneario } from './baths.ts'
import { refreshBeachGames, stepBeachBall } from './beachGames.ts'
import { stepBus } from './buses.ts'
import { placeEditorEntities, placeExpectedCharacters } from './editorFigures.ts'
import { followRoute } from './editorRoutes.ts'
import { fillFields } from './fieldCrowds.ts'
import { spawnGull, spawnGullFlock, stepGull, stepGullFlock } from './gulls.ts'
import { forgetTown, type Kind, keepUp, type Thing } from './keepUp.ts'
import { stepPerson } from './movements.ts'
import { refreshPierFishers } from './pierFishers.ts'
import { spawnSeaBoat, spawnTunaSchool, stepSeaBoat, stepTunaSchool } from './seaBoats.ts'
import { fillSurfaceCrowds } from './surfaceCrowds.ts'
import { keepRadius, streetKeepRadius } from './surroundings.ts'
import { catchTuna, driveIntoFlock, snatch, startle } from './touches.ts'
import { spawnTraffic, stepTraffic } from './traffic.ts'
import { spawnTrain, stepTrain } from './trains.ts'
import { spawnVendor } from './vendors.ts'
import { spawnPedestrian } from './walkers.ts'

/** Figures that come in groups have a `fill` function. Most are pedestrians, whose steps are in the pedestrians' own row. */
interface Crowd<T> extends Partial<Pick<Kind<T>, 'list' | 'step' | 'touchPlayer'>> {
  fill: () => void
}

type Row<T> = Kind<T> | Crowd<T>

const row = <T extends Thing>(entry: Row<T>) => entry as unknown as Row<Thing>

const flocksOfTheStage = () => state.stage?.hazards?.gullFlocks ?? targets.gullFlocks

/** The nearest of this many candidates is taken, so that the streets near the player are the liveliest. */
const NEAREST_OF = 4

const town = [
  row({
    list: traffic,
    target: () => targets.traffic,
    keepWithin: streetKeepRadius,
    spawn: spawnTraffic,
    step: stepVehicle,
  }),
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
    keepWithin: streetKeepRadius,
    spawn: spawnPedestrian,
    choice: NEAREST_OF,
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

function stepVehicle(car: TrafficCar, dt: number, withPlayer: boolean) {
  if (car.route) followRoute(car, car.route, dt)
  else if (car.kind === 'bus') stepBus(car, dt, withPlayer)
  else stepTraffic(car, dt, withPlayer)
}

/** Adds and removes figures around the anchor. Called once per frame. */
export function refreshPopulation() {
  for (const entry of town) {
    if (entry.fill) entry.fill()
    else keepUp(entry)
  }
}

/** Moves all figures. They don't react to the player behind the menus, nor after a won run. */
export function stepTown(dt: number, withPlayer: boolean) {
  for (const { list, step, touchPlayer } of town) {
    if (!list) continue
    // The length is read anew each time, since passengers who get off a bus join the list meanwhile.
    for (let i = 0; i < list.length; i++) {
      step?.(list[i], dt, withPlayer)
      if (withPlayer && !state.won) touchPlayer?.(list[i], dt)
    }
  }
}

/** Empties the town for a new run. The vehicles go before the map editor's figures come, since some of those drive. */
export function emptyTown() {
  forgetTown()
  traffic.length = trains.length = 0
  // Ball games go together with their players.
  pedestrians.length = beachGames.length = 0
  placeEditorEntities()
  gulls.length = boats.length = 0
}
