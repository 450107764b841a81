// The player's coins and purchases. Each change is saved before listeners such as the shop are told.
import { own } from '../../basics/own.ts'
import { numberOr } from '../../world/editorSettings.ts'
import { boostKinds, paintColors, upgradeLines } from '../data/economy.ts'
import { VEHICLE_PRICES, VEHICLES } from '../data/vehicles.ts'
import { type ProgressRecord, state } from '../state.ts'
import { saveProgress, takeStoredProgress } from './progress.ts'
import type { ShopItem } from './shop.ts'

const listeners = new Set<() => void>()

function tell() {
  for (const listener of listeners) listener()
}

function notify() {
  saveProgress()
  tell()
}

const has = (list: 'owned' | 'ownedColors' | 'ownedItems', id: string) => state.progress?.[list].includes(id) ?? false

/** Buys something. The goods are recorded before the coins are spent and saved, so that coins can't be lost without goods. */
function buy(price: number, record: (progress: ProgressRecord) => void): boolean {
  if (!state.progress || !wallet.canAfford(price)) return false
  record(state.progress)
  wallet.spend(price)
  notify()
  return true
}

export const wallet = {
  onChange(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },

  /** Takes over the progress of another tab. Returns whether there was any. */
  takeStored(): boolean {
    const taken = takeStoredProgress()
    if (taken) tell()
    return taken
  },

  get coins() {
    return state.progress?.coins ?? 0
  },
  addCoins(n: number) {
    if (!state.progress) return
    state.progress.coins = Math.max(0, wallet.coins + Math.round(n))
    notify()
  },
  /** The reward for an ad: pays the run's coins a second time, except those that were already paid twice. */
  doubleRunCoins() {
    wallet.addCoins(state.runCoins - state.doubledCoins)
    state.doubledCoins = state.runCoins
  },
  canAfford: (price: number) => wallet.coins >= price,
  spend(price: number): boolean {
    if (!state.progress || !wallet.canAfford(price)) return false
    state.progress.coins -= price
    notify()
    return true
  },

  ownsVehicle: (key: string) => has('owned', key),
  vehiclePrice: (key: string) => own(VEHICLE_PRICES, key) ?? 0,
  buyVehicle: (key: string) =>
    !wallet.ownsVehicle(key) && Object.hasOwn(VEHICLES, key) && buy(wallet.vehiclePrice(key), ({ owned }) => owned.push(key)),

  upgradeLevel: (lineId: string) => state.progress?.upgrades[lineId] ?? 0,
  upgradeEffect(lineId: string) {
    const levels = own(upgradeLines, lineId)?.levels
    return levels ? levels[Math.min(wallet.upgradeLevel(lineId), levels.length - 1)] : 1
  },
  /** The price of the next level; undefined at the highest one. */
  nextUpgradePrice: (lineId: string): number | undefined => own(upgradeLines, lineId)?.prices[wallet.upgradeLevel(lineId)],
  buyUpgrade(lineId: string): boolean {
    const price = wallet.nextUpgradePrice(lineId)
    return price !== undefined && buy(price, ({ upgrades }) => (upgrades[lineId] = wallet.upgradeLevel(lineId) + 1))
  },

  boostCount: (kindId: string) => state.progress?.boosts[kindId] ?? 0,
  buyBoost(kindId: string): boolean {
    const kind = own(boostKinds, kindId)
    return !!kind && buy(kind.price, ({ boosts }) => (boosts[kindId] = wallet.boostCount(kindId) + 1))
  },
  useBoost(kindId: string): boolean {
    if (!state.progress || wallet.boostCount(kindId) <= 0) return false
    state.progress.boosts[kindId]--
    notify()
    return true
  },

  ownsColor: (colorId: string) => has('ownedColors', colorId),
  buyColor(colorId: string): boolean {
    const color = paintColors.find(({ id }) => id === colorId)
    return !!color && !wallet.ownsColor(colorId) && buy(color.price, ({ ownedColors }) => ownedColors.push(colorId))
  },
  equippedColor: (vehicleKey: string) => paintColors.find(({ id }) => id === state.progress?.colors[vehicleKey]),
  /** Paints a vehicle. Without a colour it gets back the one that it came with. */
  equipColor(vehicleKey: string, colorId?: string | null): boolean {
    if (!state.progress || (colorId && !wallet.ownsColor(colorId))) return false
    if (colorId) state.progress.colors[vehicleKey] = colorId
    else delete state.progress.colors[vehicleKey]
    notify()
    return true
  },

  ownsItem: (itemId: string) => has('ownedItems', itemId),
  buyItem: (item: Pick<ShopItem, 'id' | 'price'>): boolean =>
    !!item.id && !wallet.ownsItem(item.id) && buy(numberOr(item.price, 0), ({ ownedItems }) => ownedItems.push(item.id)),
}
