// Draws any actor of the art registry in a variant or pose.
import type { ActorArt, ActorForm, ActorLook } from '../../../assets/actorTypes.ts'
import type { ArtRegistry } from '../../../assets/artRegistry.ts'
import { own } from '../../../basics/own.ts'
import type { Ctx } from '../drawing.ts'
import { resolveInto, type Vars } from '../parts/formula.ts'
import { type PaintOptions, plainPx } from '../parts/options.ts'
import { paintParts } from '../parts/paintParts.ts'
import { actorColor } from './actorColor.ts'
import { ACTOR_VERBS } from './actorVerbs.ts'
import { runChannels } from './channels.ts'
import { oncePerRegistry } from './oncePerRegistry.ts'

/** The place and look of one figure. All fields except `x` and `y` are also variables that its form may read. */
export interface ActorOptions {
  x?: number
  y?: number
  /** In radians. */
  rotation?: number
  scale?: number
  scaleX?: number
  scaleY?: number
  timeMs?: number
  phase?: number
  /** The hue in degrees for all colours that the actor gives as [s, l]. */
  hue?: number
  pose?: string
  variant?: string
  vars?: Vars
  [variable: string]: unknown
}

const laidOver = <T extends object>(base: T | undefined, over: T | undefined): T | undefined =>
  base && over ? { ...base, ...over } : (over ?? base)

/** Lays `override` over `base`. Values, channels and palettes are joined name by name, other fields are replaced. */
export function mergeActor(base: ActorArt = {}, override?: ActorArt | ActorLook): ActorArt {
  if (!override) return base
  const merged: Record<string, unknown> = { ...base, ...override }
  for (const field of ['values', 'animations', 'palette'] as const) {
    const joined = laidOver(base[field] as object | undefined, override[field] as object | undefined)
    if (joined) merged[field] = joined
  }
  return merged
}

function joinAliases(registry: ArtRegistry, name: string, busy?: Set<string>): ActorArt {
  const actor = own(registry.actors, name)
  if (!actor) throw new Error(`unknown actor "${name}"`)
  if (!actor.sameAs) return actor
  if (busy?.has(name)) throw new Error(`actor alias cycle at "${name}"`)
  return mergeActor(joinAliases(registry, actor.sameAs, new Set(busy).add(name)), actor)
}

export const resolveActor = oncePerRegistry((registry, name) => joinAliases(registry, name))

/** The look of the variant, or of the pose if there is none. */
export function actorVariant(actor: ActorArt, { variant, pose }: ActorOptions): ActorLook | undefined {
  const look = own(actor.variants, variant) ?? own(actor.poses, pose)
  return typeof look === 'string' ? { form: look } : look
}

export function drawActor(ctx: Ctx, registry: ArtRegistry, name: string, options: ActorOptions) {
  const actor = resolveActor(registry, name)
  paintActor(ctx, registry, name, mergeActor(actor, actorVariant(actor, options)), options)
}

/** Draws a form that belongs to no actor. */
export function drawForm(ctx: Ctx, registry: ArtRegistry, form: string, options: ActorOptions, fields?: ActorArt) {
  paintActor(ctx, registry, form, { ...fields, form }, options)
}

/** The variables for the form's parts. */
function actorVars(registry: ArtRegistry, actor: ActorArt, form: ActorForm, { x, y, vars: more, ...given }: ActorOptions): Vars {
  const vars: Vars = { phase: 0, timeMs: 0, hue: 200, shadowDx: 0, shadowDy: 0, shadowAlpha: 1, ...more, ...given }
  const channels = laidOver(form.animations, actor.animations)
  if (channels) runChannels(channels, vars)
  const values = laidOver(form.values, actor.values)
  if (values) resolveInto(values, vars)
  vars.registry = registry
  return vars
}

function rootValue(value: number | string | undefined, vars: Vars, fallback: number): number {
  return Number((typeof value === 'string' ? vars[value.slice(1)] : value) ?? fallback)
}

export function paintActor(ctx: Ctx, registry: ArtRegistry, name: string, actor: ActorArt, options: ActorOptions) {
  const formName = actor.form ?? name
  const form = own(registry.forms, formName)
  if (!form?.parts) throw new Error(`actor ${name} names missing form "${formName}"`)
  const vars = actorVars(registry, actor, form, options)
  const root = laidOver(form.root, actor.root)

  ctx.save()
  ctx.translate((options.x ?? 0) + rootValue(root?.x, vars, 0), (options.y ?? 0) + rootValue(root?.y, vars, 0))
  const rotation = (options.rotation ?? 0) + rootValue(root?.rotation, vars, 0)
  if (rotation !== 0) ctx.rotate(rotation)
  const scale = (options.scale || 1) * rootValue(root?.scale, vars, 1)
  const scaleX = scale * (options.scaleX ?? 1) * rootValue(root?.scaleX, vars, 1)
  const scaleY = scale * (options.scaleY ?? 1) * rootValue(root?.scaleY, vars, 1)
  if (scaleX !== 1 || scaleY !== 1) ctx.scale(scaleX, scaleY)
  paintParts(ctx, form.parts, {
    X: plainPx,
    Y: plainPx,
    S: plainPx,
    vars,
    t: Number(vars.timeMs) / 1000,
    color(token) {
      const color = actorColor(registry, actor, form, vars, token)
      if (color === undefined) throw new Error(`actor ${name} paints form "${formName}" in "${token}", which nothing defines`)
      return color as string
    },
    prop: (ref) => own(registry.forms, ref)?.parts,
    family: paintFamily,
  })
  ctx.restore()
}

const paintFamily: PaintOptions['family'] = (ctx, part, frame) => {
  const paint = own(ACTOR_VERBS, part.verb)
  if (!paint) throw new Error(`unknown actor family verb "${part.verb}"`)
  paint(ctx, part, frame)
}
