// People and vehicles that pass behind a tree, lamp, road sign or palm are covered by it. They are drawn after the finished town, so
// the thing in front of them is drawn over them once more, but only the part that covers them.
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

/** The size of a covering thing on the screen, in world px. */
interface Size {
  /** The distance from its point down to its foot. */
  foot: number
  /** The distance from its point up to the middle of the covering part. */
  rise: number
  /** The distance from there to every side. */
  reach: number
}

/** A thing that may cover a passer-by. */
interface Cover extends Plate {
  /** The place of its foot, from top to bottom of the screen. Things with a larger `base` stand in front. */
  base: number
  leafy: boolean
  show: (t: number, pane: Pane) => void
}

interface ThingPicture extends Point, Size {
  thing: Standing
}

/** The pictures of the covering things, without their shadows, which are on the ground already. */
const pictures = newAlbum<ThingPicture>({
  paint: ({ thing }) => paintThing(thing, false),
  rise: ({ rise }) => rise,
  reach: ({ reach }) => reach,
})

/** The distance from a lamp's light to the top of the lamp. */
const LAMP_HEAD = 4
const SIGN_TOP = 26
/** The height of the leaves over the trunk, as a multiple of the crown's radius. */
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

/** Signs that are turned with their street, such as gantries and shelters, cover nobody. */
const isUpright = (thing: Standing) => !('kind' in thing) || !own(assetCatalogue.signs, thing.kind)?.turn

/** The covering things of a part of the town, from back to front. */
const coversOf = oncePer(
  ({ things, palms }: Scenery) => [...things.filter(isUpright).map(coverOf), ...palms.map(palmCover)],
  cameraRotation,
)

/** Things more px away cover nobody. The margin around the town's squares is larger than this. */
const FARTHEST_PX = 44

/** The person or vehicle that is being covered: its plate, and its `base` as in `Cover`. */
const passer = { u: 0, v: 0, hw: 0, hh: 0, base: 0 }
/** The part of the screen that the passer-by takes, in device px. */
const pane: Pane = { x0: 0, y0: 0, x1: 0, y1: 0, ctx: drawing.currentContext, left: 0, top: 0 }
const NOTHING: readonly Cover[] = []

/** Sets the passer-by, and returns the covering things around. */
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

/** Whether the thing stands in front of the passer-by and overlaps them on the screen. */
const hidesPasser = ({ u, v, hw, hh, base }: Cover) =>
  base > passer.base && Math.abs(u - passer.u) < hw + passer.hw && Math.abs(v - passer.v) < hh + passer.hh

function coverWalkers(walkers: readonly Point[], view: ViewRect, t: number) {
  for (const { x, y } of walkers) {
    if (!pointInBox(x, y, view, 0)) continue
    for (const cover of lookAt(x, y, 7, 9, 5)) if (hidesPasser(cover)) cover.show(t, pane)
  }
}

/** The opacity of leaves over other vehicles, which players have to see in time. */
const LEAVES_OVER_OTHERS = 0.5
/** The opacity of leaves over the player's vehicle, which has to be found even on a small screen by night. */
const LEAVES_OVER_PLAYER = 0.3

const alphaOf = ({ leafy }: Cover, leaves: number) => (leafy ? leaves : 1)

/** The things that cover the present vehicle. */
const hiding: Cover[] = []

/** Covers a vehicle and its shadow, which falls `shadow` px. */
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

/** Puts several covering things together first, so that a vehicle shows through many leaves as well as through few. */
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
    // The thing first clears the things behind it.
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

/** Covers the trains. People and cars are drawn afterwards, since they may stand in front of one. `t` is the time in seconds. */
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
