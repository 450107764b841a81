// The shop's tabs, the map editor's goods, and their effects on vehicles.
import { own } from '../../basics/own.ts'
import { world } from '../../world/current.ts'
import { amountOr, numberOr, recordsOf, textOr } from '../../world/editorSettings.ts'
import type { Medium } from '../../world/enums.ts'
import { boostKinds, paintColors, upgradeLines } from '../data/economy.ts'
import { type RunVehicle, VEHICLE_PRICES, VEHICLES } from '../data/vehicles.ts'
import type { ProgressRecord } from '../state.ts'

export interface ShopTab {
  id: string
  label: string
  enabled: boolean
  /** The tab shows the vehicles of this medium. */
  medium?: Medium
}

export interface ShopItem {
  id: string
  kind?: string
  name: string
  description: string
  tab: string
  price: number
  color?: string
  config: Record<string, unknown>
}

type Config = ShopItem['config']

export const shopTabs: ShopTab[] = [
  { id: 'vehicles', label: 'Vehículos', enabled: true, medium: 'land' },
  { id: 'boats', label: 'Lanchas', enabled: true, medium: 'water' },
  { id: 'upgrades', label: 'Mejoras', enabled: true },
  { id: 'boosts', label: 'Boosts', enabled: true },
  { id: 'colors', label: 'Colores', enabled: true },
]
export const shopItems: ShopItem[] = []

const levelFactors = ({ values, value }: Config): number[] =>
  Array.isArray(values) ? values.map((factor) => numberOr(factor, 1)) : [1, amountOr(value, 1.1)]

/** For each kind of goods a function that adds them to the game's tables. Other kinds are only listed in their tab. */
const shelves: Record<string, (item: ShopItem) => void> = {
  vehicle({ id, name, price, color, config }) {
    const key = textOr(config.vehicleKey, id)
    const row: RunVehicle = {
      name,
      accel: numberOr(config.accel, 200),
      top: numberOr(config.top, 220),
      turn: numberOr(config.turn, 2.7),
      grip: numberOr(config.grip, 0.82),
      melt: numberOr(config.melt, 1),
      color: textOr(config.color, textOr(color, '#e85d75')),
      roof: textOr(config.roofColor, '#fff'),
      w: numberOr(config.w, 27),
      h: numberOr(config.h, 16),
      kind: config.drawKind === 'bike' ? 'bike' : 'car',
      editorItem: id,
    }
    VEHICLES[key] = row
    VEHICLE_PRICES[key] = price
  },
  boost({ id, name, description, price, config }) {
    boostKinds[id] = {
      name,
      desc: description,
      icon: textOr(config.icon, 'rocket'),
      price,
      effect: textOr(config.effect, 'turbo'),
      duration: Math.max(0, numberOr(config.duration, 5)),
      value: numberOr(config.value, 1),
      editorItem: id,
    }
  },
  upgrade({ id, name, description, price, config }) {
    upgradeLines[id] = {
      name,
      desc: description,
      icon: textOr(config.icon, 'cube'),
      prices: Array.isArray(config.prices) ? config.prices.map((each) => numberOr(each, 0)) : [price],
      levels: levelFactors(config),
      editorItem: id,
    }
  },
  color({ id, name, price, color, config }) {
    if (paintColors.some((paint) => paint.id === id)) return
    paintColors.push({ id, name, hex: textOr(config.hex, textOr(color, '#e8b53a')), price })
  },
}

let merged = false

/** Adds the map editor's tabs and goods to the shop. Called once, before the shop is first used. */
export function mergeEditorShop() {
  if (merged) return
  merged = true
  const { tabs, items } = world.EDITOR_CONTENT.shop ?? {}
  for (const { id, label, name, enabled, medium } of recordsOf(tabs, 'editorContent.shop.tabs')) {
    if (!id) continue
    const tab: ShopTab = { id, label: label || name || id, enabled: enabled !== false, ...(medium ? { medium } : {}) }
    const known = shopTabs.find((other) => other.id === id)
    if (known) Object.assign(known, tab)
    else shopTabs.push(tab)
  }
  for (const authored of recordsOf(items, 'editorContent.shop.items')) {
    const { id, kind } = authored
    if (!id || authored.enabled === false) continue
    const item: ShopItem = {
      ...authored,
      id,
      name: authored.name || id,
      description: authored.description || '',
      tab: authored.tab || (kind ? `${kind}s` : 'extras'),
      price: Math.max(0, numberOr(authored.price, 0)),
      config: authored.config ?? {},
    }
    shopItems.push(item)
    own(shelves, kind)?.(item)
  }
}

const tunableStats = ['top', 'accel', 'turn', 'grip', 'melt'] as const

function itemFactor({ id, kind, config }: ShopItem, { upgrades, ownedItems }: ProgressRecord): number {
  if (kind === 'vehicle-part' && ownedItems.includes(id)) return numberOr(config.value, 1)
  const level = kind === 'upgrade' ? (upgrades[id] ?? 0) : 0
  if (!level) return 1
  const factors = levelFactors(config)
  return factors[Math.min(level, factors.length - 1)] ?? 1
}

/** A copy of the vehicle, changed by the map editor's goods that the player has bought. */
export function applyItemStats(vehicleKey: string, vehicle: RunVehicle, progress: ProgressRecord | null): RunVehicle {
  const copy = { ...vehicle }
  if (!progress) return copy
  for (const item of shopItems) {
    const { appliesTo = 'all', stat, effect } = item.config
    if (appliesTo !== 'all' && appliesTo !== vehicleKey) continue
    const tuned = tunableStats.find((name) => name === (stat || effect))
    if (tuned) copy[tuned] *= itemFactor(item, progress)
  }
  return copy
}
