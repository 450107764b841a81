import type { ShapePart } from '../partLanguage.ts'

export interface LandmarkRecipe {
  readonly parts?: readonly ShapePart[]
  /** The text that parts use as "$label". */
  readonly label?: string
  /** Another entry; this one takes over every field that it doesn't have itself. */
  readonly sameAs?: string
  /** Px from the landmark's point eastward to the drawing. */
  readonly aside?: number
  /** Px from the landmark's point southward to the drawing's foot. On a turned map the drawing turns about its foot. */
  readonly foot?: number
  /** The light on the ground around its foot by night, which reaches `reach` times as far as a street lamp's. */
  readonly light?: { readonly type: string; readonly reach: number }
  /** The width of landmarks to which the world gives no size. */
  readonly defaultW?: number
  readonly defaultH?: number
}
