// Houses. A town view holds a hundred of them, so a house's recipe is worked out once: what it paints is kept as paths
// that are already cut to the outline, and drawing fills them without a clip.
import { structures } from '../../assets/structures.ts'
import { isDark } from '../../game/sky/sky.ts'
import type { TileBuilding, TileRecord } from '../../world/tileTypes.ts'
import { lerpColor } from './colors.ts'
import { type Ctx, drawing, type ViewRect } from './drawing.ts'
import { buildingColors } from './palettes.ts'
import { buildingHeightM, shadowForHeight } from './shadows.ts'
import { boxesOverlap, cutToBox, polylinePath, strokePath } from './shapes.ts'
import { paintRecipe } from './structures.ts'

interface Coat {
  ink: string
  path: Path2D
}

interface House {
  outline: Path2D
  wall: string
  heightM: number
  coats: Coat[]
}

type Built = TileBuilding & { _house?: House }
const recipe = structures.building
/** Stands for the ink that changes with the light. */
const WINDOWS = 'windows'

/** Takes the recipe's rectangles in place of a canvas, cuts them to the outline and joins those of one ink. */
function coatsOf({ pts, aabb }: TileBuilding, roof: string, windows: boolean): Coat[] {
  const coats: Coat[] = []
  const cutter = {
    fillStyle: '',
    fillRect(x: number, y: number, w: number, h: number) {
      const box = { x0: aabb.x0 + x, y0: aabb.y0 + y, x1: aabb.x0 + x + w, y1: aabb.y0 + y + h }
      const piece = cutToBox(pts, box)
      if (piece.length < 6) return
      if (coats.at(-1)?.ink !== cutter.fillStyle) coats.push({ ink: cutter.fillStyle, path: new Path2D() })
      coats.at(-1)?.path.addPath(polylinePath(piece, true))
    },
  }
  paintRecipe(cutter as unknown as Ctx, recipe, {
    bw: aabb.x1 - aabb.x0,
    bh: aabb.y1 - aabb.y0,
    roof,
    windows,
    windowInk: WINDOWS,
  })
  return coats
}

function houseOf(building: Built): House {
  if (!building._house) {
    const colors = buildingColors(building)
    const wall = colors?.color ?? (building.color || recipe.inks.fallback)
    const roof = colors?.roof ?? (building.roof || recipe.inks.roof)
    building._house = {
      outline: polylinePath(building.pts, true),
      wall,
      heightM: buildingHeightM(building),
      // In its wall's own colour a roof would look like more wall.
      coats: coatsOf(building, roof === wall ? lerpColor(wall, recipe.inks.roofShade, 0.35) : roof, !!(colors?.wnd ?? building.wnd)),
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
