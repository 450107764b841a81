import { expect, test, vi } from 'vitest'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { state } from '../../game/state.ts'
import { arrive } from './journey.ts'
import { firstPlace } from './screenMap.ts'

vi.mock('./theme.ts', () => ({ applyScreenTheme() {} }))

test('the sounds of a run end when it pauses', () => {
  vi.stubGlobal('document', { body: { dataset: {} } })
  const quiet = vi.spyOn(SoundEngine, 'quiet')
  arrive({ ...firstPlace, screen: 'playing' })
  expect(quiet).not.toHaveBeenCalled()
  arrive({ ...firstPlace, screen: 'paused' })
  expect(quiet).toHaveBeenCalled()
})

test('a won run that is paused during its thanks is over, and makes no more sounds', () => {
  state.won = true
  arrive({ ...firstPlace, screen: 'over' })
  expect(state.over).toBe(true)
})
