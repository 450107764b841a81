// The publisher's content: supporters, customers, sponsors' lots, and overrides of looks, texts and sounds. It comes
// from outside, so its values are checked: sound ones are copied, the rest is left out. Only `meta` is copied as it is, and
// has to be checked where it's used.
import type { BusId, SoundRecipe, ToneStep } from '../assets/sounds.ts'
import { isTable } from '../basics/own.ts'
import type { Point } from '../basics/route.ts'
import { world } from '../world/current.ts'
import type { Customer } from '../world/manifestTypes.ts'

export interface ContentSupporter {
  name: string
  /** 1 to 4; the most generous supporters have 4. */
  tier: number
  msg: string | null
}

export interface ContentLot {
  id: string
  kind: 'store' | 'billboard'
  name: string
  label: string
  x: number | null
  y: number | null
  parcel: string | null
  tone: string
}

export interface ContentUi {
  theme?: Record<string, string>
  strings?: Record<string, Record<string, string>>
  sounds?: Record<string, SoundRecipe>
}

export interface ContentDocument {
  version: number
  meta: Record<string, unknown>
  supporters: ContentSupporter[]
  npcs: Customer[]
  lotes: ContentLot[]
  ui: ContentUi
}

type Given = Record<string, unknown>

/** The value as text; "" if it's neither a text nor a number. */
const text = (value: unknown, longest?: number) =>
  value && ['string', 'number'].includes(typeof value) ? String(value).slice(0, longest) : ''

/** The records of a list. A missing list is empty. A value that can't be iterated throws, and the whole document is refused. */
const records = (list: unknown) => [...((list || []) as Iterable<unknown>)].filter(isTable)

const recordOf = (value: unknown): Given => (isTable(value) ? value : {})

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

function within<Fallback>(value: unknown, low: number, high: number, fallback: Fallback): number | Fallback {
  return isNumber(value) && value >= low && value <= high ? value : fallback
}

/** The place in map px. It may be given in map px, which are taken as they are, or in degrees, which must lie in the world. */
export function resolveContentPoint({ x, y, lat, lon }: Given): Point | null {
  if (isNumber(x) && isNumber(y)) return { x, y }
  const point = isNumber(lat) && isNumber(lon) ? world.geoToWorld(lat, lon) : null
  const inside = point && point.x >= 0 && point.x <= world.W && point.y >= 0 && point.y <= world.H
  return inside ? { x: Math.round(point.x), y: Math.round(point.y) } : null
}

function supporter({ name, tier, msg }: Given): ContentSupporter[] {
  if (!text(name)) return []
  return [{ name: text(name, 40), tier: Math.max(1, Math.min(4, Math.trunc(Number(text(tier))) || 1)), msg: text(msg, 80) || null }]
}

function customer(given: Given): Customer[] {
  const { id, name, line } = given
  const point = resolveContentPoint(given)
  if (!point || !text(id) || !text(name)) return []
  const district = world.districtAt(point.x, point.y)?.id
  return [{ id: `srv_${text(id)}`, name: text(name, 26), line: text(line, 26) || '¡Pura vida!', ...point, district }]
}

function lot(given: Given): ContentLot[] {
  const { id, name, kind, label, tone, parcel } = given
  const point = resolveContentPoint(given)
  if (!text(id) || !text(name) || !(point || text(parcel))) return []
  return [
    {
      id: text(id),
      kind: kind === 'store' ? 'store' : 'billboard',
      name: text(name, 30),
      label: (text(label) || text(name)).slice(0, 14).toUpperCase(),
      ...(point ?? { x: null, y: null }),
      parcel: text(parcel) || null,
      tone: text(tone) || '#f3c969',
    },
  ]
}

const MOST_STEPS = 24
const WAVES: unknown[] = ['sine', 'square', 'sawtooth', 'triangle'] satisfies ToneStep['type'][]
const BUSES: unknown[] = ['sfx', 'engine', 'ambience', 'music'] satisfies BusId[]

const audible = <Fallback>(hz: unknown, fallback: Fallback) => within(hz, 20, 20_000, fallback)

function soundStep({ tone, noise }: Given): SoundRecipe['steps'] {
  const given = recordOf(tone || noise)
  const dur = within(given.dur, 0.001, 5, null)
  const gain = within(given.gain, 0, 1, null)
  if (dur === null || gain === null) return []
  const times = { dur, gain, at: within(given.at, 0, 10, 0) }
  if (!tone) return [{ noise: { ...times, band: audible(given.band, undefined) } }]
  const from = audible(given.from, null)
  if (from === null) return []
  return [
    {
      tone: {
        ...times,
        type: WAVES.includes(given.type) ? (given.type as ToneStep['type']) : undefined,
        from,
        // A glide to a pitch that nobody can hear becomes a steady tone.
        to: isNumber(given.to) ? audible(given.to, from) : undefined,
        filterHz: audible(given.filterHz, undefined),
      },
    },
  ]
}

function sound([name, recipe]: [string, unknown]): [string, SoundRecipe][] {
  const { steps, bus } = recordOf(recipe)
  if (!/^[a-z][a-z0-9_]{0,31}$/.test(name) || !Array.isArray(steps)) return []
  const kept = steps.slice(0, MOST_STEPS).flatMap(soundStep)
  return kept.length ? [[name, { bus: BUSES.includes(bus) ? (bus as BusId) : 'sfx', steps: kept }]] : []
}

const texts = (table: unknown) => Object.entries(recordOf(table)).filter((entry): entry is [string, string] => typeof entry[1] === 'string')

export function validateContentUi(ui: unknown): ContentUi {
  if (!isTable(ui)) return {}
  const values = texts(ui.theme).map(([id, value]) => [id, value.trim().slice(0, 120)])
  const languages = Object.entries(recordOf(ui.strings)).map(([id, table]) => {
    const entries = texts(table).map(([key, value]) => [key, value.slice(0, 400)])
    return [id, Object.fromEntries(entries)] as [string, Record<string, string>]
  })
  return {
    theme: Object.fromEntries(values.filter(([, value]) => value)),
    strings: Object.fromEntries(languages.filter(([, table]) => Object.keys(table).length)),
    sounds: Object.fromEntries(Object.entries(recordOf(ui.sounds)).flatMap(sound)),
  }
}

/** The document's sound parts, or null if it isn't a content document. */
export function validateContent(document: unknown): ContentDocument | null {
  if (!isTable(document)) return null
  const version = Number(text(document.version)) | 0
  if (version < 1) return null
  try {
    return {
      version,
      meta: recordOf(document.meta),
      supporters: records(document.supporters).flatMap(supporter),
      npcs: records(document.npcs).flatMap(customer),
      lotes: records(document.lotes).flatMap(lot),
      ui: validateContentUi(document.ui),
    }
  } catch {
    return null
  }
}
