// The keys for each action. They are named as in key events, but in lower case.
export const driveKeys = {
  up: ['w', 'arrowup'],
  left: ['a', 'arrowleft'],
  down: ['s', 'arrowdown'],
  right: ['d', 'arrowright'],
  brake: [' ', 'shift'],
  boost: ['x'],
}
export const pauseKeys = ['p', 'escape']
