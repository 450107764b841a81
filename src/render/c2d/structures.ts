// How the town's buildings, piers and boats are drawn from their recipes.
import type { Color, FamilyPart, ShapePart } from '../../assets/partLanguage.ts'
import type { StructureRecipe } from '../../assets/structures.ts'
import type { Ctx } from './drawing.ts'
import { beginUpright } from './labels.ts'
import { resolveValues, type Vars } from './parts/formula.ts'
import { type FamilyFrame, type PaintOptions, plainPx } from './parts/options.ts'
import { paintParts } from './parts/paintParts.ts'

/** A colour written "$name" is a variable, else an ink of the recipe. */
export function structureColor({ inks }: StructureRecipe, color: Color | undefined, vars: Vars = {}): string {
  if (typeof color !== 'string' || !color.startsWith('$')) return color as string
  const name = color.slice(1)
  return (vars[name] as string | undefined) ?? inks[name] ?? color
}

export function paintStructure(ctx: Ctx, parts: readonly ShapePart[], options: PaintOptions) {
  paintParts(ctx, parts, { ...options, family: paintVerb })
}

/** A recipe in plain px, with its values worked out over the host's. */
export function paintRecipe(ctx: Ctx, recipe: StructureRecipe, inputs: Vars) {
  const vars = resolveValues(recipe.values, inputs)
  paintStructure(ctx, recipe.parts, { X: plainPx, Y: plainPx, vars, color: (color) => structureColor(recipe, color, vars) })
}

type Fields<Names extends string> = Record<Names, number>

/** What the part language can't say about structures. A verb's fields are numbers, inks, or names of variables. */
const STRUCTURE_VERBS: Record<string, (ctx: Ctx, part: FamilyPart, frame: FamilyFrame) => void> = {
  'bridge-hangers'(ctx, part, { vars, color }) {
    const [from, to, top, sag, deck] = ['from', 'to', 'top', 'sag', 'deck'].map((field) => vars[part[field] as string] as number)
    const { gap, width } = part as unknown as Fields<'gap' | 'width'>
    ctx.strokeStyle = color(part.stroke as Color)
    ctx.lineWidth = width
    ctx.beginPath()
    for (let x = from + gap; x < to; x += gap) {
      const d = (x - from) / (to - from || 1)
      ctx.moveTo(x, (1 - d) ** 2 * top + 2 * d * (1 - d) * sag + d ** 2 * top)
      ctx.lineTo(x, deck)
    }
    ctx.stroke()
  },
  'bridge-tower'(ctx, part, { vars, color }) {
    const [x, top, h] = ['x', 'top', 'height'].map((field) => vars[part[field] as string] as number)
    const { legGap, legWidth, legFoot, capHalf, capHeight, braceHalf, braceWidth, panels } = part as unknown as Fields<
      'legGap' | 'legWidth' | 'legFoot' | 'capHalf' | 'capHeight' | 'braceHalf' | 'braceWidth' | 'panels'
    >
    ctx.fillStyle = color(part.legFill as Color)
    ctx.fillRect(x - legGap, top, legWidth, h + legFoot)
    ctx.fillRect(x + legGap - legWidth, top, legWidth, h + legFoot)
    ctx.fillStyle = color(part.capFill as Color)
    ctx.fillRect(x - capHalf, top - capHeight, 2 * capHalf, capHeight)
    ctx.strokeStyle = color(part.braceStroke as Color)
    ctx.lineWidth = braceWidth
    ctx.beginPath()
    const panel = (h + legFoot) / panels
    for (let i = 0; i < panels; i++) {
      const y = top + i * panel
      ctx.moveTo(x - braceHalf, y)
      ctx.lineTo(x + braceHalf, y + panel)
      ctx.moveTo(x + braceHalf, y)
      ctx.lineTo(x - braceHalf, y + panel)
    }
    ctx.stroke()
  },
  'bridge-sign'(ctx, part, { vars, color }) {
    const text = String(vars[part.text as string] || part.fallback || '')
    const { padX, height, baseline } = part as unknown as Fields<'padX' | 'height' | 'baseline'>
    let x = vars[part.x as string] as number
    let y = vars[part.y as string] as number
    const turned = beginUpright(ctx, x, y)
    if (turned) x = y = 0
    ctx.font = part.font as string
    ctx.textAlign = 'center'
    const width = ctx.measureText(text).width + 2 * padX
    ctx.fillStyle = color(part.bg as Color)
    ctx.fillRect(x - width / 2, y, width, height)
    ctx.fillStyle = color(part.fg as Color)
    ctx.fillText(text, x, y + baseline)
    if (turned) ctx.restore()
  },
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
