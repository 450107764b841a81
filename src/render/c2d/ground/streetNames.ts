// The names of the long streets, laid along them on pills that stay level on a turned map.
import type { TileRoad } from '../../../world/tileTypes.ts'
import { pointAlongRoad } from '../../../world/townLines.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { canvasRotation, drawLabelPill } from '../labels.ts'
import { materials } from '../palettes.ts'

const { fg, bg } = materials.streets.labels

const SHORTEST_PX = 200
const FIRST_PX = 220
const GAP_PX = 900
/** Nearer than this to one another, a street's two carriageways or pieces share a pill. */
const ALONE_PX = 120

interface NamePlace {
  x: number
  y: number
  text: string
}

const known = new WeakMap<readonly TileRoad[], NamePlace[]>()

/** For a list of roads that stays as it is. */
function namePlaces(roads: readonly TileRoad[]): readonly NamePlace[] {
  let places = known.get(roads)
  if (!places) known.set(roads, (places = findPlaces(roads)))
  return places
}

function findPlaces(roads: readonly TileRoad[]): NamePlace[] {
  const wanted: NamePlace[] = []
  for (const road of roads) {
    const text = road.name || road.ref
    // A bridge lies over the name of its road, and has its own.
    if (!text || road.len < SHORTEST_PX || road.cls === 'pedestrian' || road.cls === 'bridge' || road.bridge) continue
    for (let at = FIRST_PX; at < road.len; at += GAP_PX) {
      const { x, y } = pointAlongRoad(road, at)
      wanted.push({ x, y, text })
    }
  }
  // In an order of their own: a pill mustn't change over to the other carriageway when a tile comes or goes.
  wanted.sort((a, b) => a.x - b.x || a.y - b.y)
  const places: NamePlace[] = []
  for (const place of wanted) {
    const { x, y, text } = place
    if (!places.some((other) => other.text === text && Math.hypot(other.x - x, other.y - y) < ALONE_PX)) places.push(place)
  }
  return places
}

export function paintStreetNames(roads: readonly TileRoad[], view: ViewRect) {
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  for (const { x, y, text } of namePlaces(roads)) {
    if (x < view.x0 - 40 || x > view.x1 + 40 || y < view.y0 - 20 || y > view.y1 + 20) continue
    drawLabelPill(ctx, x, y + 2, text, fg, bg, 10, rotation)
  }
}
