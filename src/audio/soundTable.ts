// Every one-shot by its name. The publisher's content may put its own in, and take them out again.
import { type SoundRecipe, soundConfig } from '../assets/sounds.ts'

type Entry = SoundRecipe | ((argument?: number) => SoundRecipe)

/** Climbs with the streak, up to eight. */
const combo = (streak = 2): SoundRecipe => ({
  bus: 'sfx',
  steps: [{ tone: { from: 520 * (1 + 0.09 * Math.min(8, streak)), dur: 0.08, gain: 0.14 } }],
})

const builtinSounds: Record<string, Entry> = { ...soundConfig.recipes, combo }

// A map has no prototype: "constructor" is a name that content may use.
let soundTable = new Map(Object.entries(builtinSounds))

export function recipeOf(name: string, argument?: number): SoundRecipe | undefined {
  const entry = soundTable.get(name)
  return typeof entry === 'function' ? entry(argument) : entry
}

/** Replaces what the last call had put in; built-in sounds that it hid are heard again. */
export function installCustomSounds(sounds: Record<string, SoundRecipe> = {}): string[] {
  soundTable = new Map([...Object.entries(builtinSounds), ...Object.entries(sounds)])
  return Object.keys(sounds)
}
