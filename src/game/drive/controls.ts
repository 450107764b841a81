// Reads the player's controls. Keys set them in every frame; the gamepad and the steering finger can only raise them.
import { driveKeys } from '../../assets/keys.ts'
import { shortestTurn } from '../../basics/angle.ts'
import { clamp } from '../../basics/clamp.ts'
import { firstGamepad } from '../../services/gamepad.ts'
import { type Camera, type PlayerBody, state } from '../state.ts'

export interface InputState {
  up: number
  down: number
  left: number
  right: number
  brake: number
  boost: number
  /** For this many more seconds a new steering touch turns the vehicle faster. */
  snapT: number
}

export const controls: InputState = { up: 0, down: 0, left: 0, right: 0, brake: 0, boost: 0, snapT: 0 }

// These three are distances between finger and vehicle, in screen px.
const DEAD_ZONE = 30
const FULL_THROTTLE = 170
const BOOST_BEYOND = 235
const SNAP_SECONDS = 0.6
/** A finger that stays on a button for longer steers. A shorter tap presses the button. */
const TAP_MS = 300
const STICK_DEAD_ZONE = 0.15

/**
 * The names of the keys that are held down, by their place on the keyboard. A key's name may change until it's released, by Alt,
 * another layout or an input method, but its place doesn't. Released keys have an empty name.
 */
const keysDown: Record<string, string> = {}
let brakePedalHeld = false
/** The finger steers from the time `from`, in ms. `hasSteered` tells whether a step of the run has heeded it. */
const steeringTouch = { active: false, id: null as number | null, x: 0, y: 0, from: 0, hasSteered: false }
const isSteering = () => steeringTouch.active && performance.now() >= steeringTouch.from

const pageKeys = new Set([' ', 'arrowup', 'arrowdown', 'arrowleft', 'arrowright'])
const focusable = 'button, input, select, textarea, a[href], summary, [contenteditable], [tabindex]:not([tabindex="-1"])'

const driving = () => state.running && !state.paused && !state.over
/** Whether a key event belongs to a control of the page. Its target may also be the window, which has no `closest`. */
const onControl = (target: EventTarget | null) => !!(target as Element | null)?.closest?.(focusable)

export function holdKey(name: string, held: boolean, place = name) {
  keysDown[place] = held ? name : ''
}

function releaseKeys() {
  for (const place in keysDown) keysDown[place] = ''
  brakePedalHeld = false
}

/** Key names that can be used as they are: Latin letters, and named keys such as "enter". */
const SPOKEN = /^(?!dead$|process$|unidentified$)[a-z]\w*$/

/**
 * The key's name as in `keys.ts`. For keys without a Latin letter, or those that an input method takes, the place on the keyboard
 * counts. Named keys keep their name, since some layouts have arrows on the letter keys.
 */
export function keyName({ key, code }: Pick<KeyboardEvent, 'key' | 'code'>): string {
  // Some browsers send key events without a key while they fill in a form.
  const name = key?.toLowerCase() ?? ''
  if (code === 'Space') return ' '
  return /^Key[A-Z]$/.test(code) && !SPOKEN.test(name) ? code[3].toLowerCase() : name
}

/** Whether the key is part of a browser's shortcut, such as saving the page. AltGr on Windows comes as Ctrl and Alt, and isn't. */
export const isShortcut = ({ metaKey, ctrlKey, altKey }: KeyboardEvent) => metaKey || (ctrlKey && !altKey)

if (typeof window !== 'undefined') {
  const placeOf = (event: KeyboardEvent) => event.code || keyName(event)
  window.addEventListener('keydown', (event) => {
    const name = keyName(event)
    if (!isShortcut(event)) holdKey(name, true, placeOf(event))
    if (pageKeys.has(name) && driving() && !onControl(event.target)) event.preventDefault()
  })
  window.addEventListener('keyup', (event) => {
    holdKey('', false, placeOf(event))
    // Macs don't report the release of other keys while Meta is held, so all of them count as released.
    if (event.key === 'Meta') releaseKeys()
  })
  // While the player uses another window or the browser's menu, the page doesn't hear when keys are released.
  for (const type of ['blur', 'contextmenu', 'visibilitychange']) window.addEventListener(type, releaseKeys)
  // While the page is hidden, it doesn't hear either when the finger is lifted.
  window.addEventListener('visibilitychange', () => liftFinger())
}

/** Sets the controls when nobody drives any more: a land vehicle rolls to a halt, a boat reverses so that it doesn't glide ashore. */
export function letGo(afloat: boolean) {
  controls.up = controls.left = controls.right = controls.boost = 0
  controls.down = controls.brake = afloat ? 1 : 0
}

function pressed(keys: readonly string[]) {
  for (const place in keysDown) if (keys.includes(keysDown[place])) return 1
  return 0
}

export function readKeyboard() {
  controls.up = pressed(driveKeys.up)
  controls.down = pressed(driveKeys.down)
  controls.left = pressed(driveKeys.left)
  controls.right = pressed(driveKeys.right)
  controls.brake = brakePedalHeld ? 1 : pressed(driveKeys.brake)
  controls.boost = pressed(driveKeys.boost)
}

/** Raises one of two controls: `positive` for a positive amount, `negative` for a negative one. */
function lean(amount: number, positive: 'right' | 'down', negative: 'left' | 'up') {
  if (amount > 0) controls[positive] = Math.max(controls[positive], amount)
  else controls[negative] = Math.max(controls[negative], -amount)
}

export function readGamepad() {
  const pad = firstGamepad()
  if (!pad) return
  const [x = 0, y = 0] = pad.axes
  if (Math.abs(x) > STICK_DEAD_ZONE) lean(x, 'right', 'left')
  if (Math.abs(y) > STICK_DEAD_ZONE) lean(y, 'down', 'up')
  if (pad.buttons[0]?.pressed) controls.up = 1
  if (pad.buttons[2]?.pressed) controls.brake = 1
  controls.up = Math.max(controls.up, pad.buttons[7]?.value ?? 0)
  if (pad.buttons[5]?.pressed) controls.boost = 1
}

/** Steers by touch: the vehicle turns toward the finger, and drives faster if the finger is farther away. */
export function touchSteer(cam: Camera, body: Pick<PlayerBody, 'x' | 'y' | 'a'>) {
  if (!isSteering()) return
  steeringTouch.hasSteered = true
  const { vw = 0, vh = 0, zoom = 1, rot = 0 } = cam
  const dx = body.x - cam.x
  const dy = body.y - cam.y
  const cos = Math.cos(rot)
  const sin = Math.sin(rot)
  const ox = steeringTouch.x - (vw / 2 + zoom * (cos * dx - sin * dy))
  const oy = steeringTouch.y - (vh / 2 + zoom * (sin * dx + cos * dy))
  const distance = Math.hypot(ox, oy)
  if (distance < DEAD_ZONE) return
  const angle = shortestTurn(Math.atan2(oy, ox) - rot - body.a)
  const ahead = Math.cos(angle)
  const snapping = controls.snapT > 0
  if (snapping && Math.abs(angle) < 0.2) controls.snapT = 0
  lean(clamp(angle / (snapping ? 0.28 : 0.35), -1, 1), 'right', 'left')
  const least = snapping ? 0.55 : 0.35
  const reach = Math.min(1, (distance - DEAD_ZONE) / (FULL_THROTTLE - DEAD_ZONE))
  controls.up = Math.max(controls.up, reach * (least + (1 - least) * Math.max(0, ahead)))
  if (distance > BOOST_BEYOND && ahead > 0.3) controls.boost = 1
}

const steeringFinger = (touches: TouchList) => Array.from(touches).find((touch) => touch.identifier === steeringTouch.id)

function placeFinger(touch: Touch) {
  steeringTouch.x = touch.clientX
  steeringTouch.y = touch.clientY
}

function liftFinger(event?: TouchEvent) {
  if (event && !steeringFinger(event.changedTouches)) return
  steeringTouch.id = null
  steeringTouch.active = false
}

function putFinger(event: TouchEvent, from: number) {
  if (event.cancelable) event.preventDefault()
  if (steeringTouch.active && !steeringFinger(event.touches)) liftFinger()
  const touch = event.changedTouches[0]
  if (isSteering() || !touch) return
  steeringTouch.id = touch.identifier
  steeringTouch.active = true
  steeringTouch.from = from
  steeringTouch.hasSteered = false
  placeFinger(touch)
  controls.snapT = SNAP_SECONDS
}

function moveFinger(event: TouchEvent) {
  const touch = steeringTouch.active && steeringFinger(event.changedTouches)
  if (touch) placeFinger(touch)
}

/** The first finger on the canvas steers. Others are ignored until it's lifted. */
export function attachTouchSteering(canvas: HTMLElement) {
  canvas.addEventListener('touchstart', (event) => putFinger(event, 0), { passive: false })
  canvas.addEventListener('touchmove', moveFinger, { passive: true })
  // The window listens too, since the finger may be lifted over a button that lies on the canvas.
  for (const target of [canvas, window]) {
    target.addEventListener('touchend', liftFinger as EventListener)
    target.addEventListener('touchcancel', liftFinger as EventListener)
  }
}

/** Lets a finger steer that stays on a button of the display, since the player's way may lead under it. */
export function attachButton(button: HTMLElement) {
  button.addEventListener('touchstart', (event) => putFinger(event, performance.now() + TAP_MS), { passive: false })
  button.addEventListener('touchmove', moveFinger, { passive: true })
  button.addEventListener('touchcancel', liftFinger)
  button.addEventListener('touchend', (event) => {
    const { identifier, clientX, clientY } = event.changedTouches[0]
    // On slow devices the page hears of a short tap late, so the time of the event says nothing.
    const hasSteered = steeringTouch.hasSteered && identifier === steeringTouch.id
    liftFinger(event)
    if (!hasSteered && button.contains(document.elementFromPoint(clientX, clientY))) button.click()
  })
}

/** Makes the element the brake pedal. It's null on devices without one. */
export function attachTouch(element: HTMLElement | null) {
  if (!element) return
  const hold = (event: Event) => {
    if (event.cancelable) event.preventDefault()
    brakePedalHeld = true
  }
  const release = () => {
    brakePedalHeld = false
  }
  element.addEventListener('touchstart', hold, { passive: false })
  element.addEventListener('touchend', release)
  element.addEventListener('touchcancel', release)
}
