// Whoever passes behind a tree, a lamp, a road sign or a palm is covered by it. The town is painted already when people and
// vehicles come: what hides one of them is laid over it once more, no farther than they reach.
import { assetCatalogue } from '../../assets/assetCatalogue.ts'
import { flora } from '../../assets/flora.ts'
import type { FloraForm } from '../../assets/floraTypes.ts'
import { oncePer } from '../../basics/oncePer.ts'
import { own } from '../../basics/own.ts'
import type { Point } from '../../basics/route.ts'
import { animals, pedestrians, placedVehicles, type TrafficCar, traffic, trains, vendors } from '../../game/figures.ts'
import { state } from '../../game/state.ts'
import { drawing, type ViewRect } from './drawing.ts'
import { keep } from './keep.ts'
import { lampType } from './lamps.ts'
import { meet, type Plate, placePlate, plateAt } from './names/plates.ts'
import { newAlbum, openAlbum, type Pane, showPlant } from './plants/album.ts'
import { palmSpecies, showCrown } from './plants/palms.ts'
import { type Planted, type PlantedPalm, speciesById } from './plants/plants.ts'
import { pointInBox } from './shapes.ts'
import { footOf, paintThing, type Scenery, type Standing, sceneryAround } from './standing.ts'
import { cameraRotation } from './view.ts'

/** Measured on the screen, in world px. */
interface Size {
  /** From its point down to the ground that it stands on. */
  foot: number
  /** From its point up to the middle of what hides. */
  rise: number
  /** From there to every side. */
  reach: number
}

/** What may hide somebody. */
interface Cover extends Plate {
  /** How far down the screen it stands. */
  base: number
  leafy: boolean
  show: (t: number, pane: Pane) => void
}

interface ThingPicture extends Point, Size {
  thing: Standing
}

/** Their shadows lie on the ground already. */
const pictures = newAlbum<ThingPicture>({
  paint: ({ thing }) => paintThing(thing, false),
  rise: ({ rise }) => rise,
  reach: ({ reach }) => reach,
})

/** From a lamp's light to the top of its head. */
const LAMP_HEAD = 4
const SIGN_TOP = 26
/** How high leaves grow over the trunk, in radii of the crown. */
const leavesUp: Partial<Record<FloraForm['generator'], number>> = { 'tier-stack': 2.1, 'column-stack': 3.2 }

const between = (top: number, foot: number): Size => ({ foot, rise: (top - foot) / 2, reach: (top + foot) / 2 })

function sizeOfTree(tree: Planted): Size {
  const { k, s } = tree
  const { r, trunkH, form } = speciesById(k)
  const size = s || 1
  const tall = between((trunkH + 5 + r * (leavesUp[flora.forms[form].generator] ?? 1.1)) * size, footOf(tree))
  return { ...tall, reach: Math.max(tall.reach, 1.4 * r * size) }
}

function coverAt({ x, y }: Point, { foot, rise, reach }: Size, leafy: boolean, show: Cover['show']): Cover {
  const plate = plateAt(x, y, reach, reach, -rise)
  return { ...plate, base: plate.v + rise + foot, leafy, show }
}

function coverOf(thing: Standing): Cover {
  const isLamp = 'type' in thing
  const isSign = 'kind' in thing
  const foot = footOf(thing)
  const size = isSign ? between(SIGN_TOP, foot) : isLamp ? between(LAMP_HEAD - lampType(thing.type).haloAt[1], foot) : sizeOfTree(thing)
  const picture: ThingPicture = { x: thing.x, y: thing.y, ...size, thing }
  return coverAt(thing, size, !isLamp && !isSign, (_t, pane) => showPlant(pictures, picture, 0, 0, pane))
}

function palmCover(palm: PlantedPalm): Cover {
  const { r, trunkH } = palmSpecies(palm)
  const scale = palm.s || 1
  const size = { foot: footOf(palm), rise: trunkH * scale, reach: 1.2 * r * scale }
  return coverAt(palm, size, true, (t, pane) => showCrown(palm, t, pane))
}

/** What lies as its street does, such as a gantry or a shelter, hides nobody. */
const isUpright = (thing: Standing) => !('kind' in thing) || !own(assetCatalogue.signs, thing.kind)?.turn

/** From back to front. */
const coversOf = oncePer(
  ({ things, palms }: Scenery) => [...things.filter(isUpright).map(coverOf), ...palms.map(palmCover)],
  cameraRotation,
)

/** Nobody is hidden by what stands farther away. The town's pictures are painted with more room around them. */
const FARTHEST_PX = 44

/** The walker or vehicle that passes at the moment, and how far down the screen it stands. */
const passer = { u: 0, v: 0, hw: 0, hh: 0, base: 0 }
/** The same part of the screen. */
const pane: Pane = { x0: 0, y0: 0, x1: 0, y1: 0, ctx: drawing.currentContext, left: 0, top: 0 }
const NOTHING: readonly Cover[] = []

/** What stands around somebody. */
function lookAt(x: number, y: number, hw: number, hh: number, foot: number): readonly Cover[] {
  placePlate(passer, x, y, hw, hh, 0)
  passer.base = passer.v + foot
  const { a, b, c, d, e, f } = pictures.matrix!
  const scale = Math.hypot(a, b)
  pane.ctx = drawing.currentContext
  pane.left = pane.x0 = Math.round(a * x + c * y + e - hw * scale)
  pane.top = pane.y0 = Math.round(b * x + d * y + f - hh * scale)
  pane.x1 = pane.x0 + Math.ceil(2 * hw * scale)
  pane.y1 = pane.y0 + Math.ceil(2 * hh * scale)
  const scenery = sceneryAround(x, y, FARTHEST_PX)
  return scenery ? coversOf(scenery) : NOTHING
}

/** Whether it stands nearer than the passer, and reaches into that part of the screen. */
const hidesPasser = ({ u, v, hw, hh, base }: Cover) =>
  base > passer.base && Math.abs(u - passer.u) < hw + passer.hw && Math.abs(v - passer.v) < hh + passer.hh

function coverWalkers(walkers: readonly Point[], view: ViewRect, t: number) {
  for (const { x, y } of walkers) {
    if (!pointInBox(x, y, view, 0)) continue
    for (const cover of lookAt(x, y, 7, 9, 5)) if (hidesPasser(cover)) cover.show(t, pane)
  }
}

/** Nobody is to run into a car that can't be seen, */
const LEAVES_OVER_OTHERS = 0.5
/** and still less to look for their own vehicle, on a small screen by night. */
const LEAVES_OVER_PLAYER = 0.3

const alphaOf = ({ leafy }: Cover, leaves: number) => (leafy ? leaves : 1)

/** What hides the vehicle of the moment. */
const hiding: Cover[] = []

/** With its shadow, which falls so far. */
function coverVehicle(x: number, y: number, ang: number, w: number, h: number, shadow: number, t: number, leaves = LEAVES_OVER_OTHERS) {
  const c = Math.abs(Math.cos(ang + cameraRotation()))
  const s = Math.abs(Math.sin(ang + cameraRotation()))
  const hw = (w * c + h * s) / 2 + shadow
  const hh = (w * s + h * c) / 2 + shadow
  hiding.length = 0
  for (const cover of lookAt(x, y, hw, hh, 3)) if (hidesPasser(cover)) hiding.push(cover)
  if (leavesLieOverOthers()) return layVeil(t, leaves)
  const ctx = drawing.currentContext
  for (const cover of hiding) {
    ctx.globalAlpha = alphaOf(cover, leaves)
    cover.show(t, pane)
  }
  ctx.globalAlpha = 1
}

function leavesLieOverOthers(): boolean {
  for (let i = 1; i < hiding.length; i++) {
    if (!hiding[i].leafy) continue
    for (let j = 0; j < i; j++) if (meet(hiding[i], hiding[j])) return true
  }
  return false
}

const veil = keep({ canvas: undefined as OffscreenCanvas | undefined })

/** Several covers are put together first: a vehicle shows through many leaves as well as through few. */
function layVeil(t: number, leaves: number) {
  const { x0, y0, x1, y1 } = pane
  const w = x1 - x0
  const h = y1 - y0
  const canvas = (veil.canvas ??= new OffscreenCanvas(w, h))
  const ctx = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  if (canvas.width < w) canvas.width = w
  if (canvas.height < h) canvas.height = h
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.clearRect(0, 0, w, h)
  pane.ctx = ctx
  pane.left = pane.top = 0
  for (const cover of hiding) {
    // It takes the place of what stands behind it.
    ctx.globalCompositeOperation = 'destination-out'
    ctx.globalAlpha = 1
    cover.show(t, pane)
    ctx.globalCompositeOperation = 'source-over'
    ctx.globalAlpha = alphaOf(cover, leaves)
    cover.show(t, pane)
  }
  drawing.currentContext.drawImage(canvas, 0, 0, w, h, x0, y0, w, h)
}

function coverVehicles(vehicles: readonly Pick<TrafficCar, 'x' | 'y' | 'ang' | 'w' | 'h'>[], view: ViewRect, t: number) {
  for (const { x, y, ang, w, h } of vehicles) if (pointInBox(x, y, view, 0)) coverVehicle(x, y, ang, w, h, 3, t)
}

/** Before anybody else comes, who may stand before the train. `t` is the frame's time in seconds. */
export function coverTrains(view: ViewRect, t: number) {
  openAlbum(pictures)
  const ctx = drawing.currentContext
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  for (const { cars } of trains) coverVehicles(cars, view, t)
  ctx.restore()
}

export function coverTownsfolk(view: ViewRect, t: number) {
  const ctx = drawing.currentContext
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  coverWalkers(pedestrians, view, t)
  coverWalkers(vendors, view, t)
  coverWalkers(animals, view, t)
  coverVehicles(placedVehicles, view, t)
  coverVehicles(traffic, view, t)
  ctx.restore()
}

export function coverPlayer(_view: ViewRect, t: number) {
  const { p, veh } = state
  const ctx = drawing.currentContext
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  coverVehicle(p.x, p.y, p.a, veh.w, veh.h, 7, t, LEAVES_OVER_PLAYER)
  ctx.restore()
}
