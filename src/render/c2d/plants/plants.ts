// Draws single plants, for parks, gardens, woods and streets.
import { flora } from '../../../assets/flora.ts'
import type { FloraForm, FloraSpecies } from '../../../assets/floraTypes.ts'
import { own } from '../../../basics/own.ts'
import type { Point } from '../../../basics/route.ts'
import type { Palm, Tree } from '../../../world/tileTypes.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { beginUpright } from '../labels.ts'
import { renderLook } from '../renderLook.ts'
import { sunOnScreen } from '../shadows.ts'
import { cameraRotation } from '../view.ts'
import { type FloraFrame, floraSeed, type PalmPart, type SolarFrame } from './blobs.ts'
import { FLORA_GENERATORS, type Generator } from './silhouettes.ts'

/** Draws a plant of a species. This changes the context's inks, line width and cap. */
export function paintFloraSpecies(ctx: Ctx, species: FloraSpecies, form: FloraForm, frame: Partial<FloraFrame> = {}) {
  if (!ctx) throw new Error('paintFloraSpecies requires a Canvas2D context')
  if (!species || !form) throw new Error(`paintFloraSpecies requires species and form${species ? `: ${species.form}` : ''}`)
  const generate = own(FLORA_GENERATORS, form.generator) as Generator | undefined
  if (!generate) throw new Error(`unknown flora generator: ${form.generator}`)
  const { x = 0, y = 0, s = 1, seed = floraSeed(x, y) } = frame
  generate(ctx, species, form, { ...frame, x, y, s, seed })
}

/** The light for a plant's shadow. */
export const solarFrame = (): SolarFrame => ({ sun: sunOnScreen(), model: renderLook.sunShadow })

export function speciesById(id: string | undefined): FloraSpecies {
  const species = own(flora.species, id || flora.defaults.treeSpecies)
  if (!species) throw new Error(`unknown flora species: ${id}`)
  return species
}

/** Draws a plant on the current context. It stands upright on the screen, even if the map is turned. */
export function paintUpright(species: FloraSpecies, { x, y }: Point, frame: Partial<FloraFrame>) {
  const ctx = drawing.currentContext
  const turned = beginUpright(ctx, x, y, cameraRotation())
  const foot = turned ? { x: 0, y: 0 } : { x, y }
  paintFloraSpecies(ctx, species, flora.forms[species.form], { ...frame, ...foot, seed: floraSeed(x, y) })
  if (turned) ctx.restore()
}

/** A plant's place, size and species. Without a species it's an almendro. */
export type Planted = Pick<Tree, 'x' | 'y'> & Partial<Pick<Tree, 's' | 'k'>>

export function paintTree(tree: Planted, showShadow = true) {
  paintUpright(speciesById(tree.k), tree, { s: tree.s || 1, solar: solarFrame(), showShadow })
}

export type PlantedPalm = Planted & Partial<Pick<Palm, 'sway'>>

/** `t` is the frame's time in seconds. */
export function paintPalm(palm: PlantedPalm, t: number, part?: PalmPart) {
  const species = speciesById(palm.k || flora.defaults.palmSpecies)
  paintUpright(species, palm, { s: palm.s || 1, solar: solarFrame(), tMs: t * 1000, phase: palm.sway ?? 0, part })
}
