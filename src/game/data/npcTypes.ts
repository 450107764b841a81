// The kinds of people in the town: where they may stand, how many there are, how fast they walk, who draws them.
import { type NpcType, npcTypes } from '../../assets/npcTypes.ts'
import { Surface, SurfaceNames } from '../../world/enums.ts'
import { worldTuning } from './worldTuning.ts'

/** A place for people that isn't a surface, such as a lot. */
interface NpcHost {
  kind: string
  use?: string | null
}

export { npcTypes }

const typesById = new Map<string, NpcType>(npcTypes.types.map((type) => [type.id, type]))

export const npcType = (id: string): NpcType => typesById.get(id) ?? typesById.get('walker') ?? npcTypes.types[0]

export const npcArt = (id: string) => npcType(id).art

export function npcSpeed(id: string) {
  const [min, max] = npcType(id).speed
  return min + Math.random() * Math.max(0, max - min)
}

/** The number of people of this kind in a place of `area` square px. */
export function npcCount(id: string, area: number) {
  const { count, perBox, boxes, min = 1, max = 12 } = npcType(id).density ?? {}
  return count || Math.min(max, Math.max(min, Math.floor(Math.max(1, area) / ((perBox || 17) ** 2 * (boxes || 6)))))
}

export function parseNpcHost(text: string): { surface: Surface } | { hostKind: string; use: string | null } {
  const [kind, use = null] = text.split(':')
  const surface = (SurfaceNames as readonly string[]).indexOf(kind)
  return surface < 0 ? { hostKind: kind, use } : { surface: surface as Surface }
}

export function npcHostClasses(id: string): Surface[] {
  const hosts = npcType(id).hosts.map(parseNpcHost)
  const classes = hosts.flatMap((host) => ('surface' in host ? [host.surface] : []))
  return classes.length ? classes : [Surface.ROAD, Surface.PASEO, Surface.ACERA, Surface.BOULEVARD]
}

export function npcHostCheck(id: string, surfaceClass: Surface, host: NpcHost | null = null) {
  const allowed = npcType(id).hosts
  const fits = (text: string) => {
    const wanted = parseNpcHost(text)
    if ('surface' in wanted) return wanted.surface === surfaceClass
    return wanted.hostKind === host?.kind && (wanted.use === null || wanted.use === host.use)
  }
  return { ok: !allowed.length || allowed.some(fits), allowed }
}

const { buses: busFloor, ...lists } = worldTuning.population

/** At least this many of the traffic's vehicles are buses. */
export { busFloor }
export const populationTargets = { ...lists, pedestrians: npcType('walker').density?.target ?? 64 }

export const fieldCrowd = { inset: npcType('fan').inset ?? 26, gap: npcType('fan').gap ?? 17 }
export const balnearioSwimmers = { count: npcCount('swimmer', 0), radius: npcType('swimmer').radius ?? 6 }

/** [kind, how many near the camera, the share of them that stays where it is]. */
export const surfaceCrowdKinds = Object.entries(worldTuning.crowds)
  .filter(([kind]) => !kind.startsWith('_'))
  .map(([kind, { sitting }]): [string, number, number] => [kind, npcType(kind).density?.target ?? 16, sitting])
