// A scene fitted into a lot: its measures follow the lot's, it turns with it, and its trees are trees of the world.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import type { ParcelUse } from '../../../assets/parcels.ts'
import type { PartOf, ShapePart } from '../../../assets/partLanguage.ts'
import type { SceneRecipe } from '../../../assets/scenes/sceneTypes.ts'
import { own } from '../../../basics/own.ts'
import type { Parcel } from '../../../world/manifestTypes.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { drawing, type ViewRect } from '../drawing.ts'
import { resolveValues } from '../parts/formula.ts'
import { scatterLayout } from '../parts/layout.ts'
import { evalOn, type PaintOptions } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { TAU } from '../parts/paths.ts'
import { type Planted, paintGrove } from '../plants/plants.ts'
import { renderLook } from '../renderLook.ts'
import { shadowForHeight, sunShadowRgba } from '../shadows.ts'
import { parcelFrame, pointInBox } from '../shapes.ts'
import { followPalette } from './drawScene.ts'
import { paintSceneVerb } from './sceneVerbs.ts'

const noUse: ParcelUse = {}
export const useOf = ({ use }: Pick<Parcel, 'use'>): ParcelUse => own(assetCatalogue.parcels.uses, use) ?? noUse

const warned = new Set<string>()

interface UseInks {
  useWall?: string
  useRoof?: string
}

/** "$name" is one of the use's colours, else one of the palette. */
export function sceneColor(recipe: SceneRecipe, token: unknown, inks: UseInks): string {
  if (typeof token !== 'string' || !token.startsWith('$')) return token as string
  const name = token.slice(1)
  const color = followPalette(assetCatalogue, own(inks as Record<string, string | undefined>, name) ?? own(recipe.palette, name))
  if (color !== undefined) return color
  if (!warned.has(token)) {
    warned.add(token)
    console.warn(`[scene] ${token} no está en la paleta de esta escena`)
  }
  return renderLook.assetPreview.missingColor
}

/** As a house's. */
const SHADOW_INK = sunShadowRgba(1, 0.22)

const isTrees = (part: ShapePart): part is PartOf<'scatter'> => part.shape === 'scatter' && part.paint === 'tree'

/** Whether the lot's scene has trees, which then stand for those that the map has there. */
export function isPlanted(parcel: Pick<Parcel, 'use'>): boolean {
  const recipe: SceneRecipe | undefined = own(assetCatalogue.scenes as Readonly<Record<string, SceneRecipe>>, useOf(parcel).scene)
  return !!recipe?.parts?.some(isTrees)
}

/** How far a tree's crown and its evening shadow reach from its foot, in world px. */
const TREE_REACH = 50

/** Whether there is such a scene and the lot shows it. Trees outside the view are left out. */
export function drawParcelScene(parcel: Parcel, name: string, view?: ViewRect): boolean {
  const recipe: SceneRecipe | undefined = own(assetCatalogue.scenes as Readonly<Record<string, SceneRecipe>>, name)
  if (!recipe?.parts) return false
  const { cx, cy, ang, hw, hh } = parcelFrame(parcel)
  const vars = resolveValues(recipe.values, {
    hw,
    hh,
    cx,
    cy,
    x0: parcel.x0,
    y0: parcel.y0,
    use: parcel.use,
    whole: !!parcel.whole,
    decor: parcel.decor !== false,
    hasKiosco: !!parcel.kiosco,
    hasStatue: !!parcel.statue,
    hasFountain: !!parcel.fountain,
    timeMs: drawing.renderClockMs,
  })
  if (vars.visible === false) return false

  const { inset = 1, heightM, castsShadow } = recipe
  const { frameHw = hw * inset, frameHh = hh * inset } = vars as { frameHw?: number; frameHh?: number }
  const size = (vars.frameSize as number | undefined) ?? Math.min(frameHw, frameHh)
  const { wall: useWall, roof: useRoof } = useOf(parcel)
  const options: PaintOptions = {
    X: (value) => evalOn(value, frameHw),
    Y: (value) => evalOn(value, frameHh),
    S: (value) => evalOn(value, size),
    pxPerM: PX_PER_M,
    color: (token) => sceneColor(recipe, token, { useWall, useRoof }),
    // Here a `when` is the bare name of one of the scene's values.
    skip: ({ when }) => when !== undefined && !(typeof when === 'string' && own(vars, when)),
    vars,
    t: drawing.renderClockMs / 1000,
    family: paintSceneVerb,
    heightM,
    castsShadow,
    shadow: heightM || castsShadow ? shadowForHeight : undefined,
    shadowInk: SHADOW_INK,
  }

  for (const part of recipe.parts) if (isTrees(part)) plantTrees(part, options, cx, cy, ang, view)
  const others = recipe.parts.filter((part) => !isTrees(part))
  if (!others.length) return true
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(cx, cy)
  if (recipe.turn !== false) ctx.rotate(ang + Number(vars.rotateTurns ?? 0) * TAU)
  paintParts(ctx, others, options)
  ctx.restore()
  return true
}

function plantTrees(part: PartOf<'scatter'>, options: PaintOptions, cx: number, cy: number, ang: number, view?: ViewRect) {
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  const trees: Planted[] = []
  scatterLayout(part, options, (_, { dx, dy, scale }) => {
    const x = cx + dx * c - dy * s
    const y = cy + dx * s + dy * c
    if (!view || pointInBox(x, y, view, TREE_REACH)) trees.push({ x, y, s: scale, k: part.species })
  })
  paintGrove(trees)
}
