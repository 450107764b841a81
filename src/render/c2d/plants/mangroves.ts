// Draws the mangroves of the estuary. The tide covers and uncovers their mud and roots.
import { flora } from '../../../assets/flora.ts'
import type { FloraSpecies } from '../../../assets/floraTypes.ts'
import { own } from '../../../basics/own.ts'
import { state } from '../../../game/state.ts'
import type { Mangrove } from '../../../world/tileTypes.ts'
import type { ViewRect } from '../drawing.ts'
import { renderLook } from '../renderLook.ts'
import { pointInBox } from '../shapes.ts'
import { tilesIn } from '../tilesIn.ts'
import { newAlbum, openAlbum, showPlant } from './album.ts'
import { floraSeed, type MangrovePart } from './blobs.ts'
import { pickFromMix } from './mix.ts'
import { paintUpright } from './plants.ts'
import { plantsOf } from './rows.ts'

const edge = flora.mangroveMixes[flora.defaults.mangroveMix]

const LARGEST_PX = Math.max(
  ...edge.weights.map(([id]) => {
    const species = own(flora.species, id)
    if (!species) throw new Error(`unknown channel-edge mangrove species: ${id}`)
    return species.r
  }),
)

/** The reach of mud and shadow, as a multiple of the mangrove's radius. */
const REACH = 1.6
const PLANT_REACH = 1.3

export function mangroveSpecies({ x, y, k }: Pick<Mangrove, 'x' | 'y' | 'k'>): FloraSpecies {
  const id = k || pickFromMix(edge.weights, floraSeed(x + LARGEST_PX, y - LARGEST_PX))
  const species = own(flora.species, id)
  if (!species) throw new Error(`unknown mangrove species: ${id}`)
  return species
}

/** `t` is the frame's time in seconds. */
export function paintMangrove(mangrove: Mangrove, tide: number, t: number, part?: MangrovePart) {
  const species = mangroveSpecies(mangrove)
  paintUpright(species, mangrove, { radius: mangrove.r || species.r, tide, tMs: t * 1000, shadowModel: renderLook.sunShadow, part })
}

/** All mangroves, each once: one that reaches over the edge of its tile is stored in both tiles. */
export const mangrovesOf = plantsOf((tiles) => [
  ...new Map(tiles.flatMap((tile) => tile.mangroves.map((one) => [`${one.x} ${one.y}`, one] as const))).values(),
])

const now = { tide: 0, t: 0 }

const album = (part: MangrovePart) =>
  newAlbum<Mangrove>({
    paint: (mangrove) => paintMangrove(mangrove, now.tide, now.t, part),
    rise: () => 0,
    reach: ({ r }) => (r || LARGEST_PX) * (part === 'plant' ? PLANT_REACH : REACH),
  })
const mud = album('mud')
const plants = album('plant')

const TIDE_STEPS = 100
/** The seconds for which a picture is shown. In that time the crowns hardly move. */
const PICTURE_S = 0.8

function tideStepNow(t: number) {
  now.tide = Number.isFinite(state.tide) ? state.tide : 0.5
  now.t = t
  return Math.round(now.tide * (TIDE_STEPS - 1))
}

const mangrovesIn = (view: ViewRect) => mangrovesOf(tilesIn(view))

/** Draws the mud and the water around the mangroves, which belong to the ground. */
export function paintMangroveMud(view: ViewRect, t: number) {
  const tideStep = tideStepNow(t)
  openAlbum(mud)
  for (const mangrove of mangrovesIn(view)) if (inView(mangrove, view)) showPlant(mud, mangrove, tideStep)
}

export function paintMangroves(view: ViewRect, t: number) {
  const tideStep = tideStepNow(t)
  openAlbum(plants)
  for (const mangrove of mangrovesIn(view)) {
    if (!inView(mangrove, view)) continue
    // Each mangrove gets its new picture at another time, or one frame would paint them all.
    const moment = Math.floor(t / PICTURE_S + floraSeed(mangrove.x, mangrove.y))
    showPlant(plants, mangrove, moment * TIDE_STEPS + tideStep)
  }
}

const inView = ({ x, y, r }: Mangrove, view: ViewRect) => pointInBox(x, y, view, (r || LARGEST_PX) * REACH)
