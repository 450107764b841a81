// The camera's tour behind the menus: it glides to and fro over the old town.
import { oncePer } from '../../basics/oncePer.ts'
import { measureRoute, pointAlong } from '../../basics/route.ts'
import { world } from '../../world/current.ts'
import type { World } from '../../world/world.ts'
import { traffic } from '../figures.ts'
import { state } from '../state.ts'
import { setPopulationAnchor } from '../town/surroundings.ts'
import { emptyTown, refreshPopulation } from '../town/town.ts'
import { stepWorldEntities } from './entities.ts'

/** The landmarks of the tour, each with a place for worlds without it. */
const attractStops = [
  { id: 'kios_faro', x: 12041, y: 10059 },
  { id: 'carmenig', x: 13430, y: 9958 },
  { id: 'estadio', x: 14327, y: 9874 },
  { id: 'tioga', x: 14010, y: 10046 },
  { id: 'kios_paseo1', x: 15414, y: 10154 },
  { id: 'catedral', x: 15034, y: 9642 },
  { id: 'mercado', x: 15734, y: 9218 },
  { id: 'estadio_playitas', x: 16184, y: 9432 },
  { id: 'kios_play', x: 16530, y: 9518 },
]

const SPEED = 40

let touredSeconds = 0

const pathIn = oncePer(({ landmarkById }: World) =>
  measureRoute(
    attractStops.flatMap((stop) => {
      const { x, y } = landmarkById(stop.id) ?? stop
      return [x, y]
    }),
  ),
)

export const attractPath = () => pathIn(world)

export function setAttract(on: boolean) {
  state.attract = on
  if (!on) return
  if (!traffic.length) emptyTown()
  state.weather = 'sunset'
}

export function stepAttract(dt: number) {
  const { cam } = state
  touredSeconds += dt
  const way = attractPath()
  const s = (touredSeconds * SPEED) % (2 * way.total)
  const { x, y } = pointAlong(way, s < way.total ? s : 2 * way.total - s)
  cam.x = x
  cam.y = y
  cam.shake = 0
  world.update(cam.x, cam.y)
  setPopulationAnchor(cam.x, cam.y)
  refreshPopulation()
  stepWorldEntities(dt, false)
}
