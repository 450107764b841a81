// The player's progress: one record in storage, which is repaired when it's read.
import { playConfig } from '../../assets/playConfig.ts'
import { isTable } from '../../basics/own.ts'
import { readStored, removeStored, writeStored } from '../../services/storage.ts'
import { FREE_VEHICLES } from '../data/vehicles.ts'
import { type CrossingRecord, type ProgressRecord, state } from '../state.ts'

const STORAGE_KEY = 'copaluz_progress_v1'

type Table = Record<string, unknown>
const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value)
const isText = (value: unknown): value is string => typeof value === 'string'
const isWhole = (value: unknown): value is number => Number.isInteger(value) && (value as number) >= 0

const numberFrom0 = (value: unknown) => (isFiniteNumber(value) ? Math.max(0, value) : 0)
const texts = (value: unknown) => (Array.isArray(value) ? [...new Set(value.filter(isText))] : [])
const entries = <T>(value: unknown, sound: (entry: unknown) => entry is T): Record<string, T> =>
  Object.fromEntries(Object.entries(isTable(value) ? value : {}).filter((entry): entry is [string, T] => sound(entry[1])))

/** Repairs the record of a crossing. Only broken fields are dropped, so that the best results aren't lost with them. */
const soundCrossing = (record: Table): CrossingRecord => ({ runs: 0, ...entries(record, isFiniteNumber) })

const mapValues = <T, U>(table: Record<string, T>, change: (value: T) => U): Record<string, U> =>
  Object.fromEntries(Object.entries(table).map(([key, value]) => [key, change(value)]))

export const defaultProgress = () => ({ unlocked: [...playConfig.unlocks.startsUnlocked], clearedStages: [] as string[], best: 0 })

/** Repairs a record and adds its missing fields, in place. */
export function normalizeProgress(record: object): ProgressRecord {
  const stored = record as Table
  const listed = (value: unknown, otherwise: string[]) => (texts(value).length ? texts(value) : [...otherwise])
  return Object.assign(stored, {
    unlocked: listed(stored.unlocked, playConfig.unlocks.startsUnlocked),
    clearedStages: texts(stored.clearedStages),
    best: numberFrom0(stored.best),
    coins: numberFrom0(stored.coins),
    owned: [...new Set([...listed(stored.owned, FREE_VEHICLES), ...FREE_VEHICLES])],
    upgrades: entries(stored.upgrades, isWhole),
    boosts: entries(stored.boosts, isWhole),
    colors: entries(stored.colors, isText),
    ownedColors: texts(stored.ownedColors),
    ownedItems: texts(stored.ownedItems),
    ...(stored.crossings === undefined ? {} : { crossings: mapValues(entries(stored.crossings, isTable), soundCrossing) }),
  })
}

/** The stored text that this page last read or wrote. */
let known: string | null = null

export function loadProgress(): ProgressRecord {
  known = readStored(STORAGE_KEY)
  try {
    const stored = JSON.parse(known || 'null')
    return normalizeProgress(isTable(stored) ? stored : defaultProgress())
  } catch {
    return normalizeProgress(defaultProgress())
  }
}

export function saveProgress() {
  const record = JSON.stringify(state.progress)
  if (writeStored(STORAGE_KEY, record)) known = record
}

/**
 * Takes over the record that another tab has stored meanwhile, if there is one. Nothing is merged into it, or a reset in the other
 * tab would be undone.
 */
export function takeStoredProgress(): boolean {
  const stored = readStored(STORAGE_KEY)
  if (!stored || stored === known) return false
  state.progress = loadProgress()
  return true
}

export function forgetProgress() {
  removeStored(STORAGE_KEY)
  state.progress = loadProgress()
  saveProgress()
}

export function clearStage(stageId: string, score: number) {
  const { progress } = state
  if (!progress) return
  if (!progress.clearedStages.includes(stageId)) progress.clearedStages.push(stageId)
  progress.best = Math.max(progress.best, score)
  saveProgress()
}

export const crossingRecord = (stageId: string): CrossingRecord | undefined => state.progress?.crossings?.[stageId]
export const crossingRuns = (stageId: string) => crossingRecord(stageId)?.runs ?? 0

/** Counts a start of the crossing stage, and returns the number of earlier ones. */
export function nextCrossingRun(stageId: string): number {
  const { progress } = state
  if (!progress) return 0
  progress.crossings ??= {}
  const record = (progress.crossings[stageId] ??= { runs: 0 })
  record.runs++
  saveProgress()
  return record.runs - 1
}

state.progress = loadProgress()
