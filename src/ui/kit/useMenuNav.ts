// Arrow keys and the gamepad's cross lead from one control of a menu to the next; Escape and its second button lead back.
// Whatever they lead to has the page's own focus, so it is seen, and Enter presses it. No screen has to do anything for that:
// - a `FocusButton` is where a menu begins,
// - a button that names a key in `aria-keyshortcuts` is pressed by it, wherever the focus is.
import { useEffect } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { firstGamepad } from '../../services/gamepad.ts'

/** A direction that the gamepad holds leads on after this time. */
const MENU_REPEAT_MS = 220

type Box = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>
type Step = readonly [dx: number, dy: number]

const steps: Record<string, Step> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
const keys = [...Object.keys(steps), 'Enter', 'Escape']
/** Of the gamepad, in the same order. */
const buttons = [14, 15, 12, 13, 0, 1]

/** What the first gamepad holds, told as the keys that do the same. */
function heldOnPad(): string[] {
  const pad = firstGamepad()
  if (!pad) return []
  const [x = 0, y = 0] = pad.axes
  const stick = [x < -0.5, x > 0.5, y < -0.5, y > 0.5]
  return keys.filter((_, i) => stick[i] || pad.buttons[buttons[i]]?.pressed)
}

/** How far two boxes are apart; below 0 they overlap. */
const gapX = (a: Box, b: Box) => Math.max(b.left - a.right, a.left - b.right)
const gapY = (a: Box, b: Box) => Math.max(b.top - a.bottom, a.top - b.bottom)

/** The index of the next box in that direction, -1 without one. To the sides lies only what stands in about the same row. */
export function nextBox(from: Box, boxes: Box[], [dx, dy]: Step): number {
  let next = -1
  let least = Number.POSITIVE_INFINITY
  for (const [i, box] of boxes.entries()) {
    // Twice the way from middle to middle.
    const right = box.left + box.right - from.left - from.right
    const down = box.top + box.bottom - from.top - from.bottom
    const ahead = dx ? gapX(from, box) : gapY(from, box)
    const aside = Math.max(0, dx ? gapY(from, box) : gapX(from, box))
    if (dx * right + dy * down <= 0 || ahead < -1) continue
    if (dx && aside > Math.max(from.bottom - from.top, box.bottom - box.top)) continue
    const cost = ahead + aside + Math.abs(dx ? down : right) / 100
    if (cost < least) [next, least] = [i, cost]
  }
  return next
}

/** The menu on top: a panel or dialog lies over the screen that it belongs to. None while the player drives. */
const openMenu = () => [...document.querySelectorAll<HTMLElement>('.screen-anim, .overlay')].pop()

const mainButton = (menu: HTMLElement) => menu.querySelector<HTMLElement>('button[data-main]:enabled')

function focusedIn(menu: HTMLElement) {
  const { activeElement } = document
  return activeElement instanceof HTMLElement && menu.contains(activeElement) ? activeElement : null
}

function lead(menu: HTMLElement, step: Step): boolean {
  const from = focusedIn(menu)
  if (step[0] && from instanceof HTMLInputElement) {
    from.stepUp(step[0])
    return from.dispatchEvent(new Event('input', { bubbles: true }))
  }
  // The dots of a carousel do what its arrows do, for a finger.
  const controls = [...menu.querySelectorAll<HTMLElement>('button:enabled:not(.dot), a, input')].filter((one) => !one.closest('[inert]'))
  const start = from ?? mainButton(menu)
  const boxes = controls.map((one) => one.getBoundingClientRect())
  const next = start ? controls[nextBox(start.getBoundingClientRect(), boxes, step)] : controls[0]
  if (!next) return false
  next.focus()
  SoundEngine.play('menu_move')
  return true
}

/** Whether the key meant something to the menu. */
function steer(key: string): boolean {
  const menu = openMenu()
  if (!menu) return false
  document.documentElement.toggleAttribute('data-by-keys', true)
  const named = menu.querySelector<HTMLElement>(`[aria-keyshortcuts="${key}"]`)
  const pressed = named ?? (key === 'Enter' ? (focusedIn(menu) ?? mainButton(menu)) : null)
  if (!pressed) return key in steps && lead(menu, steps[key])
  // Enter now means the card that an arrow has turned over.
  if (key in steps) mainButton(menu)?.focus()
  pressed.click()
  return true
}

/** Once for the page. */
export function useMenuNav() {
  useEffect(() => {
    const stop = new AbortController()
    const { signal } = stop

    // Before the game's own keys: what leads out of a menu must not pause the run that goes on.
    const onKey = (event: KeyboardEvent) => {
      const key = { ' ': 'Enter', Backspace: 'Escape' }[event.key] ?? event.key
      if (event.defaultPrevented || !keys.includes(key)) return
      // The browser presses the control that has the focus. What lies outside of the menus keeps its keys.
      const onControl = event.target !== document.body
      if (onControl && (key === 'Enter' || !openMenu()?.contains(event.target as Node))) return
      if (!steer(key)) return
      event.preventDefault()
      event.stopPropagation()
    }
    window.addEventListener('keydown', onKey, { signal, capture: true })

    // After a click, Enter means the main button again. A click made by a key has a count of 0, and keeps the focus.
    const onClick = ({ detail, target }: MouseEvent) => {
      const menu = openMenu()
      if (detail && menu && (target as Element).closest('button')) mainButton(menu)?.focus({ preventScroll: true })
    }
    window.addEventListener('click', onClick, { signal })
    window.addEventListener('pointerdown', () => document.documentElement.removeAttribute('data-by-keys'), { signal })

    // Looked at in every frame, also while the player drives: what is held when a menu opens was pressed for something else.
    let before = heldOnPad()
    let movedAt = 0
    let frame = requestAnimationFrame(function poll(now) {
      frame = requestAnimationFrame(poll)
      const held = heldOnPad()
      for (const key of held) {
        if (before.includes(key) && !(key in steps && now - movedAt > MENU_REPEAT_MS)) continue
        if (key in steps) movedAt = now
        steer(key)
      }
      before = held
    })
    return () => {
      stop.abort()
      cancelAnimationFrame(frame)
    }
  }, [])
}
