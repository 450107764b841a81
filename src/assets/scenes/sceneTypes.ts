import type { ShapePart, Values } from '../partLanguage.ts'

/** A composed set piece. It is drawn by name at a point, or fitted into the turned rectangle of a lot. */
export interface SceneRecipe {
  /** Colours for "$" names; "@" with a scene and a colour of it, as in "@cathedral.stoneLite", takes that one. */
  readonly palette?: Readonly<Record<string, string>>
  /** Worked out over the host's inputs. A lot reads `visible`, `frameHw`, `frameHh`, `frameSize` and `rotateTurns`. */
  readonly values?: Values
  readonly parts?: readonly ShapePart[]
  /** The share of the lot's half extents that its frame takes. */
  readonly inset?: number
  /** False leaves it level on a turned lot. */
  readonly turn?: boolean
  readonly heightM?: number
  readonly castsShadow?: boolean
}
