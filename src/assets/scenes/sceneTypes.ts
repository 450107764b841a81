import type { ShapePart, Values } from '../partLanguage.ts'

/** A composed set piece. It is drawn by name at a point, or fitted into the turned rectangle of a lot. */
export interface SceneRecipe {
  /** Colours for "$" names. "@cathedral.stoneLite" takes the colour `stoneLite` of the scene `cathedral`. */
  readonly palette?: Readonly<Record<string, string>>
  /** Formulas over the painter's inputs. Lots use `visible`, `frameHw`, `frameHh`, `frameSize` and `rotateTurns`. */
  readonly values?: Values
  readonly parts?: readonly ShapePart[]
  /** The share of the lot's half extents that the scene's frame takes. */
  readonly inset?: number
  /** False keeps the scene level on a turned lot. */
  readonly turn?: boolean
  readonly heightM?: number
  readonly castsShadow?: boolean
}
