import type { ShapePart } from '../partLanguage.ts'

export interface LandmarkRecipe {
  readonly parts?: readonly ShapePart[]
  /** What the parts show as "$label". */
  readonly label?: string
  /** The entry whose fields this one takes over unless it has its own. */
  readonly sameAs?: string
  /** How far east of its point it stands. */
  readonly aside?: number
  /** How far south of its point it stands. A turned map turns it about there. */
  readonly foot?: number
  /** By night it shines on the ground around its foot, `reach` times as far as a lamp of the street. */
  readonly light?: { readonly type: string; readonly reach: number }
  /** For landmarks that the world gives no size. */
  readonly defaultW?: number
  readonly defaultH?: number
}
