// The names of the long streets, laid along them on pills that stay level on a turned map.
import { oncePer } from '../../../basics/oncePer.ts'
import { pointAlong } from '../../../basics/route.ts'
import type { TileRoad } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { canvasRotation, drawLabelPill } from '../labels.ts'
import { materials } from '../palettes.ts'
import { standingPlates } from './lotNames.ts'
import { addPlate, meetsPlate, type Plate, type PlateMap, pillPlate } from './plates.ts'

const { fg, bg } = materials.streets.labels

const SHORTEST_PX = 200
const FIRST_PX = 220
const GAP_PX = 900
/** How wide a picture is: none shows a name twice. */
const PICTURE_PX = 400
/** Where a name's place is taken, it moves along its street. */
const STEPS_ASIDE = [0, 60, -60, 120, -120, 180, -180]
/** From a street's end, or the name would lie in the next one. */
const END_PX = 40

interface NamePlace extends Plate {
  x: number
  y: number
  text: string
}

interface Names {
  places: readonly NamePlace[]
  plates: PlateMap
  /** What was there before the streets got theirs. */
  around: PlateMap
}

export const streetNames = oncePer(placeNames, standingPlates)

function placeNames(roads: readonly TileRoad[]): Names {
  const around = standingPlates()
  // In an order of their own: a name mustn't change over to the other carriageway when a tile comes or goes.
  const longestFirst = [...roads].sort((a, b) => b.len - a.len || a.pts[0] - b.pts[0] || a.pts[1] - b.pts[1])
  const places: NamePlace[] = []
  const plates: PlateMap = new Map()
  for (const road of longestFirst) {
    const text = road.name || road.ref
    // A bridge has a name of its own.
    if (!text || road.len < SHORTEST_PX || road.cls === 'pedestrian' || road.cls === 'bridge' || road.bridge) continue
    for (let at = FIRST_PX; at < road.len; at += GAP_PX) {
      for (const aside of STEPS_ASIDE) {
        if (aside && (at + aside < END_PX || at + aside > road.len - END_PX)) continue
        const { x, y } = pointAlong(road, at + aside)
        const place = { x, y, text, ...pillPlate(x, y + 2, text) }
        if (meetsPlate(around, place) || meetsPlate(plates, place) || places.some((other) => repeats(place, other))) continue
        places.push(place)
        addPlate(plates, place)
        break
      }
    }
  }
  return { places, plates, around }
}

const repeats = (a: NamePlace, b: NamePlace) =>
  a.text === b.text && Math.abs(a.u - b.u) < PICTURE_PX + 2 * a.hw && Math.abs(a.v - b.v) < PICTURE_PX

export function paintStreetNames(roads: readonly TileRoad[], view: ViewRect) {
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  for (const { x, y, text } of streetNames(roads).places) {
    if (x < view.x0 - 40 || x > view.x1 + 40 || y < view.y0 - 20 || y > view.y1 + 20) continue
    drawLabelPill(ctx, x, y + 2, text, fg, bg, 10, rotation)
  }
}
