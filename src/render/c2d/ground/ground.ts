// Draws the flat ground between the sea and the streets: land, greens, paved places, waters and beaches.
import { countSince, stopwatch } from '../../../basics/profile.ts'
import { world } from '../../../world/current.ts'
import type { GreenArea, PlazaRow, SurfaceStyle } from '../../../world/manifestTypes.ts'
import type { Box } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { blendWeatherPalette, GREEN_COLORS, materials } from '../palettes.ts'
import { boundsOfPoints, boxesOverlap, multiPolygonPath } from '../shapes.ts'
import { paintBalneario, paintInlandWater } from './inlandWater.ts'
import { paintShoreBreak } from './shore.ts'
import { pathsAround, seaInView } from './waterBodies.ts'

interface Shape {
  _path?: Path2D
  _aabb?: Box
}

const TERRAIN: Record<string, string | undefined> = materials.terrain
const greenInk = (type: string) => GREEN_COLORS[type] ?? materials.green.park

export function paintGround(view: ViewRect, t: number) {
  const start = stopwatch()
  const ctx = drawing.currentContext
  const { land, sand } = blendWeatherPalette()
  const paths = pathsAround(view)

  ctx.fillStyle = land
  if (!seaInView(view)) ctx.fillRect(view.x0, view.y0, view.x1 - view.x0, view.y1 - view.y0)
  else for (const { path, aabb } of paths.land) if (boxesOverlap(aabb, view, 4)) ctx.fill(path)
  for (const green of world.GREENS) paintGreen(green, view)
  for (const row of world.PLAZAS) paintPlaza(row, view)
  paintSurfacePatches(view)

  ctx.lineJoin = 'round'
  for (let i = 0; i < paths.water.length; i++) {
    const body = paths.water[i]
    if (!boxesOverlap(body.aabb, view, 4)) continue
    if (i === paths.baths) paintBalneario(body, view, t, i)
    else paintInlandWater(body, view, t, i)
  }

  if (paths.beach.some(({ aabb }) => boxesOverlap(aabb, view, 4))) {
    ctx.fillStyle = sand
    ctx.fill(paths.sand, 'evenodd')
  }
  paintShoreBreak(view, t)
  countSince(start, 'land')
}

/** The width of the stroke around parks, half of which lies outside. Greens with an edge of their own have none. */
const GREEN_EDGE_PX = 28
const SHARP_GREENS = ['marine', 'pool', 'stadium']

function paintGreen(green: GreenArea & Shape, view: ViewRect) {
  const rings = green.polys?.length ? green.polys : [green.pts]
  const edge = SHARP_GREENS.includes(green.type) ? 0 : GREEN_EDGE_PX
  green._aabb ??= boundsOfPoints(rings.flat())
  if (!boxesOverlap(green._aabb, view, edge)) return
  const ctx = drawing.currentContext
  green._path ??= multiPolygonPath(rings)
  ctx.fillStyle = ctx.strokeStyle = greenInk(green.type)
  ctx.fill(green._path, 'evenodd')
  if (!edge) return
  ctx.lineWidth = edge
  ctx.lineJoin = 'round'
  ctx.stroke(green._path)
}

function paintPlaza([x, y, w, h, kind]: PlazaRow, view: ViewRect) {
  if (x >= view.x1 || x + w <= view.x0 || y >= view.y1 || y + h <= view.y0) return
  const ctx = drawing.currentContext
  ctx.fillStyle = greenInk(kind)
  ctx.fillRect(x, y, w, h)
}

function shapeOf(patch: SurfaceStyle & Shape) {
  patch._path ??= multiPolygonPath([patch.pts])
  patch._aabb ??= boundsOfPoints(patch.pts)
  return { path: patch._path, aabb: patch._aabb }
}

function paintSurfacePatches(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const patch of world.SURFACE_STYLES) {
    const { groundPreset, groundColor } = patch
    const { path, aabb } = shapeOf(patch)
    if (groundPreset === 'water' || groundPreset === 'balneario' || !boxesOverlap(aabb, view, 4)) continue
    ctx.fillStyle = groundColor || (TERRAIN[groundPreset] ?? materials.terrain.cuadra)
    ctx.fill(path, 'evenodd')
  }
}

/** Draws the pavements along the inner edges of areas that the map editor has paved. */
export function paintSurfaceAceras(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const patch of world.SURFACE_STYLES) {
    const { aceraColor, aceraWidthCells } = patch
    if (!aceraColor || !aceraWidthCells) continue
    const width = aceraWidthCells * world.CELL
    const { path, aabb } = shapeOf(patch)
    if (!boxesOverlap(aabb, view, width)) continue
    ctx.save()
    ctx.clip(path, 'evenodd')
    ctx.strokeStyle = aceraColor
    ctx.lineWidth = 2 * width
    ctx.lineJoin = 'round'
    ctx.stroke(path)
    ctx.restore()
  }
}
