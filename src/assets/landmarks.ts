// The drawings of landmarks. A key is a landmark's id, its type and product, or its type alone.
import { kiosks } from './landmarks/kiosks.ts'
import type { LandmarkRecipe } from './landmarks/landmarkTypes.ts'
import { town } from './landmarks/town.ts'
import { waterfront } from './landmarks/waterfront.ts'

export const landmarks: Readonly<Record<string, LandmarkRecipe>> = { ...kiosks, ...town, ...waterfront }
