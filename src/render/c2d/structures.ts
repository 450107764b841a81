// Draws buildings, piers and boats from their recipes.
import type { Color, FamilyPart, ShapePart } from '../../assets/partLanguage.ts'
import type { StructureRecipe } from '../../assets/structures.ts'
import type { Ctx } from './drawing.ts'
import { resolveValues, type Vars } from './parts/formula.ts'
import { type FamilyFrame, type PaintOptions, plainPx } from './parts/options.ts'
import { paintParts } from './parts/paintParts.ts'

/** The colour that a recipe names: "$name" is a variable, or else an ink of the recipe. */
export function structureColor({ inks }: StructureRecipe, color: Color | undefined, vars: Vars = {}): string {
  if (typeof color !== 'string' || !color.startsWith('$')) return color as string
  const name = color.slice(1)
  return (vars[name] as string | undefined) ?? inks[name] ?? color
}

export function paintStructure(ctx: Ctx, parts: readonly ShapePart[], options: PaintOptions) {
  paintParts(ctx, parts, { ...options, family: paintVerb })
}

/** Draws a recipe in plain px. Its values are worked out from the `inputs`. */
export function paintRecipe(ctx: Ctx, recipe: StructureRecipe, inputs: Vars) {
  const vars = resolveValues(recipe.values, inputs)
  paintStructure(ctx, recipe.parts, { X: plainPx, Y: plainPx, vars, color: (color) => structureColor(recipe, color, vars) })
}

type Fields<Names extends string> = Record<Names, number>

/** Painters for pieces of structures that the part language can't describe. Their fields are numbers, inks, or names of variables. */
const STRUCTURE_VERBS: Record<string, (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void> = {
  'pier-seams'(ctx, part, { vars }) {
    const { len, hw, run, seamGap } = vars as Fields<'len' | 'hw' | 'run' | 'seamGap'>
    const { width, inset } = part as unknown as Fields<'width' | 'inset'>
    ctx.strokeStyle = vars.seam as string
    ctx.lineWidth = width
    ctx.beginPath()
    for (let x = seamGap - (run % seamGap); x < len; x += seamGap) {
      ctx.moveTo(x, -hw + inset)
      ctx.lineTo(x, hw - inset)
    }
    ctx.stroke()
  },
  'pier-posts'(ctx, part, { vars, color }) {
    const { len, hw, run, posts } = vars as Fields<'len' | 'hw' | 'run' | 'posts'>
    const { start, size } = part as unknown as Fields<'start' | 'size'>
    ctx.fillStyle = color(part.fill as Color)
    for (let x = start - (run % posts); x < len; x += posts) {
      ctx.fillRect(x, -hw - 1, size, size)
      ctx.fillRect(x, hw - 2, size, size)
    }
  },
}

function paintVerb(ctx: Ctx, part: FamilyPart, frame: FamilyFrame) {
  if (!Object.hasOwn(STRUCTURE_VERBS, part.verb)) throw new Error(`unknown structure family verb "${part.verb}"`)
  STRUCTURE_VERBS[part.verb](ctx, part, frame)
}
