// All one-shots by name. The publisher's content may add some of its own, and take them out again.
import { type SoundRecipe, soundConfig } from '../assets/sounds.ts'

type Entry = SoundRecipe | ((argument?: number) => SoundRecipe)

/** The sound of a combo: its pitch climbs with the streak, up to eight. */
const combo = (streak = 2): SoundRecipe => ({
  bus: 'sfx',
  steps: [{ tone: { from: 520 * (1 + 0.09 * Math.min(8, streak)), dur: 0.08, gain: 0.14 } }],
})

const builtinSounds: Record<string, Entry> = { ...soundConfig.recipes, combo }

// A Map, since it has no prototype: content may name a sound "constructor".
let soundTable = new Map(Object.entries(builtinSounds))

export function recipeOf(name: string, argument?: number): SoundRecipe | undefined {
  const entry = soundTable.get(name)
  return typeof entry === 'function' ? entry(argument) : entry
}

/** Replaces the sounds of the last call. Built-in sounds that those had hidden are heard again. */
export function installCustomSounds(sounds: Record<string, SoundRecipe> = {}): string[] {
  soundTable = new Map([...Object.entries(builtinSounds), ...Object.entries(sounds)])
  return Object.keys(sounds)
}
