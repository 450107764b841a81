import type { ButtonHTMLAttributes } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

/** The main button of a menu: Enter and the gamepad's first button press it as soon as the menu is there. */
export function FocusButton(props: ButtonHTMLAttributes) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    // A card that is turned over brings a new one: whoever turns it by its arrow stays there.
    if (document.activeElement === document.body) button.current!.focus({ preventScroll: true })
  }, [])
  return <button type="button" data-main="" ref={button} {...props} />
}
