import type { ButtonHTMLAttributes } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { readPad, SELECT } from './pad.ts'

/** The main button of a screen: Enter and the gamepad's first button press it as soon as the screen is there. */
export function FocusButton(props: ButtonHTMLAttributes) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    button.current?.focus({ preventScroll: true })
    const holds = () => readPad()?.[SELECT] ?? false
    // What is held when the screen comes was pressed for the last one.
    let held = holds()
    let frame = requestAnimationFrame(function poll() {
      frame = requestAnimationFrame(poll)
      const before = held
      held = holds()
      if (held && !before) button.current?.click()
    })
    return () => cancelAnimationFrame(frame)
  }, [])
  return <button type="button" ref={button} {...props} />
}
