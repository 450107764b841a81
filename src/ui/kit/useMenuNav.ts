// Moves the focus over a menu's items with arrow keys or the first gamepad.
import { useEffect, useRef, useState } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { BACK, readPad, SELECT } from './pad.ts'

const MENU_REPEAT_MS = 220

interface Menu {
  count: number
  /** Items in a row. */
  cols?: number
  /** Where the focus is at first. */
  start?: () => number
  repeatMs?: number
  onSelect?: (index: number) => void
  onBack?: () => void
}

/** Where a step leads. A step out of the grid leads nowhere; one into a short last row ends on its last item. */
export function menuStep(index: number, dx: number, dy: number, count: number, cols: number) {
  const target = index + dx + dy * cols
  const lastRow = Math.floor((count - 1) / cols)
  return target < 0 || Math.floor(target / cols) > lastRow ? index : Math.min(target, count - 1)
}

export const arrows: Record<string, readonly [dx: number, dy: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
/** As a gamepad tells them. */
export const directions = Object.values(arrows)

/** Enter and Space press the control that has the focus; arrows move a slider. */
const isTaken = ({ key, target }: KeyboardEvent) =>
  target instanceof Element && target.matches(key in arrows ? 'input' : 'button, a, input')

export function useMenuNav(menu: Menu): [number, (index: number) => void] {
  const [focused, setFocused] = useState(menu.start ?? (() => 0))
  const now = useRef({ ...menu, focused })
  now.current = { ...menu, focused }

  useEffect(() => {
    const move = (dx: number, dy: number) => {
      const { count, cols = 1, focused: from } = now.current
      const to = menuStep(from, dx, dy, count, cols)
      if (to === from) return
      now.current.focused = to
      setFocused(to)
      SoundEngine.play('menu_move')
    }
    const select = () => now.current.onSelect?.(now.current.focused)
    const back = () => now.current.onBack?.()

    const onKey = (event: KeyboardEvent) => {
      const { key } = event
      const step = arrows[key]
      if (!step && !['Enter', ' ', 'Escape', 'Backspace'].includes(key)) return
      if (key !== 'Escape' && key !== 'Backspace' && isTaken(event)) return
      event.preventDefault()
      if (step) {
        // Enter now means the item that the arrows lead to, not the button that was pressed or tabbed to before.
        if (event.target instanceof HTMLElement) event.target.blur()
        move(...step)
      } else if (key === 'Enter' || key === ' ') select()
      else back()
    }

    // After a click, too, Enter means the item that is shown. A click made by a key has a count of 0, and keeps the focus.
    const onClick = ({ detail }: MouseEvent) => {
      if (detail && document.activeElement instanceof HTMLElement) document.activeElement.blur()
    }

    // A button held while the menu opens was pressed for the previous one.
    let held = readPad() ?? []
    let movedAt = performance.now()
    let frame = requestAnimationFrame(function poll(ts) {
      frame = requestAnimationFrame(poll)
      const pad = readPad()
      if (!pad) return
      const before = held
      held = pad
      directions.forEach(([dx, dy], i) => {
        if (!pad[i] || (before[i] && ts - movedAt <= (now.current.repeatMs ?? MENU_REPEAT_MS))) return
        movedAt = ts
        move(dx, dy)
      })
      if (pad[SELECT] && !before[SELECT]) select()
      if (pad[BACK] && !before[BACK]) back()
    })
    window.addEventListener('keydown', onKey)
    window.addEventListener('click', onClick, true)
    return () => {
      window.removeEventListener('keydown', onKey)
      window.removeEventListener('click', onClick, true)
      cancelAnimationFrame(frame)
    }
  }, [])

  return [focused, setFocused]
}
