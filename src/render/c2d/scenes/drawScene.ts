// Draws a scene at the current origin, with the caller's variables.
import type { SceneRecipe } from '../../../assets/scenes/sceneTypes.ts'
import { own } from '../../../basics/own.ts'
import type { Ctx } from '../drawing.ts'
import type { Vars } from '../parts/formula.ts'
import { type PaintOptions, plainPx } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { paintSceneVerb } from './sceneVerbs.ts'

interface SceneCatalogue {
  readonly scenes: Readonly<Record<string, SceneRecipe>>
}

/** Follows a colour that refers to another scene's palette, such as "@cathedral.stoneLite". That one can't refer further. */
export function followPalette({ scenes }: SceneCatalogue, color: string | undefined): string | undefined {
  if (!color?.startsWith('@')) return color
  const [scene, key] = color.slice(1).split('.')
  return own(own(scenes, scene)?.palette, key)
}

/** The colour that a token names: "$name" is a variable, or else a colour of the palette. */
export function scenePaletteColor(catalogue: SceneCatalogue, recipe: SceneRecipe, vars: Vars, token: unknown): string {
  if (typeof token !== 'string' || !token.startsWith('$')) return token as string
  const name = token.slice(1)
  return followPalette(catalogue, (own(vars, name) as string | undefined) ?? own(recipe.palette, name)) as string
}

type SceneOptions = Partial<PaintOptions> & { timeMs?: number }

export function drawScene(ctx: Ctx, catalogue: SceneCatalogue, name: string, { timeMs, ...options }: SceneOptions = {}) {
  const recipe = own(catalogue.scenes, name)
  if (!recipe?.parts) throw new Error(`scene "${name}" has no parts`)
  const vars: Vars = { ...options.vars, timeMs: timeMs ?? options.vars?.timeMs ?? 0 }
  paintParts(ctx, recipe.parts, {
    X: plainPx,
    Y: plainPx,
    ...options,
    vars,
    color: (token) => scenePaletteColor(catalogue, recipe, vars, token),
    family: paintSceneVerb,
  })
}
