// Draws the names of the lots: in the upper part of open ground, or beside the front of a building.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { world } from '../../../world/current.ts'
import type { Parcel } from '../../../world/manifestTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { areaLabelLines, areaLabelTop, drawFaintLines, FAINT_LINE_PX, FAINT_SIZE } from '../labels.ts'
import { standingLandmarks } from '../landmarks/landmarks.ts'
import { lotFront } from '../landmarks/parcels.ts'
import { useOf } from '../scenes/drawParcelScene.ts'
import { boxesOverlap } from '../shapes.ts'
import { cameraRotation } from '../view.ts'
import { makeWay } from './makeWay.ts'
import { addPlate, meetsPlate, type Plate, type PlateMap, pillPlate, plateAt } from './plates.ts'

const { defaultTone, labelFg } = assetCatalogue.parcels

/** The plate holds all lines of the name. */
interface LotName extends Plate {
  lot: Parcel
  lines: readonly string[]
  /** The distance from the lot's middle down the screen to the first line, in world px. */
  down: number
  tone: string
}

interface Names {
  lots: readonly LotName[]
  /** The plates of all names of lots and landmarks, and of the buildings' fronts, which names may not cover. */
  plates: PlateMap
}

/** The names are placed once for each rotation of the map. */
const namesOf = oncePer(placeNames, cameraRotation)

export const standingPlates = () => namesOf(world.PARCELS).plates

const hasName = ({ name, label, whole, lm, use }: Parcel) => !!name && label !== false && !whole && !lm && useOf({ use }).label !== false

function placeNames(all: readonly Parcel[]): Names {
  const plates: PlateMap = new Map()
  for (const { body, names } of standingLandmarks()) {
    if (body) addPlate(plates, body)
    for (const name of names) addPlate(plates, name)
  }
  const fronts = new Map<Parcel, Plate>()
  for (const lot of all) {
    const front = lotFront(lot)
    if (!front) continue
    fronts.set(lot, front)
    addPlate(plates, front)
  }
  const lots = all.filter(hasName).map((lot): LotName => {
    const lines = areaLabelLines(lot.name.toUpperCase())
    const platesOf = (down: number) => lines.map((line, i) => pillPlate(...middleOf(lot), line, FAINT_SIZE, down + i * FAINT_LINE_PX))
    const places = placesFor(lot, lines.length, fronts.get(lot))
    const down = places.find((place) => !platesOf(place).some((plate) => meetsPlate(plates, plate))) ?? places[0]
    const taken = platesOf(down)
    for (const plate of taken) addPlate(plates, plate)
    const [{ u, v, hh }] = taken
    const more = ((lines.length - 1) * FAINT_LINE_PX) / 2
    const hw = Math.max(...taken.map((plate) => plate.hw))
    return { lot, lines, down, tone: useOf(lot).tone ?? defaultTone, u, v: v + more, hw, hh: hh + more }
  })
  return { lots, plates }
}

const middleOf = ({ x0, y0, x1, y1 }: Parcel) => [(x0 + x1) / 2, (y0 + y1) / 2] as const

/** The possible places of a name, the nearest to the lot's middle first. */
function placesFor({ x0, y0, x1, y1 }: Parcel, lines: number, front?: Plate): number[] {
  if (!front) return [areaLabelTop(x1 - x0, y1 - y0, lines, cameraRotation())]
  const middle = front.v - plateAt((x0 + x1) / 2, (y0 + y1) / 2, 0, 0).v
  const below = middle + front.hh + 10
  const above = middle - front.hh - 7 - (lines - 1) * FAINT_LINE_PX
  return Math.abs(above) <= below + (lines - 1) * FAINT_LINE_PX ? [above, below] : [below, above]
}

/** Draws the names, which lie over the trees. */
export function drawLotNames(view: ViewRect) {
  const ctx = drawing.currentContext
  for (const name of namesOf(world.PARCELS).lots) {
    const { lot, lines, down, tone } = name
    if (!boxesOverlap(lot, view, 20)) continue
    ctx.globalAlpha = makeWay(name)
    drawFaintLines(ctx, ...middleOf(lot), down, lines, labelFg, tone)
  }
  ctx.globalAlpha = 1
}
