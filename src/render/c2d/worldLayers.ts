// Everything that lies on the ground or grows and stands there, from the soil up to the street names.
import { isDark } from '../../game/sky.ts'
import { state } from '../../game/state.ts'
import { sunPosition } from '../../game/sun.ts'
import { world } from '../../world/current.ts'
import { RoadClassRank } from '../../world/enums.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { drawBuilding } from './buildings.ts'
import { type CameraView, type Ctx, drawing, type ViewRect } from './drawing.ts'
import { paintStreetLamps } from './lamps.ts'
import { drawMosaic, newMosaic } from './mosaic.ts'
import { blendWeatherPalette, materials } from './palettes.ts'
import { boxesOverlap, polylinePath } from './shapes.ts'
import { drawPiers } from './structures.ts'

/** How far a tall house's evening shadow falls, in world px. */
const LONGEST_SHADOW = 40

/** Counts into the page's profile, while it keeps one. */
function stopwatch() {
  const { __prof } = globalThis
  let mark = __prof ? performance.now() : 0
  return (name: string) => {
    if (!__prof) return
    const now = performance.now()
    __prof[name] = (__prof[name] ?? 0) + now - mark
    mark = now
  }
}

/** What neither moves nor changes but with the light. */
function paintStillTown(view: ViewRect) {
  const endSection = stopwatch()
  const tiles = world.visibleTiles(view.x0, view.y0, view.x1, view.y1)
  const roads: TileRoad[] = []
  for (const tile of tiles) for (const road of tile.roads) if (boxesOverlap(road.aabb, view, road.w + 6)) roads.push(road)
  roads.sort((a, b) => (RoadClassRank[a.cls] ?? 0) - (RoadClassRank[b.cls] ?? 0))
  strokePlainRoads(roads, materials.street.acera, 2 * world.ACERA_PX)
  strokePlainRoads(roads, materials.street.asphalt, 0)
  drawPiers(view, true)
  endSection('worldStreets')
  for (const tile of tiles) {
    for (const building of tile.buildings) if (boxesOverlap(building.aabb, view, LONGEST_SHADOW)) drawBuilding(building)
  }
  endSection('worldBuildings')
}

const stillTown = newMosaic(paintStillTown, LONGEST_SHADOW)

export function drawWorldLayers(view: ViewRect, _t: number, camera: CameraView) {
  const endSection = stopwatch()
  paintPlainGround()
  endSection('worldGround')
  drawMosaic(stillTown, camera, `${sunPosition().step}|${isDark()}|${state.weather}`)
  endSection('worldStill')
  paintStreetLamps(view)
  endSection('worldFlora')
}

type Outline = number[] & { _path?: Path2D }

function paintPlainGround() {
  const ctx = drawing.currentContext as Ctx
  const { land, sand } = blendWeatherPalette()
  for (const [ink, polygons] of [
    [land, world.LAND_POLYS],
    [sand, world.BEACHES],
  ] as const) {
    ctx.fillStyle = ink
    for (const pts of polygons as Outline[]) ctx.fill((pts._path ??= polylinePath(pts, true)))
  }
}

function strokePlainRoads(roads: TileRoad[], ink: string, wider: number) {
  const ctx = drawing.currentContext as Ctx
  ctx.strokeStyle = ink
  ctx.lineCap = ctx.lineJoin = 'round'
  for (const road of roads) {
    ctx.lineWidth = road.w + wider
    ctx.stroke(polylinePath(road.pts))
  }
  ctx.lineCap = 'butt'
  ctx.lineJoin = 'miter'
}
