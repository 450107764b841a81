// Coats: the rectangles that a recipe paints on a building, kept as paths in the order of painting.
import type { StructureRecipe } from '../../assets/structures.ts'
import type { FlatPoints } from '../../world/tileTypes.ts'
import type { Ctx } from './drawing.ts'
import type { Vars } from './parts/formula.ts'
import { polylinePath } from './shapes.ts'
import { paintRecipe } from './structures.ts'

export interface Coat {
  ink: string
  path: Path2D
}

/** Returns the polygon on the map for one of the recipe's rectangles. */
type Lay = (x: number, y: number, w: number, h: number) => FlatPoints

/** Collects the recipe's rectangles instead of painting them, and joins those that follow one another in the same ink. */
export function addCoats(coats: Coat[], recipe: StructureRecipe, inputs: Vars, lay: Lay) {
  const taker = {
    fillStyle: '',
    fillRect(x: number, y: number, w: number, h: number) {
      const piece = lay(x, y, w, h)
      if (piece.length < 6) return
      if (coats.at(-1)?.ink !== taker.fillStyle) coats.push({ ink: taker.fillStyle, path: new Path2D() })
      coats.at(-1)?.path.addPath(polylinePath(piece, true))
    },
  }
  paintRecipe(taker as unknown as Ctx, recipe, inputs)
}
