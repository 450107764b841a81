// One plant, wherever it stands: parks, gardens, woods and streets all draw theirs here.
import { flora } from '../../../assets/flora.ts'
import type { FloraForm, FloraSpecies } from '../../../assets/floraTypes.ts'
import { own } from '../../../basics/own.ts'
import { sunPosition } from '../../../game/sky/sun.ts'
import type { Palm, Tree } from '../../../world/tileTypes.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { renderLook } from '../renderLook.ts'
import { type FloraFrame, floraSeed, type PalmPart, type SolarFrame } from './blobs.ts'
import { FLORA_GENERATORS, type Generator } from './silhouettes.ts'

/** Leaves its own inks, line width and cap on the context. */
export function paintFloraSpecies(ctx: Ctx, species: FloraSpecies, form: FloraForm, frame: Partial<FloraFrame> = {}) {
  if (!ctx) throw new Error('paintFloraSpecies requires a Canvas2D context')
  if (!species || !form) throw new Error(`paintFloraSpecies requires species and form${species ? `: ${species.form}` : ''}`)
  const generate = own(FLORA_GENERATORS, form.generator) as Generator | undefined
  if (!generate) throw new Error(`unknown flora generator: ${form.generator}`)
  const { x = 0, y = 0, s = 1, seed = floraSeed(x, y) } = frame
  generate(ctx, species, form, { ...frame, x, y, s, seed })
}

/** The light that a plant's shadow needs. */
export const solarFrame = (): SolarFrame => ({ sun: sunPosition(), model: renderLook.sunShadow })

export function speciesById(id: string | undefined): FloraSpecies {
  const species = own(flora.species, id || flora.defaults.treeSpecies)
  if (!species) throw new Error(`unknown flora species: ${id}`)
  return species
}

/** A plant's place, size and species; an almendro without one. */
export type Planted = Pick<Tree, 'x' | 'y'> & Partial<Pick<Tree, 's' | 'k'>>

export function paintTree({ x, y, s, k }: Planted) {
  const species = speciesById(k)
  paintFloraSpecies(drawing.currentContext, species, flora.forms[species.form], { x, y, s: s || 1, solar: solarFrame() })
}

/** Whoever stands nearer hides what is behind. */
export function paintGrove(trees: Planted[]) {
  for (const tree of trees.sort((a, b) => a.y - b.y || a.x - b.x)) paintTree(tree)
}

export type PlantedPalm = Planted & Partial<Pick<Palm, 'sway'>>

/** `t` is the frame's time in seconds. */
export function paintPalm({ x, y, s, k, sway }: PlantedPalm, t: number, part?: PalmPart) {
  const species = speciesById(k || flora.defaults.palmSpecies)
  const frame = { x, y, s: s || 1, solar: solarFrame(), tMs: t * 1000, phase: sway ?? 0, part }
  paintFloraSpecies(drawing.currentContext, species, flora.forms[species.form], frame)
}
