// Reads the colours of a figure's parts.
import type { ActorArt, ActorForm } from '../../../assets/actorTypes.ts'
import type { ArtRegistry } from '../../../assets/artRegistry.ts'
import type { GaugeColor } from '../../../assets/partLanguage.ts'
import { clamp01 } from '../../../basics/clamp.ts'
import type { Vars } from '../parts/formula.ts'
import { oncePerRegistry } from './oncePerRegistry.ts'

export function getPath(record: unknown, path: string): unknown {
  let value = record
  for (const step of path.split('.')) {
    if (typeof value !== 'object' || value === null || !Object.hasOwn(value, step)) return undefined
    value = (value as Record<string, unknown>)[step]
  }
  return value
}

export function rgbaText(rgb: readonly number[] | string, alpha: number): string {
  return `rgba(${typeof rgb === 'string' ? rgb : rgb.join(',')},${alpha.toFixed(2)})`
}

function gaugeColor({ l, c, h, at }: GaugeColor, vars: Vars): string {
  const full = clamp01(Number(vars[at]) || 0)
  const [from = 0, to = 0] = h
  return `oklch(${l} ${c} ${from + full * (to - from)})`
}

const valueAt = oncePerRegistry((registry, path) => getPath(registry, path.slice(1)))

/** Follows a colour of the form "@path" through the registry. */
const follow = (registry: ArtRegistry, value: unknown) =>
  typeof value === 'string' && value.startsWith('@') ? valueAt(registry, value) : value

/** The colour that a token names, or undefined if nothing defines it. */
export function actorColor(registry: ArtRegistry, actor: ActorArt, form: ActorForm, vars: Vars, token: unknown): unknown {
  let value = follow(registry, token)
  if (typeof value === 'string' && value.startsWith('$')) {
    const name = value.slice(1)
    const own = form as unknown as Record<string, unknown>
    value = follow(registry, vars[name] ?? actor.palette?.[name] ?? actor[name] ?? form.palette?.[name] ?? own[name])
  }
  if (Array.isArray(value)) {
    if (value.length === 2) return `hsl(${vars.hue ?? 200} ${value[0]}% ${value[1]}%)`
    if (value.length === 3) return `rgb(${value.join(',')})`
  }
  if (typeof value === 'object' && value !== null && (value as GaugeColor).model === 'oklch') return gaugeColor(value as GaugeColor, vars)
  return value
}
