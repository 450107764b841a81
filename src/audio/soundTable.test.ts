import { expect, test } from 'vitest'
import { type SoundRecipe, soundConfig } from '../assets/sounds.ts'
import { installCustomSounds, recipeOf } from './soundTable.ts'

const ding: SoundRecipe = { bus: 'music', steps: [{ tone: { from: 880 } }] }

test("the publisher's sounds replace ours until he takes them back", () => {
  expect(recipeOf('constructor')).toBeUndefined()
  expect(installCustomSounds({ pickup: ding, menu_ok: ding, constructor: ding })).toEqual(['pickup', 'menu_ok', 'constructor'])
  expect(['pickup', 'menu_ok', 'constructor', 'coin'].map((name) => recipeOf(name) === ding)).toEqual([true, true, true, false])
  installCustomSounds()
  expect(['pickup', 'menu_ok', 'constructor'].map((name) => recipeOf(name))).toEqual([soundConfig.recipes.pickup, undefined, undefined])
})

test('the combo climbs with the streak, up to eight', () => {
  const hz = [undefined, 2, 8, 12].map((streak) => {
    const step = recipeOf('combo', streak)?.steps[0]
    return step && 'tone' in step ? step.tone.from : 0
  })
  expect(hz).toEqual([613.6, 613.6, 894.4, 894.4].map((value) => expect.closeTo(value, 3)))
})
