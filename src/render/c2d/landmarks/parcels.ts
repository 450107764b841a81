// Draws the things on the town's lots: buildings, gardens, statues, shelters and sponsors' plates.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import type { ParcelUse } from '../../../assets/parcels.ts'
import { clamp } from '../../../basics/clamp.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { RemoteContent } from '../../../services/content.ts'
import type { ContentLot } from '../../../services/contentDocument.ts'
import { world } from '../../../world/current.ts'
import type { Parcel } from '../../../world/manifestTypes.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { fillRoundRect, widthOf } from '../labels.ts'
import { lotsIn } from '../lotsIn.ts'
import { type Plate, plateAt } from '../names/plates.ts'
import { drawParcelScene, useOf } from '../scenes/drawParcelScene.ts'
import { boxesOverlap, type Frame, parcelFrame } from '../shapes.ts'
import { cameraRotation } from '../view.ts'
import { paintSceneAt } from './greens.ts'
import { paintBusStop, paintProp } from './props.ts'

const { decor, sponsor } = assetCatalogue.parcels

/**
 * Lots this many px outside the view are drawn too. The view already has a margin for the evening shadows of great trees,
 * but a cathedral's tower throws a longer one, and a church's spire rises over its lot's edge.
 */
const TOWER_PX = 12

/** Draws the still things on the lots. Their trees are drawn with the town's, and their fountains in every frame. */
export function drawLots(view: ViewRect) {
  for (const parcel of lotsIn(view, TOWER_PX)) drawParcel(parcel)
}

const lotsById = oncePer((lots: readonly Parcel[]) => new Map(lots.map((lot) => [lot.id, lot])))

/** The sponsor of each lot. If several have the same lot, it shows the first. */
const sponsorsOf = oncePer((lotes: readonly ContentLot[]) => new Map([...lotes].reverse().map((lote) => [lote.parcel, lote])))

/** Draws the sponsors' plates, which lie over the trees. */
export function drawSponsorPlates(view: ViewRect) {
  for (const [id, lote] of sponsorsOf(RemoteContent.lotes)) {
    const parcel = id && lotsById(world.PARCELS).get(id)
    if (parcel && boxesOverlap(parcel, view, 0)) drawSponsorPlate(parcel, lote)
  }
}

const withFountains = oncePer((lots: readonly Parcel[]) => lots.filter(({ fountain }) => fountain))

/** Draws only the lots' fountains, whose water moves. The rest of a lot stands still and is painted once. */
export function drawParcelFountains(view: ViewRect) {
  for (const lot of withFountains(world.PARCELS)) if (boxesOverlap(lot, view, 0)) drawParcelScene(lot, decor.fountain.scene)
}

function drawParcel(parcel: Parcel) {
  const use = useOf(parcel)
  const { cx, cy } = parcelFrame(parcel)
  if (use.prop) paintProp(use.prop, cx, cy, { ang: 0 - cameraRotation(), scale: propScale(parcel, use) })
  if (use.scene) drawParcelScene(parcel, use.scene)
  if (parcel.kiosco) drawParcelScene(parcel, decor.kiosco.scene)
  if (parcel.river) drawParcelScene(parcel, decor.river.scene)
  if (parcel.statue) drawDecorProp(parcel, 'statue')
  drawParcelBusStop(parcel)
}

/** Half the width and half the height that a turned box takes on the screen. */
function halfOnScreen({ ang, hw, hh }: Omit<Frame, 'cx' | 'cy'>): [number, number] {
  const c = Math.cos(ang + cameraRotation())
  const s = Math.sin(ang + cameraRotation())
  return [Math.hypot(hw * c, hh * s), Math.hypot(hw * s, hh * c)]
}

/** The scale at which a prop fits on its lot, from side to side and from its middle down to its door. */
function propScale(parcel: Parcel, { fit, rises }: ParcelUse) {
  const frame = parcelFrame(parcel)
  const [half] = halfOnScreen(frame)
  const depth = Math.min(frame.hw, frame.hh)
  return Math.min(1, half / (fit ?? half), depth / (rises?.[1] ?? depth))
}

/** The room that the lot's building takes on the screen. */
export function lotFront(parcel: Parcel): Plate | undefined {
  const use = useOf(parcel)
  const { cx, cy } = parcelFrame(parcel)
  if (use.fit && use.rises) {
    const scale = propScale(parcel, use)
    const [above, below] = use.rises
    return plateAt(cx, cy, use.fit * scale, ((above + below) / 2) * scale, ((below - above) / 2) * scale)
  }
  if (!use.covers) return undefined
  const [hw, hh] = halfOnScreen(parcelFrame(parcel))
  return plateAt(cx, cy, hw * use.covers, hh * use.covers)
}

const decorPoint = ({ x0, y0, x1, y1 }: Parcel, [across, down]: readonly [number, number]) =>
  [x0 + (x1 - x0) * across, y0 + (y1 - y0) * down] as const

export function drawDecorProp(parcel: Parcel, key: 'statue') {
  const { prop, at } = decor[key]
  paintProp(prop, ...decorPoint(parcel, at), { ang: 0 - cameraRotation() })
}

export function drawParcelBusStop({ bus, ang = 0 }: Parcel) {
  if (!bus) return
  const [x, y, w, h] = bus
  paintBusStop(x + w / 2, y + h / 2, ang, w, h)
}

/** The room that the lots' churches, statues and shelters take on the screen. */
export const standingOnLots = () => measured(world.PARCELS)

const measured = oncePer((lots: readonly Parcel[]) => lots.flatMap(measureStanding), cameraRotation)

/** The width of a church's cross, as a share of the church's. */
const SPIRE = 0.1

function measureStanding(parcel: Parcel): Plate[] {
  const plates: Plate[] = []
  if (useOf(parcel).rises) {
    // Trees are painted over the lots. Beside the narrow spire, in the upper half, there is room for them.
    const { u, v, hw, hh } = lotFront(parcel)!
    plates.push({ u, v: v + hh / 2, hw, hh: hh / 2 }, { u, v: v - hh / 2, hw: hw * SPIRE, hh: hh / 2 })
  }
  if (parcel.statue) {
    const { at, reach } = decor.statue
    const [aside, above, below] = reach
    plates.push(plateAt(...decorPoint(parcel, at), aside, (above + below) / 2, (below - above) / 2))
  }
  if (parcel.bus) {
    const [x, y, w, h] = parcel.bus
    plates.push(plateAt(x + w / 2, y + h / 2, ...halfOnScreen({ ang: parcel.ang ?? 0, hw: w / 2, hh: h / 2 })))
  }
  return plates
}

const LONGEST_PLATE = 14
/** The least size of a sponsor's name, in px. On a plate that is too small for it, the plate grows. */
const LEAST_NAME_PX = 5
/** The room that stays free beside a name, on both sides together. */
const PLATE_MARGINS = 7

export function drawSponsorPlate({ slot: [x, y, w, h], ang = 0 }: Parcel, { label, name, tone }: ContentLot) {
  const ctx = drawing.currentContext
  const text = (label || name).slice(0, LONGEST_PLATE)
  const fontOf = (size: number) => `bold ${size}px 'JetBrains Mono', monospace`
  const largest = Math.max(LEAST_NAME_PX, Math.round(h * 0.34))
  ctx.save()
  ctx.font = fontOf(largest)
  const length = widthOf(ctx, text, largest) / largest
  // The plate lies along its lot. On a turned map it lies across it if that is nearer to level, since its name is level.
  const quarter = Math.PI / 2
  const turned = ang + cameraRotation()
  const aslant = turned - Math.round(turned / quarter) * quarter
  // The name is level, so on a slanted plate it takes more room. These are px for each px of its size.
  const [c, s] = [Math.cos(aslant), Math.abs(Math.sin(aslant))]
  const along = length * c + s
  const across = length * s + c
  const size = clamp(Math.min((w - PLATE_MARGINS) / along, (h - PLATE_MARGINS) / across), LEAST_NAME_PX, largest)
  const hw = Math.max(w, size * along + PLATE_MARGINS) / 2
  const hh = Math.max(h, size * across + PLATE_MARGINS) / 2

  ctx.translate(x + w / 2, y + h / 2)
  ctx.rotate(aslant - cameraRotation())
  ctx.fillStyle = sponsor.plate
  fillRoundRect(ctx, -hw, -hh, 2 * hw, 2 * hh, 3)
  ctx.fillStyle = sponsor.defaultTone
  // The canvas ignores a text that is no colour.
  ctx.fillStyle = tone
  fillRoundRect(ctx, 2 - hw, 2 - hh, 2 * hw - 4, 2 * hh - 4, 2)
  ctx.rotate(-aslant)
  ctx.fillStyle = sponsor.text
  ctx.font = fontOf(size)
  ctx.textAlign = 'center'
  ctx.fillText(text, 0, size * 0.35)
  ctx.restore()
}

/** A supporter's shop or billboard that has no lot. */
export function drawLote({ x, y, kind, tone, label }: ContentLot) {
  if (x === null || y === null) return
  paintSceneAt('lote', x, y, { store: kind === 'store', tone, label }, 0 - cameraRotation())
}
