// The keys for each action. They are named as in key events, but in lower case. `TitleScreen.tsx` and `tutorialHints.ts` tell the
// player some of them.
type Keys = readonly Lowercase<string>[]

export const driveKeys = {
  up: ['w', 'arrowup'],
  left: ['a', 'arrowleft'],
  down: ['s', 'arrowdown'],
  right: ['d', 'arrowright'],
  brake: [' ', 'shift'],
  boost: ['x'],
} satisfies Record<string, Keys>
export const pauseKeys: readonly string[] = ['p', 'escape'] satisfies Keys
