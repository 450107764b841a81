// All texts of the game, by key and language. Names of places come from the world and aren't translated.
import { isTable } from '../basics/own.ts'
import { readStored, writeStored } from '../services/storage.ts'
import englishStrings from './en.json' with { type: 'json' }
import spanishStrings from './es.json' with { type: 'json' }
import stageTextsEnglish from './stages.en.json' with { type: 'json' }

export type TextKey = keyof typeof spanishStrings
type Table = Record<string, string>
type LanguageId = 'es' | 'en'

export const languages: readonly { id: LanguageId; label: string }[] = [
  { id: 'es', label: 'Español' },
  { id: 'en', label: 'English' },
]
const STORAGE_KEY = 'copaluz_lang_v1'

/** A table without a prototype, so that the key "constructor" finds nothing. */
const bare = <T>(entries: Record<string, T>): Record<string, T> => Object.assign(Object.create(null), entries)

export const uiStrings: Record<LanguageId, Table> = { es: bare(spanishStrings), en: bare(englishStrings) }
const stageTexts: Record<string, Record<string, { name: string; brief: string }>> = bare({ en: bare(stageTextsEnglish) })

export const languageIds = () => languages.map(({ id }) => id)
export const hasLanguage = (id: unknown): id is LanguageId => languageIds().some((known) => known === id)

function detectLanguage(): LanguageId {
  if (typeof window === 'undefined') return 'es'
  const stored = readStored(STORAGE_KEY)
  if (hasLanguage(stored)) return stored
  const preferred = (navigator.language || 'es').toLowerCase()
  return languageIds().find((id) => preferred.startsWith(id)) ?? 'en'
}

let language = detectLanguage()
let remoteStrings: Record<string, Table> = bare({})
const listeners = new Set<() => void>()

/** Grows whenever any text on screen may have changed. */
export let languageVersion = 0

export const currentLanguage = () => language

/** The listener is called whenever any text on screen may have changed. */
export function onTextChange(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function changed() {
  languageVersion++
  for (const listener of listeners) listener()
}

export function setLanguage(id: string) {
  if (!hasLanguage(id)) return
  language = id
  writeStored(STORAGE_KEY, id)
  changed()
}

/** Replaces the texts that the publisher overrides, language by language. */
export function setRemoteStrings(table: unknown) {
  const entries = isTable(table) ? Object.entries(table).filter(([, texts]) => isTable(texts)) : []
  remoteStrings = bare(Object.fromEntries(entries.map(([id, texts]) => [id, bare(texts as Table)])))
  changed()
}

type Params = Record<string, string | number>

export function translate(key: TextKey, params?: Params): string {
  let text = remoteStrings[language]?.[key] ?? uiStrings[language][key] ?? remoteStrings.es?.[key] ?? uiStrings.es[key] ?? key
  for (const name in params) text = text.replaceAll(`{${name}}`, () => String(params[name]))
  return text
}

/** For keys that are put together from ids. The map editor may add goods that have no text; they show the key. */
export const translateNamed = translate as (key: string, params?: Params) => string

interface StageWords {
  id: string
  name: string
  brief?: string
}
export const stageName = (stage: StageWords) => stageTexts[language]?.[stage.id]?.name || stage.name
export const stageBrief = (stage: StageWords) => stageTexts[language]?.[stage.id]?.brief || stage.brief || ''
