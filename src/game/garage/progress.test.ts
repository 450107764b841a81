import { beforeEach, expect, test, vi } from 'vitest'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { state } from '../state.ts'
import { clearStage, loadProgress, nextCrossingRun } from './progress.ts'
import { wallet } from './wallet.ts'

const KEY = 'copaluz_progress_v1'
const stored = () => JSON.parse(localStorage.getItem(KEY)!)
const newPlayer = {
  unlocked: ['faro', 'carmen'],
  clearedStages: [],
  best: 0,
  coins: 0,
  owned: ['bici', 'scooter', 'tuktuk', 'panga'],
  upgrades: {},
  boosts: {},
  colors: {},
  ownedColors: [],
  ownedItems: [],
}

beforeEach(() => {
  vi.stubGlobal('localStorage', memoryStorage())
  state.progress = loadProgress()
})

test.each([
  ['nothing', '', {}],
  ['no JSON', '{"coins":', {}],
  ['no record', 'null', {}],
  ['a list', '[1]', {}],
  ['coins as text', '{"coins":"12"}', {}],
  ['districts as text', '{"unlocked":"faro"}', {}],
  ['no districts', '{"unlocked":[]}', {}],
  ['other districts', '{"unlocked":["paseo",7]}', { unlocked: ['paseo'] }],
  ['stages as a number', '{"clearedStages":5,"owned":["cart"]}', { owned: ['cart', 'bici', 'scooter', 'tuktuk', 'panga'] }],
  ['impossible levels', '{"upgrades":{"cooler":-1,"turbotank":2,"x":1.5},"boosts":{"icepack":"3"}}', { upgrades: { turbotank: 2 } }],
  [
    'broken crossings',
    '{"crossings":{"s8":{"runs":"2","bestTime":41.5},"s9":{"runs":2,"bestFish":null},"s10":7}}',
    { crossings: { s8: { runs: 0, bestTime: 41.5 }, s9: { runs: 2 } } },
  ],
])('storage that holds %s gives a sound record', (_what, text, change) => {
  localStorage.setItem(KEY, text)
  expect(loadProgress()).toEqual({ ...newPlayer, ...change })
})

test('a cleared stage is recorded once, with the best score', () => {
  for (const score of [900, 400]) clearStage('s1', score)
  expect(stored()).toMatchObject({ clearedStages: ['s1'], best: 900 })
})

test('the starts of a crossing are counted from 0', () => {
  expect([nextCrossingRun('s8'), nextCrossingRun('s8')]).toEqual([0, 1])
  expect(stored().crossings).toEqual({ s8: { runs: 2 } })
})

test('two tabs play on one record: the last one stored holds, a reset too', () => {
  const heard = vi.fn()
  const stop = wallet.onChange(heard)
  wallet.addCoins(5)
  expect(wallet.takeStored()).toBe(false)
  const other = { ...stored(), clearedStages: ['s1'], coins: 80 }
  localStorage.setItem(KEY, JSON.stringify(other))
  expect([wallet.takeStored(), heard.mock.calls.length]).toEqual([true, 2])
  wallet.addCoins(1)
  expect(stored()).toMatchObject({ clearedStages: ['s1'], coins: 81 })
  // If the storage is cleared during a game, the player keeps everything.
  localStorage.removeItem(KEY)
  expect([wallet.takeStored(), wallet.coins]).toEqual([false, 81])
  stop()
})

test('what is earned while the storage is full stays with who is playing', () => {
  wallet.addCoins(5)
  vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
  })
  wallet.addCoins(75)
  expect([wallet.takeStored(), wallet.coins, stored().coins]).toEqual([false, 80, 5])
})
