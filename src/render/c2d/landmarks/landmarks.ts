// The town's named places: kiosks, churches, hotels, the lighthouse, the stadiums, the parks.
import type { LandmarkRecipe } from '../../../assets/landmarks/landmarkTypes.ts'
import { landmarks } from '../../../assets/landmarks.ts'
import { own } from '../../../basics/own.ts'
import type { Landmark } from '../../../world/manifestTypes.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { drawing } from '../drawing.ts'
import { paintPartsAt } from '../parts/paintParts.ts'
import { shadowForHeight } from '../shadows.ts'

function recipeNamed(key: string): LandmarkRecipe | undefined {
  const recipe = own(landmarks, key)
  return recipe?.sameAs ? { ...own(landmarks, recipe.sameAs), ...recipe } : recipe
}

/** The most particular recipe there is for it. */
export const propFor = ({ id, type, product }: Landmark): LandmarkRecipe | undefined =>
  recipeNamed(id) ?? (product ? recipeNamed(`${type}:${product}`) : undefined) ?? recipeNamed(type)

/** As a house's. */
const SHADOW = 'rgba(0,0,0,0.22)'

export function drawLandmark(landmark: Landmark) {
  const recipe = propFor(landmark)
  if (!recipe?.parts) return
  paintPartsAt(recipe.parts, landmark.x, landmark.y, {
    g: drawing.currentContext,
    pxPerM: PX_PER_M,
    shadow: shadowForHeight,
    shadowInk: SHADOW,
  })
}
