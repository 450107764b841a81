// Leads through all menus by keys and gamepad: arrows and the cross move the focus from control to control, Escape and the second
// button lead back. Screens needn't do anything for that, but two things help:
// - a `FocusButton` has the focus at first,
// - a button that names a key in `aria-keyshortcuts` is pressed by that key, wherever the focus is.
import { useEffect } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { firstGamepad } from '../../services/gamepad.ts'

/** A direction that is held on the gamepad repeats after this time. */
const MENU_REPEAT_MS = 220

type Box = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>
type Step = readonly [dx: number, dy: number]

const steps: Record<string, Step> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
/** The menus' keys, and the gamepad's buttons that do the same. */
const padButtons: Record<string, number> = { ArrowLeft: 14, ArrowRight: 15, ArrowUp: 12, ArrowDown: 13, Enter: 0, Escape: 1 }
const keys = Object.keys(padButtons)

/** The keys that correspond to the pressed buttons of the first gamepad, and to its stick. */
function heldOnPad(): string[] {
  const pad = firstGamepad()
  if (!pad) return []
  const [x = 0, y = 0] = pad.axes
  return keys.filter((key) => {
    const [dx, dy] = steps[key] ?? [0, 0]
    return dx * x + dy * y > 0.5 || pad.buttons[padButtons[key]]?.pressed
  })
}

/** The gap between two boxes; negative if they overlap. */
const gapX = (a: Box, b: Box) => Math.max(b.left - a.right, a.left - b.right)
const gapY = (a: Box, b: Box) => Math.max(b.top - a.bottom, a.top - b.bottom)

/** Each px beside the row counts as this many px of way, since high boxes, such as a carousel's arrows, stand beside several rows. */
const LEAVES_ROW = 5

/** The index of the next box in a direction, or -1. Steps to the side only lead to boxes in about the same row. */
export function nextBox(from: Box, boxes: Box[], [dx, dy]: Step): number {
  let next = -1
  let least = Number.POSITIVE_INFINITY
  for (const [i, box] of boxes.entries()) {
    // Both are twice the distance from middle to middle.
    const right = box.left + box.right - from.left - from.right
    const down = box.top + box.bottom - from.top - from.bottom
    const ahead = dx ? gapX(from, box) : gapY(from, box)
    const aside = Math.max(0, dx ? gapY(from, box) : gapX(from, box))
    if (dx * right + dy * down <= 0 || ahead < -1) continue
    if (dx && aside > Math.max(from.bottom - from.top, box.bottom - box.top)) continue
    const cost = ahead + aside * (dx ? LEAVES_ROW : 1) + Math.abs(dx ? down : right) / 100
    if (cost < least) [next, least] = [i, cost]
  }
  return next
}

/** The topmost menu, since panels and dialogs lie over their screen. Undefined while the player drives. */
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
  // A carousel's dots are left out: they are for fingers, and its arrows do the same.
  const controls = [...menu.querySelectorAll<HTMLElement>('button:enabled:not(.dot), a, input')].filter((one) => !one.closest('[inert]'))
  const start = from ?? mainButton(menu)
  const boxes = controls.map((one) => one.getBoundingClientRect())
  const next = start ? controls[nextBox(start.getBoundingClientRect(), boxes, step)] : controls[0]
  if (!next) return false
  next.focus()
  SoundEngine.play('menu_move')
  return true
}

/** Does what a key means in the menu. Returns whether it meant anything. */
function steer(key: string): boolean {
  const menu = openMenu()
  if (!menu) return false
  document.documentElement.toggleAttribute('data-by-keys', true)
  const named = menu.querySelector<HTMLElement>(`[aria-keyshortcuts="${key}"]`)
  const pressed = named ?? (key === 'Enter' ? (focusedIn(menu) ?? mainButton(menu)) : null)
  if (!pressed) return key in steps && lead(menu, steps[key])
  // After an arrow has turned a carousel, Enter presses its card.
  if (key in steps) mainButton(menu)?.focus()
  pressed.click()
  return true
}

/** May only be used once per page. */
export function useMenuNav() {
  useEffect(() => {
    const stop = new AbortController()
    const { signal } = stop

    /** The menu in which each key was last pressed. While it's held, it has no effect in menus that open meanwhile. */
    const pressedIn: Record<string, HTMLElement | undefined> = {}
    function isMeantHere(key: string, isHeld: boolean) {
      const menu = openMenu()
      if (!isHeld) pressedIn[key] = menu
      return menu === pressedIn[key]
    }

    // This comes before the game's own keys: a key that closes a menu must not pause the run that goes on.
    const onKey = (event: KeyboardEvent) => {
      const key = { ' ': 'Enter', Backspace: 'Escape' }[event.key] ?? event.key
      if (event.defaultPrevented || !keys.includes(key) || !isMeantHere(key, event.repeat)) return
      // The browser itself presses the focused control. Controls outside of menus keep all their keys.
      const onControl = event.target !== document.body
      if (onControl && (key === 'Enter' || !openMenu()?.contains(event.target as Node))) return
      if (!steer(key)) return
      event.preventDefault()
      event.stopPropagation()
    }
    window.addEventListener('keydown', onKey, { signal, capture: true })

    // After a click the main button has the focus again. Clicks that a key has caused have a `detail` of 0, and keep the focus.
    const onClick = ({ detail, target }: MouseEvent) => {
      const menu = openMenu()
      if (detail && menu && (target as Element).closest('button')) mainButton(menu)?.focus({ preventScroll: true })
    }
    window.addEventListener('click', onClick, { signal })
    window.addEventListener('pointerdown', () => document.documentElement.removeAttribute('data-by-keys'), { signal })

    // The gamepad is read in every frame, even during a run, so that held buttons are known when a menu opens.
    let before = heldOnPad()
    let movedAt = 0
    let frame = requestAnimationFrame(function poll(now) {
      frame = requestAnimationFrame(poll)
      const held = heldOnPad()
      for (const key of held) {
        const isHeld = before.includes(key)
        if (isHeld && !(key in steps && now - movedAt > MENU_REPEAT_MS)) continue
        if (!isMeantHere(key, isHeld)) continue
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
