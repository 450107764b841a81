// The player's settings for the drive, kept in storage. A new setting needs a row in this table and a name in the texts; the
// settings screen shows all rows.
import { clamp } from '../../basics/clamp.ts'
import { readStored, writeStored } from '../../services/storage.ts'

const STORAGE_KEY = 'copaluz_tuning_v1'

/** Factors have a range, and a step between the stops of their slider. The others are on or off. */
const table = {
  /** Factor on thrust and top speed. */
  speed: { initial: 1, min: 0.7, max: 1.2, step: 0.05 },
  /** Factor on the view's zoom. */
  zoom: { initial: 1, min: 0.6, max: 1.4, step: 0.1 },
  /** Name tags on the map's places. */
  poiNames: { initial: true },
}

type SettingName = keyof typeof table
type Settings = { [Name in SettingName]: (typeof table)[Name]['initial'] }
export type FactorName = { [Name in SettingName]: Settings[Name] extends number ? Name : never }[SettingName]
export type SwitchName = Exclude<SettingName, FactorName>

export const settingNames = Object.keys(table) as SettingName[]
export const isFactor = (name: SettingName): name is FactorName => 'step' in table[name]
export const rangeOf = (name: FactorName) => table[name]

export const playerSettings = Object.fromEntries(settingNames.map((name) => [name, table[name].initial])) as Settings

/** The value as the setting can take it; NaN if a factor's value isn't a number. */
const withinRange = (name: SettingName, value: unknown) =>
  isFactor(name) ? clamp(typeof value === 'number' ? value : Number.NaN, table[name].min, table[name].max) : Boolean(value)

/** Stored values that can't be read, or that the player can't have chosen, are ignored. */
export function loadSettings() {
  let stored: Record<string, unknown> | null = null
  try {
    stored = JSON.parse(readStored(STORAGE_KEY) ?? '{}')
  } catch {
    // Unreadable settings are ignored.
  }
  for (const name of settingNames) {
    const value = stored?.[name]
    if (value === withinRange(name, value)) Object.assign(playerSettings, { [name]: value })
  }
}

export function changeSetting<Name extends SettingName>(name: Name, value: Settings[Name]) {
  Object.assign(playerSettings, { [name]: withinRange(name, value) })
  writeStored(STORAGE_KEY, JSON.stringify(playerSettings))
  // The canvas is fitted anew on every resize, and takes the zoom from this setting.
  if (name === 'zoom' && typeof window !== 'undefined') window.dispatchEvent(new Event('resize'))
}

loadSettings()
