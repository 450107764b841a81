// Everything that stands or lies on the ground, from the soil up to the street names.

import { world } from '../../world/current.ts'
import { RoadClassRank } from '../../world/enums.ts'
import type { TileRoad } from '../../world/tileTypes.ts'
import { type Ctx, drawing, type ViewRect } from './drawing.ts'
import { blendWeatherPalette, buildingColors, materials } from './palettes.ts'
import { boxesOverlap, polylinePath } from './shapes.ts'

export function drawWorldLayers(view: ViewRect, _t: number) {
  const ctx = drawing.currentContext as Ctx
  const { land, sand } = blendWeatherPalette()
  ctx.fillStyle = land
  for (const pts of world.LAND_POLYS) ctx.fill(polylinePath(pts, true))
  ctx.fillStyle = sand
  for (const pts of world.BEACHES) ctx.fill(polylinePath(pts, true))

  const tiles = world.visibleTiles(view.x0, view.y0, view.x1, view.y1)
  const roads = tiles
    .flatMap((tile) => tile.roads)
    .filter((road) => boxesOverlap(road.aabb, view, road.w + 6))
    .sort((a, b) => (RoadClassRank[a.cls] ?? 0) - (RoadClassRank[b.cls] ?? 0))
  strokeRoads(ctx, roads, materials.street.acera, 2 * world.ACERA_PX)
  strokeRoads(ctx, roads, materials.street.asphalt, 0)
  for (const tile of tiles) {
    for (const building of tile.buildings) {
      if (!boxesOverlap(building.aabb, view, 8)) continue
      ctx.fillStyle = buildingColors(building)?.color ?? building.color
      ctx.fill(polylinePath(building.pts, true))
    }
  }
}

function strokeRoads(ctx: Ctx, roads: TileRoad[], ink: string, wider: number) {
  ctx.strokeStyle = ink
  ctx.lineCap = ctx.lineJoin = 'round'
  for (const road of roads) {
    ctx.lineWidth = road.w + wider
    ctx.stroke(polylinePath(road.pts))
  }
  ctx.lineCap = 'butt'
  ctx.lineJoin = 'miter'
}
