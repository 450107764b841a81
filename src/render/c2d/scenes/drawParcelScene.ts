// Draws a scene in a lot. It takes the lot's size and direction, and its trees become trees of the world.
import { assetCatalogue } from '../../../assets/assetCatalogue.ts'
import type { ParcelUse } from '../../../assets/parcels.ts'
import type { PartOf, ShapePart } from '../../../assets/partLanguage.ts'
import type { SceneRecipe } from '../../../assets/scenes/sceneTypes.ts'
import { oncePer } from '../../../basics/oncePer.ts'
import { own } from '../../../basics/own.ts'
import { warnOnce } from '../../../basics/warnOnce.ts'
import { world } from '../../../world/current.ts'
import type { Parcel } from '../../../world/manifestTypes.ts'
import { pointInFlatRing } from '../../../world/polygon.ts'
import { PX_PER_M } from '../../../world/scale.ts'
import { drawing } from '../drawing.ts'
import { resolveValues } from '../parts/formula.ts'
import { scatterLayout } from '../parts/layout.ts'
import { evalOn, type PaintOptions } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { TAU } from '../parts/paths.ts'
import type { Planted } from '../plants/plants.ts'
import { renderLook } from '../renderLook.ts'
import { shadowForHeight, sunShadowRgba } from '../shadows.ts'
import { type Frame, parcelFrame } from '../shapes.ts'
import { cameraRotation } from '../view.ts'
import { followPalette } from './drawScene.ts'
import { paintSceneVerb } from './sceneVerbs.ts'

const noUse: ParcelUse = {}
export const useOf = ({ use }: Pick<Parcel, 'use'>): ParcelUse => own(assetCatalogue.parcels.uses, use) ?? noUse

interface UseInks {
  useWall?: string
  useRoof?: string
}

/** The colour that a token names: "$name" is a colour of the lot's use, or else of the scene's palette. */
export function sceneColor(recipe: SceneRecipe, token: unknown, inks: UseInks): string {
  if (typeof token !== 'string' || !token.startsWith('$')) return token as string
  const name = token.slice(1)
  const color = followPalette(assetCatalogue, own(inks as Record<string, string | undefined>, name) ?? own(recipe.palette, name))
  if (color !== undefined) return color
  warnOnce(`[scene] ${token} no está en la paleta de esta escena`)
  return renderLook.assetPreview.missingColor
}

/** The same ink as for the shadows of houses. */
const SHADOW_INK = sunShadowRgba(1, 0.22)

const isTrees = (part: ShapePart): part is PartOf<'scatter'> => part.shape === 'scatter' && part.paint === 'tree'

const recipeNamed = (name: string | undefined): SceneRecipe | undefined =>
  own(assetCatalogue.scenes as Readonly<Record<string, SceneRecipe>>, name)

/** Whether the lot's scene has trees. They replace those that the map has there. */
export const isPlanted = (parcel: Pick<Parcel, 'use'>) => !!recipeNamed(useOf(parcel).scene)?.parts?.some(isTrees)

/** The factor that shrinks the frame into the lot's outline, since a lot may have slanted corners. */
function shareWithin({ poly = [] }: Partial<Pick<Parcel, 'poly'>>, { cx, cy, ang, hw, hh }: Frame): number {
  let share = 1
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  for (const [u, v] of [
    [hw, hh],
    [hw, -hh],
    [-hw, hh],
    [-hw, -hh],
  ]) {
    const [dx, dy] = [u * c - v * s, u * s + v * c]
    for (let i = 0, j = poly.length - 2; i < poly.length; j = i, i += 2) {
      const [ex, ey] = [poly[i] - poly[j], poly[i + 1] - poly[j + 1]]
      const [px, py] = [poly[j] - cx, poly[j + 1] - cy]
      const cross = dx * ey - dy * ex
      const along = (px * ey - py * ex) / cross
      const onEdge = (px * dy - py * dx) / cross
      if (along > 0 && onEdge >= 0 && onEdge <= 1) share = Math.min(share, along)
    }
  }
  return share
}

/** The options for drawing the scene in the lot; undefined if the lot doesn't show it. */
function fitScene(parcel: Parcel, recipe: SceneRecipe): PaintOptions | undefined {
  const frame = parcelFrame(parcel)
  const { cx, cy } = frame
  // Only scenes with buildings are shrunk, since these could stand in the street.
  const share = recipe.heightM ? shareWithin(parcel, frame) : 1
  const [hw, hh] = [frame.hw * share, frame.hh * share]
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
  if (vars.visible === false) return undefined

  const { inset = 1, heightM, castsShadow } = recipe
  const { frameHw = hw * inset, frameHh = hh * inset } = vars as { frameHw?: number; frameHh?: number }
  const size = (vars.frameSize as number | undefined) ?? Math.min(frameHw, frameHh)
  const { wall: useWall, roof: useRoof } = useOf(parcel)
  return {
    X: (value) => evalOn(value, frameHw),
    Y: (value) => evalOn(value, frameHh),
    S: (value) => evalOn(value, size),
    pxPerM: PX_PER_M,
    color: (token) => sceneColor(recipe, token, { useWall, useRoof }),
    // In these scenes `when` is the name of one of the scene's values.
    skip: (part) => isTrees(part) || (part.when !== undefined && !(typeof part.when === 'string' && own(vars, part.when))),
    vars,
    t: drawing.renderClockMs / 1000,
    family: paintSceneVerb,
    heightM,
    castsShadow,
    shadowInk: SHADOW_INK,
  }
}

/** Draws the scene without its trees, which are drawn with the town's. Most lots have nothing else. */
export function drawParcelScene(parcel: Parcel, name: string) {
  const recipe = recipeNamed(name)
  if (!recipe?.parts || recipe.parts.every(isTrees)) return
  const options = fitScene(parcel, recipe)
  if (!options) return
  const { cx, cy, ang } = parcelFrame(parcel)
  const ctx = drawing.currentContext
  ctx.save()
  ctx.translate(cx, cy)
  const turned = recipe.turn === false ? 0 - cameraRotation() : ang + Number(options.vars?.rotateTurns ?? 0) * TAU
  ctx.rotate(turned)
  if (recipe.heightM || recipe.castsShadow) options.shadow = (heightM) => shadowForHeight(heightM, turned)
  paintParts(ctx, recipe.parts, options)
  ctx.restore()
}

/** The trees of the lot's scene, without those that would stand in a house. New tiles may bring more houses. */
export const lotTrees = oncePer(plantLot, () => world.changes)

function plantLot(parcel: Parcel): readonly Planted[] {
  const recipe = recipeNamed(useOf(parcel).scene)
  const scatters = recipe?.parts?.filter(isTrees)
  const options = recipe && scatters?.length ? fitScene(parcel, recipe) : undefined
  const trees: Planted[] = []
  if (!scatters || !options) return trees
  const { cx, cy, ang } = parcelFrame(parcel)
  const c = Math.cos(ang)
  const s = Math.sin(ang)
  for (const part of scatters) {
    scatterLayout(part, options, (_, { dx, dy, scale }) => {
      const x = cx + dx * c - dy * s
      const y = cy + dx * s + dy * c
      if (!world.buildingsNear(x, y).some(({ pts }) => pointInFlatRing(x, y, pts))) trees.push({ x, y, s: scale, k: part.species })
    })
  }
  return trees
}
