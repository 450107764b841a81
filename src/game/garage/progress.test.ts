import { beforeEach, expect, test, vi } from 'vitest'
import { memoryStorage } from '../../../test/memoryStorage.ts'
import { state } from '../state.ts'
import { clearStage, loadProgress, nextCrossingRun } from './progress.ts'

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
    'a broken crossing',
    '{"crossings":{"s8":{"runs":2,"bestTime":41.5},"s9":{"runs":"2"}}}',
    { crossings: { s8: { runs: 2, bestTime: 41.5 } } },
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
