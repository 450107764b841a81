import type { ButtonHTMLAttributes } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { SoundEngine } from '../../audio/SoundEngine.ts'
import { readPad, SELECT } from './pad.ts'
import { arrows, directions } from './useMenuNav.ts'

/**
 * The main button of a screen: Enter and the gamepad's first button press it as soon as the screen is there. Arrows lead the
 * focus to the buttons beside it.
 */
export function FocusButton(props: ButtonHTMLAttributes) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    const main = button.current!
    main.focus({ preventScroll: true })
    const row = () => [...main.parentElement!.querySelectorAll<HTMLButtonElement>(':scope > button:enabled')]
    const focused = () => row().find((one) => one === document.activeElement)
    const move = ([dx, dy]: readonly number[]) => {
      const buttons = row()
      const next = buttons[buttons.indexOf(focused() ?? main) + dx + dy]
      if (!next) return
      next.focus()
      SoundEngine.play('menu_move')
    }
    const onKey = ({ key }: KeyboardEvent) => key in arrows && move(arrows[key])
    // A button held while the screen opens was pressed for the previous one.
    let held = readPad() ?? []
    let frame = requestAnimationFrame(function poll() {
      frame = requestAnimationFrame(poll)
      const before = held
      held = readPad() ?? []
      for (const [i, direction] of directions.entries()) if (held[i] && !before[i]) move(direction)
      if (held[SELECT] && !before[SELECT]) (focused() ?? main).click()
    })
    window.addEventListener('keydown', onKey)
    return () => {
      window.removeEventListener('keydown', onKey)
      cancelAnimationFrame(frame)
    }
  }, [])
  return <button type="button" ref={button} {...props} />
}
