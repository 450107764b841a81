import { beforeEach, expect, test, vi } from 'vitest'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { boostKinds, paintColors, upgradeLines } from '../data/economy.ts'
import { VEHICLE_PRICES } from '../data/vehicles.ts'
import { state } from '../state.ts'
import { loadProgress } from './progress.ts'
import { wallet } from './wallet.ts'

const blue = paintColors.find(({ id }) => id === 'col_azul')!
const stored = () => JSON.parse(localStorage.getItem('copaluz_progress_v1')!)

beforeEach(() => {
  vi.stubGlobal('localStorage', memoryStorage())
  state.progress = loadProgress()
})

test.each([
  ['a vehicle', () => wallet.buyVehicle('cart'), VEHICLE_PRICES.cart, { owned: ['bici', 'scooter', 'tuktuk', 'panga', 'cart'] }],
  ['an upgrade', () => wallet.buyUpgrade('cooler'), upgradeLines.cooler.prices[0], { upgrades: { cooler: 1 } }],
  ['a boost', () => wallet.buyBoost('icepack'), boostKinds.icepack.price, { boosts: { icepack: 1 } }],
  ['a colour', () => wallet.buyColor('col_azul'), blue.price, { ownedColors: ['col_azul'] }],
  ['an item', () => wallet.buyItem({ id: 'spoiler', price: 30 }), 30, { ownedItems: ['spoiler'] }],
])('%s costs what it says, and is there before the coins are gone', (_what, buy, price, goods) => {
  wallet.addCoins(price - 1)
  const before = stored()
  expect(buy()).toBe(false)
  expect(stored()).toEqual(before)
  wallet.addCoins(1)
  const heard: unknown[] = []
  const silence = wallet.onChange(() => heard.push(stored()))
  expect(buy()).toBe(true)
  silence()
  expect(heard).toHaveLength(2)
  expect(heard[0]).toMatchObject({ coins: 0, ...goods })
})

test('nothing is sold twice or without being on the shelf', () => {
  wallet.addCoins(9999)
  expect(wallet.buyColor('col_azul')).toBe(true)
  const refused = [
    wallet.buyVehicle('scooter'),
    wallet.buyVehicle('toString'),
    wallet.buyColor('col_azul'),
    wallet.buyColor('plaid'),
    wallet.buyUpgrade('constructor'),
    wallet.buyBoost('constructor'),
    wallet.useBoost('icepack'),
    wallet.equipColor('scooter', 'col_rojo'),
  ]
  expect(refused).toEqual(refused.map(() => false))
  expect(wallet.coins).toBe(9999 - blue.price)
})

test('upgrades go up to their last level', () => {
  wallet.addCoins(9999)
  // The turbo tank has an effect even before the player buys an upgrade.
  expect(wallet.upgradeEffect('turbotank')).toBeGreaterThan(1)
  const melting = [wallet.upgradeEffect('cooler')]
  while (wallet.buyUpgrade('cooler')) melting.push(wallet.upgradeEffect('cooler'))
  expect(melting).toHaveLength(1 + upgradeLines.cooler.prices.length)
  expect(melting).toEqual([...new Set(melting)].sort((a, b) => b - a))
  expect(wallet.nextUpgradePrice('cooler')).toBeUndefined()
  state.progress!.upgrades.cooler = 7
  expect(wallet.upgradeEffect('cooler')).toBe(melting.at(-1))
})

test('coins are whole and never fewer than none', () => {
  wallet.addCoins(2.5)
  expect(wallet.coins).toBe(3)
  wallet.addCoins(-30)
  expect(wallet.coins).toBe(0)
})

test('coins that an ad has doubled are not doubled again when the run goes on', () => {
  state.progress!.coins = 0
  Object.assign(state, { runCoins: 120, doubledCoins: 0 })
  wallet.doubleRunCoins()
  state.runCoins = 200
  wallet.doubleRunCoins()
  expect(wallet.coins).toBe(200)
})

test('a vehicle wears a bought colour until it gets its own back', () => {
  wallet.addCoins(blue.price)
  wallet.buyColor('col_azul')
  wallet.equipColor('scooter', 'col_azul')
  expect(wallet.equippedColor('scooter')).toBe(blue)
  wallet.equipColor('scooter')
  expect(wallet.equippedColor('scooter')).toBeUndefined()
})
