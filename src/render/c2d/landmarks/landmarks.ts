// Draws the town's named places: kiosks, churches, hotels, the lighthouse, stadiums and parks.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import { flora } from '../../../assets/flora.ts'
import type { LandmarkRecipe } from '../../../assets/landmarks/landmarkTypes.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { own } from '../../../basics/own.ts'
import { world } from '../../../world/current.ts'
import type { Landmark, Parcel } from '../../../world/manifestTypes.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { drawing } from '../drawing.ts'
import { drawLabelPill } from '../labels.ts'
import { addLightProvider, floodlitGround, type LightSource } from '../lamps.ts'
import { type Plate, pillPlate, plateAt } from '../names/plates.ts'
import { plainPx, resolve } from '../parts/options.ts'
import { paintPartsAt } from '../parts/paintParts.ts'
import { solarFrame } from '../plants/plants.ts'
import { useOf } from '../scenes/drawParcelScene.ts'
import { sunShadowRgba, uprightShadow } from '../shadows.ts'
import { cameraRotation } from '../view.ts'
import { drawGreenSpace, drawMarinePark, paintSceneAt } from './greens.ts'
import { propParts } from './props.ts'
import { drawStadium } from './stadium.ts'

const { defaults, landmarks, parcels } = assetCatalogue

function recipeNamed(key: string): LandmarkRecipe | undefined {
  const recipe = own(landmarks, key)
  return recipe?.sameAs ? { ...own(landmarks, recipe.sameAs), ...recipe } : recipe
}

/** The landmark's drawing: its own, or that of its type and product, or that of its type. */
export const propFor = ({ id, type, product }: Landmark): LandmarkRecipe | undefined =>
  recipeNamed(id) ?? (product ? recipeNamed(`${type}:${product}`) : undefined) ?? recipeNamed(type)

export const landmarkVars = ({ name, w, h }: Landmark, { label = '', defaultW, defaultH }: LandmarkRecipe) => ({
  label,
  second: name.split(' ')[1]?.toUpperCase() || 'HOTEL',
  w: w || defaultW || 116,
  h: h || defaultH || 90,
})

const lotsByLandmark = oncePer((lots: readonly Parcel[]) => new Map(lots.flatMap((lot) => (lot.lm ? [[lot.lm, lot]] : []))))

const parcelUnder = ({ id }: Landmark) => lotsByLandmark(world.PARCELS).get(id)

function lightsOf(landmark: Landmark): LightSource[] {
  if (landmark.type === 'stadium') return floodlitGround(landmark)
  const { light, aside = 0, foot = 0 } = propFor(landmark) ?? {}
  return light ? [{ x: landmark.x + aside, y: landmark.y + foot, ...light }] : []
}

const lightsOfAll = oncePer((landmarks: readonly Landmark[]) => landmarks.flatMap(lightsOf))
addLightProvider(() => lightsOfAll(world.LANDMARKS))

/** The same ink as for the shadows of houses. */
const SHADOW_INK = sunShadowRgba(1, 0.22)

export function drawLandmark(landmark: Landmark) {
  const { type, x, y, w = 116, h = 90, marine } = landmark
  const parcel = parcelUnder(landmark)
  if (parcel && useOf(parcel).drawsBuilding) return drawLandmarkPill(landmark, parcel)

  const g = drawing.currentContext
  if (!defaults.noLandmarkShadow.includes(type)) paintPartsAt(defaults.landmarkShadow.parts, x, y, { g })
  if (type === 'lighthouse') return drawLighthouse(landmark)
  if (type === 'stadium') return drawStadium(landmark)
  if (type === 'park') {
    if (marine) return drawMarinePark(landmark)
    drawGreenSpace(landmark, w, h, { fountain: true, ground: false })
  }
  const recipe = propFor(landmark)
  if (!recipe?.parts) return
  paintPartsAt(recipe.parts, x + (recipe.aside ?? 0), y, {
    g,
    pxPerM: PX_PER_M,
    prop: propParts,
    vars: landmarkVars(landmark, recipe),
    foot: recipe.foot,
    shadow: uprightShadow,
    shadowInk: SHADOW_INK,
  })
}

const pillFor = ({ type, name }: Landmark) => own(parcels.uses, type)?.pill ?? { text: name.toUpperCase(), tone: parcels.defaultTone }

/** Shows only the name of a landmark whose lot has drawn the building. */
export function drawLandmarkPill(landmark: Landmark, { y0 }: Parcel) {
  const { text, tone } = pillFor(landmark)
  drawLabelPill(drawing.currentContext, landmark.x, y0 - 10, text, parcels.labelFg, tone)
}

/** About half the size of a stall or a house on the screen, around its foot. */
const BODY = [34, 26] as const

interface Standing {
  /** The room that the drawing takes on the screen, if there is more than a name. */
  body?: Plate
  names: readonly Plate[]
}

const measured = oncePer((landmarks: readonly Landmark[]) => landmarks.map(measureLandmark), cameraRotation)

export const standingLandmarks = () => measured(world.LANDMARKS)

function measureLandmark(landmark: Landmark): Standing {
  const { x, y, footprint } = landmark
  const parcel = parcelUnder(landmark)
  if (parcel && useOf(parcel).drawsBuilding) return { names: [pillPlate(x, parcel.y0 - 10, pillFor(landmark).text)] }
  const recipe = footprint ? undefined : propFor(landmark)
  const { aside = 0, foot = 0, parts = [] } = recipe ?? {}
  const labels = parts.filter((part) => part.shape === 'label')
  const textOf = ({ text }: (typeof labels)[number]) => String(resolve(text, recipe && landmarkVars(landmark, recipe)))
  return {
    body: parts.some(({ shape }) => shape !== 'label' && shape !== 'areaLabel') ? plateAt(x + aside, y + foot, ...BODY) : undefined,
    names: labels.map((part) => pillPlate(x + aside, y + foot, textOf(part), undefined, plainPx(part.y) - foot)),
  }
}

export function drawLighthouse({ x, y, rim = [] }: Landmark) {
  const foot = plateAt(x, y, 0, 0)
  const rocks = rim.map(([rx, ry]) => {
    const { u, v } = plateAt(rx, ry, 0, 0)
    return [u - foot.u, v - foot.v]
  })
  paintSceneAt('faro', x, y, { rim: rocks, seed: x, flora, solar: solarFrame() }, 0 - cameraRotation())
}
