import { beforeEach, expect, test, vi } from 'vitest'

// The module attaches its listeners when it's imported, so the page has to be there before that.
const page = vi.hoisted(() => {
  const window = new EventTarget()
  const navigator = { language: 'es', getGamepads: (): (object | null)[] => [] }
  Object.assign(globalThis, { window })
  Object.defineProperty(globalThis, 'navigator', { value: navigator, configurable: true })
  return { window, navigator }
})

import { changeSetting, loadSettings, playerSettings } from '../data/playerSettings.ts'
import { state } from '../state.ts'
import { attachButton, attachTouch, attachTouchSteering, controls, readGamepad, readKeyboard, touchSteer } from './controls.ts'

const send = (target: EventTarget, type: string, details: object) => {
  const event = Object.assign(new Event(type, { cancelable: true }), details)
  target.dispatchEvent(event)
  return event
}
const canvas = new EventTarget() as HTMLElement
attachTouchSteering(canvas)

const read = () => {
  readKeyboard()
  readGamepad()
  return { ...controls }
}

beforeEach(() => {
  Object.assign(state, { running: true, paused: false, over: false })
  page.navigator.getGamepads = () => []
})

test('keys and stick combine by the stronger one', () => {
  const turbo = { 5: { pressed: true, value: 1 } }
  page.navigator.getGamepads = () => [null, { axes: [0.4, -0.1], buttons: turbo }]
  send(page.window, 'keydown', { key: 'D' })
  expect(read()).toMatchObject({ right: 1, up: 0, boost: 1 })
  send(page.window, 'keyup', { key: 'd' })
  expect(read()).toMatchObject({ right: 0.4, left: 0 })
})

test('keys steer where gamepads are refused', () => {
  page.navigator.getGamepads = () => {
    throw new DOMException('Access to the feature "gamepad" is disallowed by permissions policy.', 'SecurityError')
  }
  send(page.window, 'keydown', { key: 'd' })
  expect(read()).toMatchObject({ right: 1 })
  send(page.window, 'keyup', { key: 'd' })
})

test.each([
  ['a Russian keyboard', 'ц', 1],
  ['an Azerbaijani keyboard', 'ü', 1],
  ['an input method', 'Process', 1],
  ['a French keyboard', 'z', 0],
  ['arrows on the letters', 'ArrowRight', 0],
])("with %s the key in W's place sends %s", (_, key, up) => {
  send(page.window, 'keydown', { key, code: 'KeyW' })
  expect(read()).toMatchObject({ up })
  send(page.window, 'keyup', { key, code: 'KeyW' })
  expect(read()).toMatchObject({ up: 0, right: 0 })
})

test('a key that has another name when it goes up is let go all the same', () => {
  send(page.window, 'keydown', { key: 'w', code: 'KeyZ' })
  expect(read()).toMatchObject({ up: 1 })
  send(page.window, 'keyup', { key: '‹', code: 'KeyZ' })
  expect(read()).toMatchObject({ up: 0 })
})

test.each([
  [{ metaKey: true }, 0],
  [{ ctrlKey: true }, 0],
  [{ ctrlKey: true, altKey: true }, 1],
])('the D of a shortcut (%o) does not steer, that of AltGr does', (modifiers, right) => {
  send(page.window, 'keydown', { key: 'd', ...modifiers })
  expect(read()).toMatchObject({ right })
  send(page.window, 'keyup', { key: 'd' })
})

test.each([
  ['keyup', { key: 'Meta' }],
  ['contextmenu', {}],
  ['visibilitychange', {}],
])('a key that goes up unheard is let go with %s', (type, details) => {
  send(page.window, 'keydown', { key: 'd' })
  send(page.window, type, details)
  expect(read()).toMatchObject({ right: 0 })
})

test('a window that loses the focus lets go of keys and pedal', () => {
  const pedal = new EventTarget() as HTMLElement
  attachTouch(pedal)
  send(page.window, 'keydown', { key: 'w' })
  send(pedal, 'touchstart', {})
  expect(read()).toMatchObject({ up: 1, brake: 1 })
  send(page.window, 'blur', {})
  expect(read()).toMatchObject({ up: 0, brake: 0 })
})

test('the page keeps its arrow keys unless a run is driven', () => {
  expect(send(page.window, 'keydown', { key: 'ArrowUp' }).defaultPrevented).toBe(true)
  state.paused = true
  expect(send(page.window, 'keydown', { key: 'ArrowUp' }).defaultPrevented).toBe(false)
  send(page.window, 'blur', {})
})

// The vehicle stands in the middle of an 800 × 600 screen and looks east.
test.each([
  ['100 px ahead', 100, 0, 0, { up: 0.5, left: 0, right: 0, boost: 0 }],
  ['240 px ahead', 240, 0, 0, { up: 1, left: 0, right: 0, boost: 1 }],
  ['240 px behind', -240, 1, 0, { up: 0.35, left: 0, right: 1, boost: 0 }],
  ['20 px away', 20, 0, 0, { up: 0, left: 0, right: 0, boost: 0 }],
  ['100 px ahead in a view turned by a quarter', 0, 100, Math.PI / 2, { up: 0.5, left: 0, right: 0, boost: 0 }],
])('the vehicle follows a finger %s', (_, dx, dy, rot, expected) => {
  const finger = { identifier: 7, clientX: 400 + dx, clientY: 300 + dy }
  send(canvas, 'touchstart', { changedTouches: [finger], touches: [finger] })
  send(canvas, 'touchstart', { changedTouches: [{ ...finger, identifier: 8, clientX: 0 }], touches: [finger] })
  controls.snapT = 0
  readKeyboard()
  touchSteer({ x: 50, y: 50, shake: 0, zoom: 2, vw: 800, vh: 600, rot }, { x: 50, y: 50, a: 0 })
  send(page.window, 'touchend', { changedTouches: [finger], touches: [] })
  for (const [control, value] of Object.entries(expected)) expect(controls[control as 'up'], control).toBeCloseTo(value, 2)
})

test('settings keep to their ranges, whatever is stored, and a new zoom refits the canvas', () => {
  const resized = vi.fn()
  page.window.addEventListener('resize', resized)
  const stored = { copaluz_tuning_v1: '{"speed":1.5,"zoom":0.8,"poiNames":false}' } as Record<string, string>
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored[key] ?? null,
    setItem: (key: string, text: string) => (stored[key] = text),
  })
  loadSettings()
  expect(playerSettings).toMatchObject({ speed: 1, zoom: 0.8, poiNames: false })
  stored.copaluz_tuning_v1 = '{"speed":{"toString":1,"valueOf":2}}'
  loadSettings()
  expect(playerSettings.speed).toBe(1)
  changeSetting('speed', 2)
  changeSetting('zoom', 0.3)
  expect(JSON.parse(stored.copaluz_tuning_v1)).toMatchObject({ speed: 1.2, zoom: 0.6, poiNames: false })
  expect(resized).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})

test('a tap on a button of the display presses it although a slow device hears late that the finger was lifted', () => {
  const click = vi.fn()
  const button = Object.assign(new EventTarget(), { click, contains: () => true }) as unknown as HTMLElement
  vi.stubGlobal('document', { elementFromPoint: () => button })
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1000)
  const finger = { identifier: 9, clientX: 700, clientY: 20 }
  attachButton(button)
  send(button, 'touchstart', { changedTouches: [finger], touches: [finger] })
  clock.mockReturnValue(1400)
  send(button, 'touchend', { changedTouches: [finger], touches: [] })
  expect(click).toHaveBeenCalledOnce()
  clock.mockRestore()
  vi.unstubAllGlobals()
})
