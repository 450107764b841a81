// Kiosks and the town's other named places.
import { type LandmarkRecipe, landmarks } from '../../assets/landmarks.ts'
import type { Landmark } from '../../world/manifestTypes.ts'
import { PX_PER_M } from '../../world/scale.ts'
import { drawing } from './drawing.ts'
import { paintPartsAt } from './parts/paintParts.ts'

/** The most particular recipe there is for it. */
export function propFor({ id, type, product }: Landmark): LandmarkRecipe | undefined {
  const key = [id, `${type}:${product}`, type].find((name) => Object.hasOwn(landmarks, name))
  return key === undefined ? undefined : landmarks[key]
}

export function drawLandmark(landmark: Landmark) {
  const recipe = propFor(landmark)
  if (recipe) paintPartsAt(recipe.parts, landmark.x, landmark.y, { g: drawing.currentContext, pxPerM: PX_PER_M })
}
