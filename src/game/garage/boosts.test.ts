import { expect, test } from 'vitest'
import { boostKinds } from '../data/economy.ts'
import { state } from '../state.ts'
import { activeEditorBoost, armBoosts, tickEditorBoosts } from './boosts.ts'
import { loadProgress } from './progress.ts'

test('a run begins with the armed boosts that are in stock', () => {
  boostKinds.nitro = { name: 'Nitro', icon: 'rocket', price: 70, desc: '', effect: 'speed-multiplier', value: 1.5, duration: 5 }
  state.progress = { ...loadProgress(), boosts: { icepack: 1, nitro: 2 } }
  state.armedBoosts = { icepack: true, headstart: true, nitro: true, unheard: true }
  armBoosts()
  expect(state).toMatchObject({ icepackT: 30, headstartT: 0, armedBoosts: null, progress: { boosts: { icepack: 0, nitro: 1 } } })
  tickEditorBoosts(4)
  expect(activeEditorBoost('speed-multiplier')?.value).toBe(1.5)
  tickEditorBoosts(2)
  expect(activeEditorBoost('speed-multiplier')).toBeNull()
  delete boostKinds.nitro
})
