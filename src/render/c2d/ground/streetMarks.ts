// Draws zebra crossings and speed humps, from kerb to kerb. The world only gives their approximate places.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import type { ShapePart } from '../../../assets/partLanguage.ts'
import { own } from '../../../basics/own.ts'
import { world } from '../../../world/current.ts'
import { nearestOnPolyline } from '../../../world/nearestOnPolyline.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { townLines } from '../../../world/townLines.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { plainPx } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { pointInBox } from '../shapes.ts'

interface Place {
  x: number
  y: number
  /** The direction of the street. */
  ang: number
  /** The width of the carriageway. */
  w: number
}

/** Half the length of a bar, plus a little room. */
const DEPTH_PX = 8

function nearestRoad(roads: readonly TileRoad[], x: number, y: number) {
  let best: TileRoad | undefined
  let nearest = Infinity
  for (const road of roads) {
    const { d } = nearestOnPolyline(road.pts, x, y)
    if (d < nearest) [best, nearest] = [road, d]
  }
  return best
}

/** The exact place of a mark: on the nearest street, just outside of all streets that cross it there. */
export function acrossStreet(roads: readonly TileRoad[], x: number, y: number): Place | undefined {
  const road = nearestRoad(roads, x, y)
  if (!road) return undefined
  const { pts, w } = road
  const foot = { ...nearestOnPolyline(pts, x, y) }
  const dx = pts[foot.i + 2] - pts[foot.i]
  const dy = pts[foot.i + 3] - pts[foot.i + 1]
  const length = Math.hypot(dx, dy) || 1
  const place = { x: foot.x, y: foot.y, ang: Math.atan2(dy, dx), w }
  for (const other of roads) {
    const { x: ox, y: oy, d } = nearestOnPolyline(other.pts, place.x, place.y)
    const short = other.w / 2 + DEPTH_PX - d
    if (other === road || short <= 0 || d < 1) continue
    // Moving along the street doesn't lead away from a street that runs beside it.
    const away = ((place.x - ox) * dx + (place.y - oy) * dy) / d / length
    if (Math.abs(away) < 0.5) continue
    place.x += ((dx / length) * short) / away
    place.y += ((dy / length) * short) / away
  }
  return place
}

/** Two marks within this many px are one. */
const ONE_PX = 30
/** The greatest distance from a sign to the far kerb of its street. */
const REACH_PX = 80

export function paintStreetMarks(view: ViewRect) {
  const laid: Place[] = []
  for (const { kind, x, y } of world.SIGNS) {
    const across = own(assetCatalogue.signs, kind)?.across
    if (!across || !pointInBox(x, y, view, REACH_PX)) continue
    const place = acrossStreet(streetsAround(x, y), x, y)
    if (!place || laid.some((other) => Math.hypot(other.x - place.x, other.y - place.y) < ONE_PX)) continue
    laid.push(place)
    paintAcross(place, assetCatalogue.signs[kind].parts, across)
  }
}

function paintAcross({ x, y, ang, w }: Place, parts: readonly ShapePart[], pitch: number) {
  const ctx = drawing.currentContext
  const last = (Math.floor(w / pitch) - 1) / 2
  ctx.save()
  ctx.translate(x, y)
  ctx.rotate(ang)
  ctx.translate(0, -last * pitch)
  for (let i = -last; i <= last; i++) {
    paintParts(ctx, parts, { X: plainPx, Y: plainPx })
    ctx.translate(0, pitch)
  }
  ctx.restore()
}

const streetsAround = (x: number, y: number) =>
  townLines(world.visibleTiles(x - REACH_PX, y - REACH_PX, x + REACH_PX, y + REACH_PX)).roads.filter(({ aabb }) =>
    pointInBox(x, y, aabb, REACH_PX),
  )
