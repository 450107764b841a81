import type { ButtonHTMLAttributes } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

/** The main button of a screen: Enter presses it as soon as the screen is there. */
export function FocusButton(props: ButtonHTMLAttributes) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => button.current?.focus({ preventScroll: true }), [])
  return <button type="button" ref={button} {...props} />
}
