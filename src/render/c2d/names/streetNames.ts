// Draws the names of long streets on pills, which stay level on a turned map. Each tile places its own names, so that they don't
// depend on the way that the player came.
import { oncePer } from '../../../basics/oncePer.ts'
import { pointAlong } from '../../../basics/route.ts'
import { world } from '../../../world/current.ts'
import type { Box, TileRecord, TileRoad } from '../../../world/tileTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { canvasRotation, drawLabelPill } from '../labels.ts'
import { materials } from '../palettes.ts'
import { pointInBox } from '../shapes.ts'
import { standingPlates } from './lotNames.ts'
import { makeWay } from './makeWay.ts'
import { addPlate, meet, meetsPlate, type Plate, type PlateMap, pillPlate } from './plates.ts'

const { fg, bg } = materials.streets.labels

const SHORTEST_PX = 200
const FIRST_PX = 220
const GAP_PX = 900
/** The side of a picture. Equal names keep farther apart than that, so that no picture shows one twice. */
const PICTURE_PX = 400
/** If a name's place is taken, it moves along its street by these px. */
const STEPS_ASIDE = [0, 60, -60, 120, -120, 180, -180]
/** The least distance from a street's end, or the name would lie in the next street. */
const END_PX = 40

interface StreetName extends Plate {
  x: number
  y: number
  text: string
  road: TileRoad
  /** The distance along the road at which the name should have been placed. */
  at: number
}

export interface StreetNames {
  tiles: readonly TileRecord[]
  names: readonly StreetName[]
  plates: PlateMap
}

/** Sorts roads by length, and in the same way in every tile. */
const longestFirst = (a: TileRoad, b: TileRoad) => b.len - a.len || a.pts[0] - b.pts[0] || a.pts[1] - b.pts[1]

const inEachOthersWay = (a: StreetName, b: StreetName) =>
  meet(a, b) || (a.text === b.text && Math.abs(a.u - b.u) < PICTURE_PX + 2 * a.hw && Math.abs(a.v - b.v) < PICTURE_PX)

/** Places the names that belong into the box. */
export function namesAlong(roads: readonly TileRoad[], { x0, y0, x1, y1 }: Box): StreetName[] {
  const around = standingPlates()
  const names: StreetName[] = []
  for (const road of [...roads].sort(longestFirst)) {
    const text = road.name || road.ref
    // Bridges have a sign of their own.
    if (!text || road.len < SHORTEST_PX || road.cls === 'pedestrian' || road.cls === 'bridge' || road.bridge) continue
    for (let at = FIRST_PX; at < road.len; at += GAP_PX) {
      const { x, y } = pointAlong(road, at)
      if (x < x0 || x >= x1 || y < y0 || y >= y1) continue
      for (const aside of STEPS_ASIDE) {
        if (aside && (at + aside < END_PX || at + aside > road.len - END_PX)) continue
        const { x, y } = pointAlong(road, at + aside)
        const name = { x, y, text, road, at, ...pillPlate(x, y + 2, text) }
        if (meetsPlate(around, name) || names.some((other) => inEachOthersWay(name, other))) continue
        names.push(name)
        break
      }
    }
  }
  return names
}

const namesOfTile = oncePer(
  ({ x, y, roads }: TileRecord) => namesAlong(roads, { x0: x, y0: y, x1: x + world.TILE_PX, y1: y + world.TILE_PX }),
  standingPlates,
)

/** The names of all tiles. Where two would meet at the border of their tiles, the longer street keeps its name. */
const namesAmong = oncePer((tiles: readonly TileRecord[]): StreetNames => {
  const plates: PlateMap = new Map()
  const names: StreetName[] = []
  for (const name of tiles.flatMap(namesOfTile).sort((a, b) => longestFirst(a.road, b.road) || a.at - b.at)) {
    if (names.some((other) => inEachOthersWay(name, other))) continue
    names.push(name)
    addPlate(plates, name)
  }
  return { tiles, names, plates }
}, standingPlates)

/** The names in a view. The next tiles are included, since their names reach over the border and take room. */
export function streetNames({ x0, y0, x1, y1 }: ViewRect) {
  const beyond = world.TILE_PX
  return namesAmong(world.visibleTiles(x0 - beyond, y0 - beyond, x1 + beyond, y1 + beyond))
}

export function paintStreetNames(view: ViewRect) {
  const ctx = drawing.currentContext
  const rotation = canvasRotation(ctx)
  for (const name of streetNames(view).names) {
    const { x, y, text, hw } = name
    if (!pointInBox(x, y, view, hw)) continue
    ctx.globalAlpha = makeWay(name)
    drawLabelPill(ctx, x, y + 2, text, fg, bg, 10, rotation)
  }
  ctx.globalAlpha = 1
}
