// Draws houses. A view of the town holds a hundred, so each house's recipe is worked out once. Its result is kept as paths that
// are already cut to the house's outline, so that they can be filled without a clip.
import { structures } from '../../assets/structures.ts'
import { isDark } from '../../game/sky/sky.ts'
import { PX_PER_M } from '../../world/scale.ts'
import type { TileBuilding, TileRecord } from '../../world/tileTypes.ts'
import { addCoats, type Coat } from './coats.ts'
import { lerpColor } from './colors.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { hallCoats, isHall } from './halls.ts'
import { buildingColors } from './palettes.ts'
import type { Vars } from './parts/formula.ts'
import { buildingHeightM, shadowForHeight } from './shadows.ts'
import { boxesOverlap, cutToBox, polylinePath, strokePath } from './shapes.ts'

interface House {
  outline: Path2D
  wall: string
  heightM: number
  coats: Coat[]
}

type Built = TileBuilding & { _house?: House }
const recipe = structures.building
/** Marks the paths of windows, whose ink changes with the light. */
const WINDOWS = 'windows'

function coatsOf({ pts, aabb }: TileBuilding, heightM: number, inks: Vars): Coat[] {
  if (isHall(aabb)) return hallCoats(pts, heightM * PX_PER_M, inks)
  const coats: Coat[] = []
  const { x0, y0, x1, y1 } = aabb
  addCoats(coats, recipe, { ...inks, bw: x1 - x0, bh: y1 - y0 }, (x, y, w, h) =>
    cutToBox(pts, { x0: x0 + x, y0: y0 + y, x1: x0 + x + w, y1: y0 + y + h }),
  )
  return coats
}

function houseOf(building: Built): House {
  if (!building._house) {
    const colors = buildingColors(building)
    const wall = colors?.color ?? (building.color || recipe.inks.fallback)
    const roof = colors?.roof ?? (building.roof || recipe.inks.roof)
    const heightM = buildingHeightM(building)
    building._house = {
      outline: polylinePath(building.pts, true),
      wall,
      heightM,
      coats: coatsOf(building, heightM, {
        wall,
        // A roof in the colour of its wall would look like more wall, so it gets darker.
        roof: roof === wall ? lerpColor(wall, recipe.inks.roofShade, 0.35) : roof,
        windows: !!(colors?.wnd ?? building.wnd),
        windowInk: WINDOWS,
      }),
    }
  }
  return building._house
}

export function drawBuilding(building: TileBuilding) {
  const ctx = drawing.currentContext
  const { outline, wall, heightM, coats } = houseOf(building)
  const { dx, dy, alpha } = shadowForHeight(heightM)
  ctx.globalAlpha = alpha
  ctx.fillStyle = recipe.inks.shadow
  ctx.translate(dx, dy)
  ctx.fill(outline)
  ctx.translate(-dx, -dy)
  ctx.globalAlpha = 1
  ctx.fillStyle = wall
  ctx.fill(outline)
  for (const { ink, path } of coats) {
    ctx.fillStyle = ink !== WINDOWS ? ink : isDark() ? recipe.inks.windowsNight : recipe.inks.windowsDay
    ctx.fill(path)
  }
  strokePath(ctx, outline, recipe.inks.outline, 1)
}

export function paintHouses(view: ViewRect, tiles: readonly TileRecord[]) {
  for (const { buildings } of tiles) {
    for (const building of buildings) if (boxesOverlap(building.aabb, view, 0)) drawBuilding(building)
  }
}
