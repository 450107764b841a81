import type { ButtonHTMLAttributes } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

/** The main button of a menu: Enter and the gamepad's first button press it as soon as the menu is there. */
export function FocusButton(props: ButtonHTMLAttributes) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    // Turning a carousel makes a new button. The focus stays on the carousel's arrow if the player pressed that.
    if (document.activeElement === document.body) button.current!.focus({ preventScroll: true })
  }, [])
  return <button type="button" data-main="" ref={button} {...props} />
}
