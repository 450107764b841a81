// The keyboard's keys by what they do, as key events name them but in lower case.
export const driveKeys = {
  up: ['w', 'arrowup'],
  left: ['a', 'arrowleft'],
  down: ['s', 'arrowdown'],
  right: ['d', 'arrowright'],
  brake: [' ', 'shift'],
  boost: ['x'],
}
export const pauseKeys = ['p', 'escape']
